/*
 * Fits the general refreshable shop to the arena: it loads the arena's layout and shelf, passes on
 * offers, redraw price and time, and adds arena points as a kind of money. The points live here
 * and not with the player. They are changed together with their label in showPoints(), and
 * balance() hands them to the base class. An opening reply needs both InitMethod and
 * initPerCostAndTime, as each takes a different part of it.
 */
#include "arena/NewArenaShopLayer.h"

#include "core/GameApi.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Quality.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "msg/KqMAthleticShop.pb.h"

NewArenaShopLayer::NewArenaShopLayer() : RefreshableShop("NewArenaShopLayer", REFRESH_ARENA_SHOP) {
    load("ui/NewVersionUI/NewArenaShopLayer_1.json");
    addShelf("ui/NewVersionUI/NewArenaShopLayerWidget.json");
    onClick("Button_Refresh", &NewArenaShopLayer::onBtnRefresh);
    onClick("Button_Close", &NewArenaShopLayer::onBtnClose);
    popUp();
}

void NewArenaShopLayer::refreshData(int nextFreshTime) {
    LOG_DEBUG("Next Refresh Time From Server:%s", NewDateAndTimeUtil::formatTime(nextFreshTime).c_str());
    showNextRefresh(nextFreshTime);
}

void NewArenaShopLayer::InitMethod(const RespOpenAthleticShopMsg& reply) {
    // The points come first, so balance() already answers with the new sum while the offers are
    // filled in.
    showPoints(reply.curathleticpoint());
    refreshShopItems(reply.vguildshopitemlist());
}

void NewArenaShopLayer::initPerCostAndTime(const RespOpenAthleticShopMsg& reply) {
    // The base class gets the price as a number and the label gets it as text; both must be set
    // from the same reply.
    setRedrawPrice(reply.freshconsume());
    setText("LabelAtlas_Use_YuanBao", itostr(reply.freshconsume()));
    refreshData(reply.nextfreshtime());
}

void NewArenaShopLayer::reFreshGoodsData(const RespRefreshShopMsg& reply) {
    // A missing field would read as its default and wipe out the points known so far.
    if (reply.has_curathleticpoint()) showPoints(reply.curathleticpoint());
    refreshShopItems(reply.vguildshopitemlist());
}

void NewArenaShopLayer::afterBuyItemCallBack(const RespBuyShopItemMsg& reply) {
    if (reply.has_curathleticpoint()) showPoints(reply.curathleticpoint());
}

// The answer comes back through the handler for opening, which fills this same layer again with
// points, offers, price and time.
void NewArenaShopLayer::reconnected() { GameApi::SendMsg("ReqOpenAthleticShopMsg"); }

void NewArenaShopLayer::showPoints(int points) {
    points_ = points;
    setText("Label_MyJi", itostr(points));
}

void NewArenaShopLayer::changeJiFenLabelColor() {
    if (auto points = widget<engine::Label>("Label_MyJi")) points->setColor(shortColor);
}

int NewArenaShopLayer::balance(int money) const {
    // Other kinds of money are left to the base class.
    return money == CONSUME_ARENA_POINTS ? points_ : RefreshableShop::balance(money);
}

void NewArenaShopLayer::onBtnClose() { dismiss(); }
