/*
 * Asks whether a member shall be removed and sends the request only on a yes. All three buttons
 * end in close(), and closed() takes the member's card away as well.
 */
#include "guild/members/NewGuildKickOutConfirmLayer.h"

#include "core/text/AnalyzeText.h"
#include "core/text/ColorLable.h"
#include "engine/base/Log.h"
#include "msg/kqMGuildMemberKickOut.pb.h"

using namespace engine;

NewGuildKickOutConfirmLayer::NewGuildKickOutConfirmLayer(int roleId, const std::string& name)
    : GuildPopup("NewGuildKickOutConfirmLayer", "NewViewMemberInfoLayer"), roleId_(roleId) {
    load("ui/NewVersionUI/NewVersionGuildLayer_KickOutConfirm.json");
    initNoticeWords(name);
    onClick("Button_KickOut", &NewGuildKickOutConfirmLayer::onBtnKick);
    onClick("Button_NotKick", &NewGuildKickOutConfirmLayer::onBtnNotKick);
    onClick("Button_Close", &NewGuildKickOutConfirmLayer::close);
    popUp();
}

void NewGuildKickOutConfirmLayer::initNoticeWords(const std::string& name) {
    constexpr int question = 672, width = 550, fontSize = 35;
    // The member's name is put into the question text, which then takes the place of the label
    // from the layout.
    ColorLable::replace(widget("Label_NoticeWords"), markedText(question, name), width, fontSize);
}

void NewGuildKickOutConfirmLayer::onBtnKick() {
    LOG_DEBUG("Kick");
    ReqGuildMemberKickOutMsg request;
    request.set_targetroleid(roleId_);
    // RoleGuildMemberKickOutCmd reports the result later; the popup does not wait for it.
    GameApi::SendMsg(request);
    close();
}

void NewGuildKickOutConfirmLayer::onBtnNotKick() {
    LOG_DEBUG("NotKick");
    close();
}

void NewGuildKickOutConfirmLayer::closed() {
    // The card may already be gone, hence the test.
    if (Node* card = GamePlayer::GetPlayer()->GetRegisterLayer("NewViewMemberInfoLayer")) {
        card->removeFromParent();
    }
    GuildPopup::closed();
}
