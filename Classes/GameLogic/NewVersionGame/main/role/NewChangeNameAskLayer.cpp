#include "GameLogic/NewVersionGame/main/role/NewChangeNameAskLayer.h"

#include "core/GameApi.h"
#include "msg/KqMModify.pb.h"

NewChangeNameAskLayer::NewChangeNameAskLayer() : RoleForm("NewChangeNameAskLayer") {
    load("ui/NewVersionUI/NewChangeNameAskLayer.json");
    onClick("Button_Ok", &NewChangeNameAskLayer::OnOk);
    onClick("Button_Cancel", &NewChangeNameAskLayer::OnClose);
    popUp();
    GameApi::playEffect(Sound::opening);
}

// Stays open until the server has agreed.
void NewChangeNameAskLayer::OnOk() {
    GameApi::playEffect(Sound::click);
    ReqModifyRoleNameMsg request;
    request.set_rolename(name_);
    GameApi::SendMsg("ReqModifyRoleNameMsg", &request);
}

void NewChangeNameAskLayer::OnClose() {
    GameApi::playEffect(Sound::click);
    closeToRole();
}
