/*
 * Shows how many uses of the treasure bowl are left, and what the next one costs and gives. A tap
 * only sends a request; the numbers change when the reply handlers call back in.
 * initTimeCountAndTotalCount has to come first, as it alone sets the limit from which later
 * replies are counted down.
 */
#include "shop/bowl/NewTreasureBasketLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "msg/KqMTreasureBowl.pb.h"
#include "vo/KqVRole.pb.h"

NewTreasureBasketLayer::NewTreasureBasketLayer() : Screen("NewTreasureBasketLayer", Covers::all) {
    load("ui/NewVersionUI/NewTreasureBasketLayer_1.json");
    onClick("Button_Use", &NewTreasureBasketLayer::onUse);
    onClick("Button_Close", &NewTreasureBasketLayer::onClose);
    popUp();
}

void NewTreasureBasketLayer::onUse() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqTreasureBowlRechargeMsg");
}

// What was shown may be out of date after a break, so the state is asked for again.
void NewTreasureBasketLayer::reconnected() { GameApi::SendMsg("ReqTreasureBowlRemainMsg"); }

void NewTreasureBasketLayer::onClose() { dismiss(); }

void NewTreasureBasketLayer::initTimeCountAndTotalCount(const RespTreasureBowlRemainMsg& reply) {
    maxCount_ = reply.maxcount();
    showLeft(reply.usecount());
    showNext(reply.needgold(), reply.canbegetcoin());
}

void NewTreasureBasketLayer::subUseTimes(const RespTreasureBowlRechargeMsg& reply) {
    showLeft(reply.usecount());
}

void NewTreasureBasketLayer::changeTextForSyceeAndCoin(const RespTreasureBowlRechargeMsg& reply) {
    showNext(reply.nextcostgold(), reply.nextaddcoin());
}

void NewTreasureBasketLayer::showLeft(int used) {
    // With a limit of 20, 3 uses leave 17; a count above the limit shows 0 instead of a negative
    // number.
    setText("Label_RemainCount", itostr(std::max(maxCount_ - used, 0)));
}

// What the next use costs and gives.
void NewTreasureBasketLayer::showNext(int gold, int coin) {
    setText("LabelAtlas_UseYuan", itostr(gold));
    // Reads the role's gold at this moment, so the role must be updated before this runs. Gold
    // equal to the price is enough.
    const bool payable = GamePlayer::GetPlayer()->GetRole()->gold() >= gold;
    if (engine::Widget* price = widget("LabelAtlas_UseYuan")) {
        price->setTint(payable ? engine::Color{} : shortColor);
    }
    setText("LabelAtlas_CoinNum", itostr(coin));
}
