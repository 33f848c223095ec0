/*
 * Sells goods for tower coins on top of the common refreshable shop, adding its own coin count and
 * the handling of the tower's replies. The window is built hidden from the player and pops up with
 * the first opening reply; later replies only renew coins, offers, price and time.
 */
#include "tower/NewTowerBoxShopLayer.h"

#include "core/GameApi.h"
#include "msg/KqMExquisteTowerShop.pb.h"

NewTowerBoxShopLayer::NewTowerBoxShopLayer() : RefreshableShop("NewTowerBoxShopLayer", REFRESH_TOWER_SHOP) {
    load("ui/NewVersionUI/NewTowerShopLayer.json");
    onClick("Button_Close", &NewTowerBoxShopLayer::onBtnClose);
    onClick("Button_Refresh", &NewTowerBoxShopLayer::onBtnRefresh);
    addShelf("ui/NewVersionUI/NewTowerShopWidget.json");
    // Disabled means not yet shown; InitMethod reads this as its mark.
    root()->setEnabled(false);
}

void NewTowerBoxShopLayer::InitMethod(const RespOpenExquisteTowerShopMsg& reply) {
    // The coins come first, so balance already gives the new count while the offers are refreshed.
    // An enabled root means the window is up, and the reply then must not pop it up again.
    setCoins(reply.curexquisitecoin());
    refreshShopItems(reply.vguildshopitemlist());
    if (root()->isEnabled()) return;
    root()->setEnabled(true);
    popUp();
}

void NewTowerBoxShopLayer::initPerCostAndTime(const RespOpenExquisteTowerShopMsg& reply) {
    setRedrawPrice(reply.freshconsume());
    setText("LabelAtlas_Use_YuanBao", itostr(reply.freshconsume()));
    showNextRefresh(reply.nextfreshtime());
}

void NewTowerBoxShopLayer::reFreshGoodsData(const RespRefreshExquisteTowerShopMsg& reply) {
    // The reply may leave the coins out. Reading the absent field would give its default, so the
    // old count is kept.
    if (reply.has_curexquisitecoin()) setCoins(reply.curexquisitecoin());
    refreshShopItems(reply.vguildshopitemlist());
}

void NewTowerBoxShopLayer::reconnected() { GameApi::SendMsg("ReqOpenExquisteTowerShopMsg"); }

void NewTowerBoxShopLayer::setCoins(int coins) {
    coins_ = coins;
    setText("Label_MyJi", itostr(coins));
}

int NewTowerBoxShopLayer::balance(int money) const {
    return money == CONSUME_TOWER_COINS ? coins_ : RefreshableShop::balance(money);
}

void NewTowerBoxShopLayer::onBtnClose() { dismiss(); }
