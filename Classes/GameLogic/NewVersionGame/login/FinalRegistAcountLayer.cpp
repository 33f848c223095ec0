/*
 * Sends a typed name and password to the platform to make an account. On success the pair is
 * remembered, the name becomes the player's current account, and the account screen comes back. A
 * refusal leaves the form open for another try.
 */
#include "login/FinalRegistAcountLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "login/AccountRecordManager.h"
#include "login/FianalLoginScene.h"

using namespace engine;

FinalRegistAcountLayer::FinalRegistAcountLayer() : AccountForm("FinalRegistAcountLayer") {
    load("ui/NewVersionLogin/FinalLoginRegister.json");
    nameField_ = addField("ImageView_UserName", KeyboardKind::text, 1);
    passwordField_ = addField("ImageView_PassWordName", KeyboardKind::password, 2);
    onClick("Button_ConfirmRegist", &FinalRegistAcountLayer::OnRegistGame);
    onClick("Button_Back", &FinalRegistAcountLayer::OnClose);
    popUp();
}

void FinalRegistAcountLayer::OnRegistGame() {
    GameApi::playEffect(Sound::click);
    constexpr int emptyText = 806, notJsonText = 205;
    // Only empty fields are stopped here; what else makes a name or password unfit is left to the
    // platform's answer.
    if (nameField_->text().empty() || passwordField_->text().empty()) return GameApi::SendError(emptyText);
    ask("/Ombrel_platform/auth/Pelmo/accountReg.php",
        {{"account", nameField_->text()},
         {"password", passwordField_->text()},
         {"channelId", itostr(GamePlayer::GetPlayer()->m_iChannelId)},
         {"osType", "2"},
         {"imei", ""}},
        notJsonText, [this](const WebReply& reply) { OnRegisterUrlCallback(reply); });
}

void FinalRegistAcountLayer::OnRegisterUrlCallback(const WebReply& reply) {
    if (reply.code() == web::registered) {
        // Stored before OnClose, because the account screen that it leads to shows the latest
        // record.
        AccountRecordManager::getIndance()->addOneAccountRecord(nameField_->text(), passwordField_->text());
        GamePlayer::GetPlayer()->m_strAccount = nameField_->text();
        OnClose();
    }
    // Reached after success as well, so the platform's message shows in both cases.
    GameApi::SendError(reply.msg());
}

// The account screen then shows the latest account.
void FinalRegistAcountLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    goOn(&FianalLoginScene::AddAcountManagerLayer);
}
