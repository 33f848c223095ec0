/*
 * Runs shops whose offers are redrawn at set times. Slots are registered first, through addSlot,
 * addNumberedSlots or addShelf; refreshShopItems then fills them by index from the server's
 * offers, and refreshOneShopItem marks one as sold. A tap records its slot in tapped_ and opens
 * the buying tip with the goods and whether the balance suffices. A timer of a tenth of a second
 * recolours prices and, when the game second has changed, looks whether a redraw time has passed
 * and asks the server for new offers.
 */
#include "shop/RefreshableShop.h"

#include <algorithm>
#include <limits>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "shop/refreshable/NewRefreshShopLayer.h"
#include "shop/refreshable/ShopBuyTip.h"
#include "shop/SoldOut.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVGuildShopItem.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// A slot may lack some of its widgets. The cast of a null pointer gives null, so callers needn't
// check.
void write(Widget* label, const std::string& text) {
    if (auto writable = dynamic_cast<HasText*>(label)) writable->setText(text);
}
void show(Widget* image, const std::string& picture) {
    if (auto view = dynamic_cast<HasPicture*>(image); view) view->setPicture(picture);
}

}  // namespace

RefreshableShop::RefreshableShop(std::string registeredName, RefreshType shop)
    : Screen(std::move(registeredName)), shop_(shop) {
    every("shop", 0.1f, [this] {
        askForRedraw();
        colourPrices();
    });
}

// ---- The slots

void RefreshableShop::addSlot(const Slot& widgets) {
    // The lambdas keep the index and not a reference, since a later push_back may move the
    // elements of slots_. The index also finds whatever offer the slot holds at the time of the
    // tap.
    const int slot = static_cast<int>(slots_.size());
    slots_.push_back({widgets});
    if (widgets.cell) {
        widgets.cell->setEnabled(false);  // until there is an offer
        widgets.cell->onClick(this, [this, slot](Widget*) { onImgClickItem(slot); });
    }
    if (widgets.room) {
        widgets.room->setTouchEnabled(true);
        widgets.room->onClick(this, [this, slot](Widget*) {
            if (Ref<Node> tip = slots_[slot].goods.goods.tip()) addChild(tip, 2);
        });
    }
}

// Widgets numbered 1 to 6 become slots in that order; on an empty list ImageView_Item1 belongs to
// slot 0.
void RefreshableShop::addNumberedSlots() {
    for (int number = 1; number <= 6; ++number) {
        const auto part = [&](const char* name) { return widget(name + itostr(number)); };
        addSlot({.cell = part("ImageView_Item"),
                 .room = part("ImageView_ItemBg"),
                 .picture = part("ImageView_DisItem"),
                 .frame = part("ImageView_Quality"),
                 .name = part("Label_Item"),
                 .count = part("Label_ItemNum"),
                 .price = part("Label_Exploit"),
                 .money = part("ImageView_currency"),
                 .soldOut = part("ImageView_SoldAll")});
    }
}

// Builds six cells from clones of one model. If the shelf or the model is missing no slot is
// added, and refreshShopItem ignores offers beyond the slots there are.
void RefreshableShop::addShelf(std::string_view layout) {
    constexpr int offers = 6, columns = 3;
    Widget* shelf = widget("ImageView_24");
    const Ref<Widget> model = layouts::load(layout);
    if (!shelf || !model) return;
    for (int slot = 0; slot < offers; ++slot) {
        Ref<Widget> cell = model->clone();
        const auto column = static_cast<float>(slot % columns), line = static_cast<float>(slot / columns);
        cell->setName("Offer_" + itostr(slot + 1));
        cell->setPosition(column * cell->size().width,
                          shelf->size().height - (line + 1) * cell->size().height);
        shelf->addChild(cell);
        // Searches inside this clone. The clones share their widget names, so a search from the
        // screen couldn't tell them apart.
        const auto part = [&](const char* name) { return engine::widget(cell, name); };
        addSlot({.cell = part("ImageView_PerWdtBg"),
                 .room = part("ImageView_PropBg"),
                 .picture = part("ImageView_Prop"),
                 .frame = part("ImageView_Equality"),
                 .name = part("Label_PropName"),
                 .count = part("Label_PropNum"),
                 .price = part("Label_NumGoal"),
                 .money = part("ImageView_Money"),
                 .soldOut = part("ImageView_SoldAll")});
    }
}

// The place in the reply decides the slot. Of six slots, four offers fill 0 to 3, while 4 and 5
// lose their id and are disabled.
void RefreshableShop::refreshShopItems(const google::protobuf::RepeatedPtrField<VGuildShopItem>& offers) {
    for (int slot = 0; slot < offers.size(); ++slot) refreshShopItem(offers[slot], slot);
    if (offers.empty()) return;  // the reply says nothing of them
    for (size_t slot = static_cast<size_t>(offers.size()); slot < slots_.size(); ++slot) {
        slots_[slot].offerId = 0;
        if (slots_[slot].cell) slots_[slot].cell->setEnabled(false);
    }
}

void RefreshableShop::refreshShopItem(const VGuildShopItem& offer, int slot) {
    if (slot < 0 || slot >= static_cast<int>(slots_.size())) return;
    Shelf& shelf = slots_[slot];
    if (!shelf.cell) return;
    const auto goods = shopFamily(shop_).goods(offer.itemid());
    if (!goods) LOG_WARNING("%s: no offer %d", name().c_str(), offer.itemid());
    shelf.cell->setEnabled(goods.has_value());
    // Zero marks a slot without an offer. The goods of the previous offer stay in the shelf, so
    // colourPrices has to look at the id before the price.
    shelf.offerId = goods ? offer.itemid() : 0;
    if (!goods) return;
    shelf.goods = *goods;
    // From here on a touchable cell means one that isn't sold; refreshOneShopItem relies on it.
    shelf.cell->setTouchEnabled(!offer.isselled());
    showSoldOut(shelf.soldOut, offer.isselled());

    write(shelf.name, goods->goods.name());
    write(shelf.count, "x" + itostr(goods->goods.count));
    write(shelf.price, itostr(goods->price));
    show(shelf.picture, goods->goods.picture());
    fitIcon(shelf.picture, shelf.room);
    show(shelf.frame, goods->goods.frame());
    show(shelf.money, moneyPicture(goods->money));
    // Fits the money icon to the height of another widget: 30 against an icon of 60 gives a scale
    // of 0.5. The lower bound of 1 keeps an icon without height from dividing by zero.
    if (Node* height = shelf.money ? root()->find("ImageView_735") : nullptr) {
        shelf.money->setScale(height->size().height / std::max(shelf.money->size().height, 1.f));
    }
}

void RefreshableShop::refreshOneShopItem(const VGuildShopItem& offer) {
    // A redraw may have come in between. Of equal offers the one that was tapped last is sold.
    Shelf* sold = nullptr;
    for (Shelf& shelf : slots_) {
        const bool isLeft = shelf.offerId == offer.itemid() && shelf.cell && shelf.cell->isTouchEnabled();
        // If slots 1 and 4 hold the same unsold offer, 1 is taken first and gives way to 4 just
        // when 4 was tapped. If neither was, 1 stays.
        if (isLeft && (!sold || &shelf == &slots_[tapped_])) sold = &shelf;
    }
    if (!sold || !offer.isselled()) return;
    sold->cell->setTouchEnabled(false);
    showSoldOut(sold->soldOut, true);
}

void RefreshableShop::onImgClickItem(int slot) {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("Click itemId:%d", slots_[slot].offerId);
    tapped_ = static_cast<size_t>(slot);
    const ShopGoods& goods = slots_[slot].goods;
    // Judged at the moment of the tap; a balance of exactly the price is enough.
    const bool payable = balance(goods.money) >= goods.price;
    addChild(make<ShopBuyTip>(shop_, slots_[slot].offerId, goods, payable), 2);
}

// ---- Money

int RefreshableShop::balance(int money) const {
    GamePlayer* player = GamePlayer::GetPlayer();
    switch (money) {
        case CONSUME_GOLD: return player->GetRole()->gold();
        case CONSUME_COIN: return player->GetRole()->coin();
        case CONSUME_CONTRIBUTION: return player->GetGuild()->contribute();
        default: return std::numeric_limits<int>::max();  // nobody can tell that it is short
    }
}

// Runs at each tick, so a label is touched just when the answer differs from the one kept in
// tooDear. An emptied slot counts as payable and goes back to white.
void RefreshableShop::colourPrices() {
    for (Shelf& shelf : slots_) {
        const bool tooDear = shelf.offerId != 0 && shelf.goods.price > balance(shelf.goods.money);
        auto price = dynamic_cast<Label*>(shelf.price);
        if (!price || tooDear == shelf.tooDear) continue;
        shelf.tooDear = tooDear;
        price->setColor(tooDear ? shortColor : Color{255, 255, 255});
    }
}

// ---- Redraws

// A server that doesn't tell the price takes the usual one.
void RefreshableShop::setRedrawPrice(int price) {
    if (price > 0) redrawPrice_ = price;
}

void RefreshableShop::onBtnRefresh() {
    GameApi::playEffect(Sound::click);
    addChild(NewRefreshShopLayer::create(redrawPrice_, shop_, shopFamily(shop_).refreshMoney), 2);
}

// Checks the whole stretch since the last check, not just the present second, so a time that
// passed while the timer stood still counts too. Several such times in one stretch lead to a
// single request.
void RefreshableShop::askForRedraw() {
    const int now = GamePlayer::GameTime();
    if (now == lastSecond_) return;
    // The game may have slept over the hour.
    const int then = lastSecond_ == 0 ? now - 1 : lastSecond_;
    lastSecond_ = now;
    if (redrawsBetween(then, now)) GameApi::SendMsg(shopFamily(shop_).autoRefreshRequest);
}

// Arena and tower redraw at full hours.
bool RefreshableShop::redrawsBetween(int then, int now) const {
    constexpr long day = 24 * 3600;
    // The start is left out and the end counts, so a time falls into one stretch and not into two:
    // 5000 is due between 4990 and 5000, but no longer between 5000 and 5001.
    const auto isDue = [=](long time) { return then < time && time <= now; };
    const bool atFullHours = shop_ == REFRESH_ARENA_SHOP || shop_ == REFRESH_TOWER_SHOP;
    return std::ranges::any_of(CLoadXml::GetXml()->GetStoreRefreshTime(), [&](const auto& row) {
        const std::string& clock = row.second.data2;
        const long time = atFullHours ? NewDateAndTimeUtil::parseTime(strtoi(clock), TIME_HOUR)
                                      : NewDateAndTimeUtil::parseTime(clock);
        // From 22:50 to 00:10 a row of 23:00 is still to come today, but a day earlier it lies
        // inside the stretch.
        return isDue(time) || isDue(time - day);  // the game may have slept over midnight
    });
}

// The key of the row whose time equals the given one becomes the number of the picture: key 2
// shows TimePoint2.png. The match is exact, so a time that is off by a second ends at picture 5.
void RefreshableShop::showNextRefresh(int time) {
    constexpr int tomorrow = 5;
    const auto match = [&](const auto& rows) {
        for (const auto& [slot, row] : rows) {
            if (NewDateAndTimeUtil::parseServerDateLocalTime(row.data2) == time) return slot;
        }
        // Both returns of the lambda must have the same type, so the tables' keys have to be int
        // like this constant.
        return tomorrow;
    };
    const CLoadXml* tables = CLoadXml::GetXml();
    const int picture = shop_ == REFRESH_MARKET ? match(tables->getMarketRefreshTime())
                                                : match(tables->GetStoreRefreshTime());
    setPicture("ImageView_TimePoint", "ui/NewVersionUI/Common/TimePoint" + itostr(picture) + ".png");
}
