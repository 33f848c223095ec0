/*
 * Asks before an offer of a refreshable shop is bought. The offer is looked up by id in the family
 * of its shop and described in one centred line of texts, pictures and goods. Confirming sends the
 * purchase through the same family and closes the dialog without waiting for the answer.
 */
#include "shop/refreshable/NewBuyItemConfirmLayer.h"

#include "core/GameApi.h"
#include "engine/base/Log.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "items/HeldTip.h"

using namespace engine;

namespace {

// Guild store and market are matched by name. Other values are cast, so there BuyType and
// RefreshType must keep equal numbers.
const ShopFamily& familyOf(BuyType shop) {
    switch (shop) {
        case BUY_GUILD_STORE: return shopFamily(REFRESH_GUILD_STORE);
        case BUY_MARKET: return shopFamily(REFRESH_MARKET);
        default: return shopFamily(static_cast<RefreshType>(shop));
    }
}

}  // namespace

NewBuyItemConfirmLayer::NewBuyItemConfirmLayer(int offerId, BuyType shop)
    : Screen("NewBuyItemConfirmLayer"), offerId_(offerId), shop_(shop) {
    load("ui/NewVersionUI/NewBuyItemConfirm_1.json");
    onClick("Button_Confirm", &NewBuyItemConfirmLayer::onBtnConfirm);
    onClick("Button_Cancel", &NewBuyItemConfirmLayer::close);
    onClick("Button_Close", &NewBuyItemConfirmLayer::close);
    if (const auto offer = familyOf(shop).goods(offerId)) createNoticeLayer(*offer);
    popUp();
}

void NewBuyItemConfirmLayer::onBtnConfirm() {
    constexpr const char* names[] = {"DONATE_BUY", "Market_Buy", "ARENA_BUYS", "TOWER_BUYS"};
    // The cast turns a negative value into a huge one, so one comparison covers both ends. The
    // names are indexed by BuyType and must keep its order; a shop without a name here cannot be
    // bought from.
    if (static_cast<size_t>(shop_) >= std::size(names)) return;  // no such shop
    LOG_DEBUG("%s", names[shop_]);
    familyOf(shop_).buy(offerId_);
    close();
}

void NewBuyItemConfirmLayer::createNoticeLayer(const ShopGoods& offer) {
    constexpr int costs = 1315, buyIt = 1316;
    constexpr float fontSize = 35, gap = 8;
    constexpr Color orange{255, 127, 0};

    auto line = Panel::create();
    float width = 0;
    // Puts each part to the right of the last. A part 100 wide at scale 0.5 takes 50 + 8, so the
    // next begins 58 further on.
    const auto append = [&](const Ref<Widget>& part) {
        part->setAnchor({0, 0.5f});
        part->setPosition(width, 0);
        width += part->size().width * part->scaleX() + gap;
        line->addChild(part);
    };
    append(Label::create(GameApi::GetString(costs), fontSize));
    append(ImageView::create(moneyPicture(offer.money)));
    append(Label::create(itostr(offer.price), fontSize, orange));
    append(Label::create(GameApi::GetString(buyIt), fontSize));
    if (Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewBoxLayer_DisplayItem.json")) {
        offer.goods.showIn(cell);
        showTipWhenTapped(this, cell, offer.goods);
        append(cell);
    }
    if (Widget* room = widget("Panel_Notice")) {
        // Possible only now that the full width is known: in a room 600 wide, a line of 400 starts
        // at 100.
        line->setPosition((room->size().width - width) / 2, room->size().height / 2);
        room->addChild(line);
    }
}
