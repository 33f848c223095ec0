#include "GameLogic/NewVersionGame/shop/bowl/NewTreasureBasketLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "msg/KqMTreasureBowl.pb.h"

NewTreasureBasketLayer::NewTreasureBasketLayer()
    : Screen("NewTreasureBasketLayer", {.mainStaysTouchable = false, .statusStaysTouchable = false}) {
    load("ui/NewVersionUI/NewTreasureBasketLayer_1.json");
    onClick("Button_Use", &NewTreasureBasketLayer::onUse);
    onClick("Button_Close", &NewTreasureBasketLayer::onClose);
    popUp();
}

void NewTreasureBasketLayer::onUse() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqTreasureBowlRechargeMsg");
}

void NewTreasureBasketLayer::reconnected() { GameApi::SendMsg("ReqTreasureBowlRemainMsg"); }

void NewTreasureBasketLayer::onClose() {
    GameApi::playEffect(Sound::closing);
    close();
}

void NewTreasureBasketLayer::initTimeCountAndTotalCount(const RespTreasureBowlRemainMsg& reply) {
    maxCount_ = reply.maxcount();
    show(reply.usecount(), reply.needgold(), reply.canbegetcoin());
}

void NewTreasureBasketLayer::subUseTimes(const RespTreasureBowlRechargeMsg& reply) {
    show(reply.usecount(), reply.nextcostgold(), reply.nextaddcoin());
}

void NewTreasureBasketLayer::show(int used, int gold, int coin) {
    setText("Label_RemainCount", itostr(std::max(maxCount_ - used, 0)));
    setText("LabelAtlas_UseYuan", itostr(gold));
    setText("LabelAtlas_CoinNum", itostr(coin));
}
