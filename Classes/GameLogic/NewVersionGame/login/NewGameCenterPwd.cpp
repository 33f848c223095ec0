#include "login/NewGameCenterPwd.h"

#include "core/GamePlayer.h"
#include "login/AccountRecordManager.h"

using namespace engine;

NewGameCenterPwd::NewGameCenterPwd() : GameCenterForm("NewGameCenterPwd") {
    oldField_ = addField("ImageView_Old", KeyboardKind::password, 2);
    newField_ = addField("ImageView_New", KeyboardKind::password, 2);
    repeatField_ = addField("ImageView_Repeat", KeyboardKind::password, 2);
}

void NewGameCenterPwd::OnCommit() {
    commit("/Ombrel_platform/userCenter/modifyPwd.php", {{"account", GamePlayer::GetPlayer()->m_strAccount},
                                                         {"password", oldField_->text()},
                                                         {"newPassword", newField_->text()},
                                                         {"rePassword", repeatField_->text()}});
}

void NewGameCenterPwd::accepted() {
    GamePlayer* player = GamePlayer::GetPlayer();
    player->m_strPassword = newField_->text();
    AccountRecordManager::getIndance()->addOneAccountRecord(player->m_strAccount, player->m_strPassword);
}
