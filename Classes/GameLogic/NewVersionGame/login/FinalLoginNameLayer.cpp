/*
 * Gets a name for the new role, proposed by the server or typed by the player, and asks the server
 * to take it. The first proposal is requested shortly after the screen opens, and the name field
 * stays hidden until it comes or is no longer awaited. An accepted name goes into the pending
 * message that the next step, the choice of a general, completes and sends.
 */
#include "login/FinalLoginNameLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/ui/EditBox.h"
#include "login/FianalLoginScene.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "msg/KqMSelectRoleName.pb.h"

using namespace engine;

FinalLoginNameLayer::FinalLoginNameLayer() : LoginStep("FinalLoginNameLayer") {
    load("ui/NewVersionLogin/FinalLoginNameLayer.json");
    nameField_ = addField("ImageView_UserName", KeyboardKind::text, 4);
    nameField_->setVisible(false);  // until there is a proposal, or none comes
    onClick("Button_Random", &FinalLoginNameLayer::ReqGetRandomName);
    onClick("Button_Okay", &FinalLoginNameLayer::OnEnterSure);
    popUp();
    GameApi::playEffect(Sound::opening);
    after("propose", 0.2f, [this] { ReqGetRandomNameInit(); });
}

void FinalLoginNameLayer::update(float) {
    if (!GameApi::awaitsReply("ReqGetRandomNameMsg")) nameField_->setVisible(true);
}

void FinalLoginNameLayer::ReqGetRandomNameInit() {
    GameApi::SendMsg("ReqGetRandomNameMsg");
    // Starts only after the request is out. Before that no reply is awaited, and update() would
    // show the field at once.
    startUpdate();
}

void FinalLoginNameLayer::ReqGetRandomName() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqGetRandomNameMsg");
}

// Serves the first proposal and those of the random button alike, and replaces whatever the player
// has typed.
void FinalLoginNameLayer::RespGetRandomName(const std::string& name) {
    nameField_->setText(name);
    nameField_->setVisible(true);
}

void FinalLoginNameLayer::OnEnterSure() {
    GameApi::playEffect(Sound::click);
    constexpr int forbiddenText = 811, emptyText = 718;
    const std::string& name = nameField_->text();
    if (GameApi::CheckDirtyWordForBool(name)) return GameApi::SendError(forbiddenText);
    if (name.empty()) return GameApi::SendError(emptyText);
    ReqSelectRoleName(name);
}

void FinalLoginNameLayer::ReqSelectRoleName(const std::string& name) {
    ReqSelectRoleNameMsg request;
    request.set_name(name);
    GameApi::SendMsg(request);
}

void FinalLoginNameLayer::RespSelectRoleName() {
    GamePlayer::GetPlayer()->pendingInitGeneral()->set_name(nameField_->text());
    GamePlayer::GetPlayer()->m_bNewRole = true;
    goOn(&FianalLoginScene::AddInitGeneralLayer);
}
