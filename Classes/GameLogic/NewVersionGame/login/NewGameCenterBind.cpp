#include "login/NewGameCenterBind.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "login/AccountRecordManager.h"

using namespace engine;

NewGameCenterBind::NewGameCenterBind() : GameCenterForm("NewGameCenterBind") {
    nameField_ = addField("ImageView_Account", KeyboardKind::text, 1);
    passwordField_ = addField("ImageView_Password", KeyboardKind::password, 2);
}

void NewGameCenterBind::OnCommit() {
    constexpr int emptyText = 806;
    if (nameField_->text().empty() || passwordField_->text().empty()) return GameApi::SendError(emptyText);
    commit("/Ombrel_platform/userCenter/bindAccount.php",
           {{"oldAccount", GamePlayer::GetPlayer()->m_strAccount},
            {"account", nameField_->text()},
            {"password", passwordField_->text()}});
}

void NewGameCenterBind::accepted() {
    GamePlayer* player = GamePlayer::GetPlayer();
    player->m_strAccount = nameField_->text();
    player->m_strPassword = passwordField_->text();
    constexpr int bound = 1;
    player->m_iIdentity = bound;
    AccountRecordManager::getIndance()->addOneAccountRecord(player->m_strAccount, player->m_strPassword);
    showAccount();
}
