#include "GameLogic/NewVersionGame/guild/members/NewGuildKickOutConfirmLayer.h"

#include "msg/kqMGuildMemberKickOut.pb.h"

using namespace engine;

NewGuildKickOutConfirmLayer::NewGuildKickOutConfirmLayer(int roleId, const std::string& name)
    : GuildPopup("NewGuildKickOutConfirmLayer", "NewViewMemberInfoLayer"), roleId_(roleId) {
    constexpr int question = 672;
    load("ui/NewVersionUI/NewVersionGuildLayer_KickOutConfirm.json");
    setText("Label_NoticeWords", GameApi::GetString(question, name));
    onClick("Button_KickOut", &NewGuildKickOutConfirmLayer::onBtnKick);
    onClick("Button_NotKick", &NewGuildKickOutConfirmLayer::close);
    onClick("Button_Close", &NewGuildKickOutConfirmLayer::close);
    popUp();
}

void NewGuildKickOutConfirmLayer::onBtnKick() {
    ReqGuildMemberKickOutMsg request;
    request.set_targetroleid(roleId_);
    GameApi::SendMsg("ReqGuildMemberKickOutMsg", &request);
    close();
}

void NewGuildKickOutConfirmLayer::closed() {
    if (Node* card = GamePlayer::GetPlayer()->GetRegisterLayer("NewViewMemberInfoLayer")) {
        card->removeFromParent();
    }
    GuildPopup::closed();
}
