/*
 * One dialog serves both purchases: purchase_ chooses the picture when it opens and the request
 * when the player confirms, after which it closes without waiting for a reply. The gold is only
 * displayed; the request goes out by name, without a price.
 */
#include "arena/NewBuyAthleticCoolLayer.h"

#include "core/GameApi.h"
#include "engine/base/Log.h"

NewBuyAthleticCoolLayer::NewBuyAthleticCoolLayer(Purchase purchase, int gold)
    : Screen("NewBuyAthleticCoolLayer"), purchase_(purchase) {
    load("ui/NewVersionUI/NewSureBuyCoolDown_1.json");
    setText("Label_24", itostr(gold));
    setPicture("ImageView_28", std::string("ui/NewVersionUI/Common/new_jingjichang_") +
                                   (purchase == CHALLENGES ? "gmcs_text.png" : "lengquecd_text.png"));
    onClick("Button_Sure", &NewBuyAthleticCoolLayer::onSure);
    onClick("Button_Cancel", &NewBuyAthleticCoolLayer::close);
    popUp();
}

void NewBuyAthleticCoolLayer::onSure() {
    LOG_DEBUG(" NewBuyAthleticCoolLayer::onSure");
    GameApi::SendMsg(purchase_ == CHALLENGES ? "ReqBuyAthleticCountMsg" : "ReqAthleticClearTimeMsg");
    close();
}
