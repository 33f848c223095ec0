#include "login/NewGameCenterData.h"

#include "core/GamePlayer.h"

using namespace engine;

NewGameCenterData::NewGameCenterData() : GameCenterForm("NewGameCenterData") {
    mailField_ = addField("ImageView_EMail", KeyboardKind::text, 6);
    phoneField_ = addField("ImageView_Mobile", KeyboardKind::text, 7);
    nameField_ = addField("ImageView_Name", KeyboardKind::text, 8);
    cardField_ = addField("ImageView_ID", KeyboardKind::text, 9);
}

void NewGameCenterData::OnCommit() {
    commit("/Ombrel_platform/userCenter/completeInfo.php",
           {{"account", GamePlayer::GetPlayer()->m_strAccount},
            {"email", mailField_->text()},
            {"mobilePhone", phoneField_->text()},
            {"realName", nameField_->text()},
            {"identityCard", cardField_->text()}});
}

void NewGameCenterData::accepted() {
    constexpr int complete = 2;
    GamePlayer::GetPlayer()->m_iIdentity = complete;
}
