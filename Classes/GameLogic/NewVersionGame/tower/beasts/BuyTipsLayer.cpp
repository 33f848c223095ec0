/*
 * Shows the price and the buys left, and asks the server for one more battle when the player
 * confirms. The reply is dealt with by BuyFourBeastBattleTimesHandler, as this screen closes
 * without waiting for it.
 */
#include "tower/beasts/BuyTipsLayer.h"

#include "core/GameApi.h"
#include "msg/KqMFourBeast.pb.h"

BuyTipsLayer::BuyTipsLayer(int beastType, int buysLeft, int goldPrice)
    : Screen("NewFourMatrix_BuyTips"), beastType_(beastType) {
    load("ui/NewVersionUI/NewFourMatrix_BuyTips.json");
    onClick("Button_Confirm", &BuyTipsLayer::onBtnConfirm);
    onClick("Button_Cancel", &BuyTipsLayer::close);
    onClick("Button_Close", &BuyTipsLayer::close);
    setText("LabelAtlas_Gold", itostr(goldPrice));
    setText("Label_LeftBuyTime", itostr(buysLeft));
    popUp();
}

void BuyTipsLayer::onBtnConfirm() {
    ReqBuyFourBeastBattleTimesMsg request;
    // Only the beast is sent, not the price shown.
    request.set_fourbeasttypeid(beastType_);
    GameApi::SendMsg(request);
    close();
}
