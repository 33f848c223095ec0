/*
 * Offers the way to the recharge screen when gold is short; either button ends in onClose, which
 * also gives the recruiting back.
 */
#include "shop/vip/NewPrivilegeTipLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/base/Log.h"
#include "generals/Recruiting.h"

NewPrivilegeTipLayer::NewPrivilegeTipLayer() : Screen("NewPrivilegeTipLayer") {
    load("ui/NewVersionUI/NewTips_Privilege.json");
    onClick("Button_Sure", &NewPrivilegeTipLayer::onSure);
    onClick("Button_Cancel", &NewPrivilegeTipLayer::onClose);
    popUp();
}

void NewPrivilegeTipLayer::onSure() {
    LOG_INFO("NewPrivilegeTipLayer::onSure");
    // With the recharge screen already registered, no request is needed, and closing this popup is
    // enough.
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewGameVIP")) GameApi::SendMsg("ReqShowRechargeInfoMsg");
    onClose();
}

void NewPrivilegeTipLayer::onClose() {
    LOG_INFO("NewPrivilegeTipLayer::onClose");
    close();
    giveRecruitingBack();
}
