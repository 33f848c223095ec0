/*
 * Offers three exchanges of one item for another and shows how many of the four gift items the
 * player holds. The constructor fills the rows from the configuration; a button sends the id of
 * the item wanted and changes nothing on the screen itself. A timer notices when the bag has
 * changed and calls updateConversionLayer, which renews counts and colours.
 */
#include "tower/beasts/NewFourMatrixExchange.h"

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "engine/ui/Label.h"
#include "items/GameBagManager.h"
#include "items/HeldTip.h"
#include "items/Reward.h"
#include "msg/KqMFourBeast.pb.h"

using namespace engine;

namespace {
// The gifts have consecutive ids, so the four counters show items 50032 to 50035.
constexpr int rows = 3, gifts = 4, firstGift = 50032;

// Rows count from 1 as in the widget names, while the configuration counts from 0.
const std::array<int, 3>* exchange(int row) { return CLoadXml::GetXml()->getFourBeastsConversion(row - 1); }
}  // namespace

NewFourMatrixExchange::NewFourMatrixExchange() : Screen("NewFourMatrix_Exchange") {
    load("ui/NewVersionUI/NewFourMatrix_Exchange.json");
    onClick("Button_Close", &NewFourMatrixExchange::close);
    for (int number = 1; number <= rows; ++number) {
        Widget* row = widget("ImageView_Ex" + itostr(number));
        const std::array<int, 3>* offer = exchange(number);
        if (!row || !offer) continue;
        // What comes in, what is given for it, and how many of that; updateConversionLayer reads
        // the last two as [1] and [2].
        const auto [gets, gives, count] = *offer;
        showItem(row, "ImageView_Item", "ImageView_ItemBg", gets);
        showItem(row, "ImageView_ExItem", "ImageView_ExItemBg", gives);
        engine::setPicture(row, "ImageView_quality", Reward{Reward::item, gets, 1}.frame());
        engine::setPicture(row, "ImageView_ExQuality", Reward{Reward::item, gives, 1}.frame());
        engine::setText(row, "LabelAtlas_NeedNum", itostr(count));
        if (Widget* button = engine::widget(row, "Button_Exchange")) {
            button->onClick(this, [gets](Widget*) {
                GameApi::playEffect(Sound::click);
                ReqFourBeastExchangeMsg request;
                request.set_exchangeitemid(gets);
                GameApi::SendMsg(request);
            });
        }
    }
    updateConversionLayer();
    every("bag", 0.1f, [this] {
        // Comparing a change count ten times a second spares the bag lookups while nothing has
        // moved.
        if (bagChanges_ != GameBagManager::getIndance()->changes()) updateConversionLayer();
    });
    popUp();
}

void NewFourMatrixExchange::showItem(Widget* row, const char* picture, const char* room, int itemId) {
    const Reward item{Reward::item, itemId, 1};
    engine::setPicture(row, picture, item.picture());
    Widget* place = engine::widget(row, room);
    fitIcon(engine::widget(row, picture), place);
    if (!place) return;
    showTipWhenTapped(this, place, item);
}

void NewFourMatrixExchange::updateConversionLayer() {
    const GameBagManager* bag = GameBagManager::getIndance();
    bagChanges_ = bag->changes();
    for (int gift = 0; gift < gifts; ++gift) {
        setText("LabelAtlas_Num" + itostr(gift + 1), itostr(bag->getItemTotalNumById(firstGift + gift)));
    }
    for (int number = 1; number <= rows; ++number) {
        const std::array<int, 3>* offer = exchange(number);
        auto needed = dynamic_cast<Label*>(
            engine::widget(widget("ImageView_Ex" + itostr(number)), "LabelAtlas_NeedNum"));
        if (!offer || !needed) continue;
        // With 9 held and 10 needed the row turns red; exactly 10 is enough. Both outcomes set a
        // colour, as the bag can change either way while the screen is open.
        const bool isShort = bag->getItemTotalNumById((*offer)[1]) < (*offer)[2];
        needed->setColor(isShort ? vermilionColor : inkColor);
        if (Widget* gift = engine::widget(widget("ImageView_Ex" + itostr(number)), "ImageView_ExItem")) {
            gift->setTint(isShort ? Color{255, 176, 160} : Color{});
        }
    }
}
