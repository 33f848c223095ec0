#include "main/role/NewChangeNameAskLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "msg/KqMModify.pb.h"
#include "vo/KqVRole.pb.h"

NewChangeNameAskLayer::NewChangeNameAskLayer() : RoleForm("NewChangeNameAskLayer") {
    load("ui/NewVersionUI/NewChangeNameAskLayer.json");
    onClick("Button_Ok", &NewChangeNameAskLayer::OnOk);
    onClick("Button_Cancel", &NewChangeNameAskLayer::OnClose);
    popUp();
    GameApi::playEffect(Sound::opening);
    startUpdate();
}

// The server's consent may have been lost with the line; then the name comes with the role.
void NewChangeNameAskLayer::update(float) {
    if (GamePlayer::GetPlayer()->GetRole()->name() == name_ && !isClosing()) OnClose();
}

// Stays open until the server has agreed.
void NewChangeNameAskLayer::OnOk() {
    GameApi::playEffect(Sound::click);
    ReqModifyRoleNameMsg request;
    request.set_rolename(name_);
    GameApi::SendMsg(request);
}

void NewChangeNameAskLayer::OnClose() {
    GameApi::playEffect(Sound::click);
    closeToRole();
}
