/*
 * Asks whether to go on to the recharge screen. Both buttons end in onClose(), which also gives
 * the recruit screen its buttons back, so a new way to close this tip has to go through it too.
 */
#include "core/tips/NewPrivilegeTipLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/base/Log.h"

NewPrivilegeTipLayer::NewPrivilegeTipLayer() : Screen("NewPrivilegeTipLayer", {.mainStaysTouchable = false}) {
    load("ui/NewVersionUI/NewTips_Privilege.json");
    onClick("Button_Sure", &NewPrivilegeTipLayer::onSure);
    onClick("Button_Cancel", &NewPrivilegeTipLayer::onClose);
    popUp();
}

void NewPrivilegeTipLayer::onSure() {
    LOG_INFO("NewPrivilegeTipLayer::onSure");
    // With NewGameVIP already registered nothing is requested, and the tip just closes.
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewGameVIP")) GameApi::SendMsg("ReqShowRechargeInfoMsg");
    onClose();
}

void NewPrivilegeTipLayer::onClose() {
    LOG_INFO("NewPrivilegeTipLayer::onClose");
    close();
    // The recruit screen waits for the answer to its request with its buttons off.
    engine::Node* recruiting = GamePlayer::GetPlayer()->GetRegisterLayer("NewVersionRecruitLayer");
    // The tip can also open without the recruit screen, and then there is nothing to give back.
    if (!recruiting) return;
    for (const char* name : {"Button_RecruitLeft", "Button_RecruitMiddle", "Button_RecruitTen"}) {
        if (engine::Widget* button = engine::widget(recruiting, name)) button->setTouchEnabled(true);
    }
}
