/*
 * Sets up the market screen on top of RefreshableShop, which is told by REFRESH_MARKET which shop
 * it serves. Offers and times are handed in by the handlers, and a reconnect asks for them anew.
 */
#include "shop/market/NewMarketLayer.h"

#include "core/GameApi.h"
#include "core/guide/GuidePromtLayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/base/Log.h"

NewMarketLayer::NewMarketLayer() : RefreshableShop("NewMarketLayer", REFRESH_MARKET) {
    load("ui/NewVersionUI/NewMarket_1.json");
    addNumberedSlots();
    onClick("Button_Refresh", &NewMarketLayer::onBtnRefresh);
    onClick("Button_Close", &NewMarketLayer::onBtnClose);
    popUp();
}

void NewMarketLayer::entered() {
    RefreshableShop::entered();
    GameApi::tryShowGuidePromt(GUIDE_PROMT_MARKET);
}

// Changes the time alone; the offers come separately through refreshShopItems.
void NewMarketLayer::refreshData(int nextFreshTime) {
    LOG_DEBUG("Next Refresh Time From Local Xml:%s",
              NewDateAndTimeUtil::formatDateTime(nextFreshTime).c_str());
    showNextRefresh(nextFreshTime);
}

void NewMarketLayer::reconnected() { GameApi::SendMsg("ReqMarketInfoMsg"); }

void NewMarketLayer::onBtnClose() { dismiss(); }
