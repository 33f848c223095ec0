/*
 * Shows one guild member's card with name, level and guild, and the steps open to the viewer. The
 * constructor enables the buttons by friendship and rank. Adding a friend sends a request at once,
 * while appointing and kicking out go through leadTo, which puts a further popup over the guild
 * screen.
 */
#include "guild/members/NewViewMemberInfoLayer.h"

#include "core/GameApi.h"
#include "core/widgets/Line.h"
#include "core/widgets/RowList.h"
#include "engine/base/Log.h"
#include "guild/members/NewGuildAppointLayer.h"
#include "guild/members/NewGuildKickOutConfirmLayer.h"
#include "msg/KqMFriendAdd.pb.h"
#include "social/FriendManager.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// The id and the name are copied, because the buttons need them after the member's details passed
// in here may be gone.
NewViewMemberInfoLayer::NewViewMemberInfoLayer(const GuildMemberDetail& member)
    : GuildPopup("NewViewMemberInfoLayer"), roleId_(member.roleid()), roleName_(member.name()) {
    GamePlayer* player = GamePlayer::GetPlayer();
    load("ui/NewVersionUI/NewGuildLayer_ViewMemberInfo.json");
    setLine(root(), "Label_RoleName", member.name());
    setText("Label_RoleLevel", itostr(member.level()));
    setLine(root(), "Label_Guild", player->GetGuild()->guildname());

    const bool isFriend = FriendManager::getFriendManager()->getFriendFindList().contains(roleId_);
    // Off for a friend, and also for the player himself.
    setUsable(root(), "Button_AddFriend", !isFriend && roleId_ != player->GetRole()->id());
    // Every rank but the plain member counts as an officer here.
    const bool isOfficer = player->GetGuild()->permission() != EGuildPermission_Member;
    setEnabled("Button_Appoint", isOfficer);
    setEnabled("Button_KickOff", isOfficer);

    onClick("Button_AddFriend", &NewViewMemberInfoLayer::onBtnAddFriend);
    onClick("Button_Appoint", &NewViewMemberInfoLayer::onBtnAppoint);
    onClick("Button_KickOff", &NewViewMemberInfoLayer::onBtnKickOut);
    onClick("Button_Close", &NewViewMemberInfoLayer::onBtnClose);
    root()->onClick(this, &NewViewMemberInfoLayer::close);  // a tap beside the card
    popUp();
}

void NewViewMemberInfoLayer::onBtnAddFriend() {
    LOG_DEBUG("AddFriend");
    ReqFriendAddByIdMsg request;
    request.set_roleid(roleId_);
    GameApi::SendMsg(request);
}

void NewViewMemberInfoLayer::onBtnAppoint() {
    LOG_DEBUG("Appoint");
    leadTo(NewGuildAppointLayer::create(roleId_, roleName_));
}
void NewViewMemberInfoLayer::onBtnKickOut() {
    LOG_DEBUG("KickOut");
    leadTo(NewGuildKickOutConfirmLayer::create(roleId_, roleName_));
}

// The question hangs on the guild screen and the card stays open, so cancelling returns to it.
// Without a guild screen there is nothing to hang it on, and the card goes instead.
void NewViewMemberInfoLayer::leadTo(Ref<Node> question) {
    if (Node* house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        house->addChild(question, 1);
    } else {
        removeFromParent();
    }
}
