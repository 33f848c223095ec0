/*
 * Holds what the forms of the account centre share: the layout, the line with the current account,
 * and the sending of a change. A derived form sends its fields through commit(); on consent
 * accepted() runs before the form closes, otherwise the form stays open.
 */
#include "login/GameCenterForm.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "login/FianalLoginScene.h"

GameCenterForm::GameCenterForm(const std::string& name) : AccountForm(name) {
    load("ui/NewVersionLogin/" + name + ".json", Margins::covered, 2);
    showAccount();
    onClick("Button_Close", &GameCenterForm::OnClose);
    // The lambda calls OnCommit at the tap, when the derived form is complete; during this
    // constructor it is still pure virtual.
    onClick("Button_Commit", [this](engine::Widget*) {
        GameApi::playEffect(Sound::click);
        OnCommit();
    });
    popUp();
}

void GameCenterForm::showAccount() {
    constexpr float room = 600;
    setShadowLine(widget("Label_Name"), GamePlayer::GetPlayer()->m_strAccount, room);
}

void GameCenterForm::commit(std::string_view path, const web::Fields& fields) {
    constexpr int notJsonText = 205;
    ask(path, fields, notJsonText, [this](const WebReply& reply) { OnCommitUrlCallback(reply); });
}

void GameCenterForm::OnCommitUrlCallback(const WebReply& reply) {
    if (reply.code() == web::changed) {
        accepted();
        OnClose();
    }
    GameApi::SendError(reply.msg());
}

void GameCenterForm::OnClose() {
    GameApi::playEffect(Sound::closing);
    goOn(&FianalLoginScene::AddGameCenterLayer);
}
