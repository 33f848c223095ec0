#include "GameLogic/NewVersionGame/main/role/NewChangeNameAskLayer.h"

#include "core/GameApi.h"
#include "msg/KqMModify.pb.h"

NewChangeNameAskLayer::NewChangeNameAskLayer() : RoleForm("NewChangeNameAskLayer") {
    load("ui/NewVersionUI/NewChangeNameAskLayer.json");
    onClick("Button_Ok", &NewChangeNameAskLayer::OnOk);
    onClick("Button_Cancel", &NewChangeNameAskLayer::OnClose);
    popUp();
    GameApi::playEffect(0);
}

// Stays open until the server has agreed.
void NewChangeNameAskLayer::OnOk() {
    GameApi::playEffect(2);
    ReqModifyRoleNameMsg request;
    request.set_rolename(name_);
    GameApi::SendMsg("ReqModifyRoleNameMsg", &request);
}

void NewChangeNameAskLayer::OnClose() {
    GameApi::playEffect(2);
    closeToRole();
}
