/*
 * Shows one friend's name, level and guild, with buttons to write a letter, invite to the guild or
 * end the friendship. The constructor copies what it needs from the role, and of that role the
 * card keeps just the id, which the three actions use. Writing and deleting hand over to other
 * windows, while an invitation is sent directly. A static helper replaces the whole friends
 * screen.
 */
#include "social/friends/NewFriendInfoViewLayer.h"

#include "core/GamePlayer.h"
#include "core/Town.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "msg/KqMGuildInvit.pb.h"
#include "social/FriendManager.h"
#include "social/friends/NewDelFriendConfirmLayer.h"
#include "social/friends/NewFriendLayer.h"
#include "social/mail/NewEmailLayer.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

NewFriendInfoViewLayer::NewFriendInfoViewLayer(const VRole& role)
    : FriendPage("NewFriendInfoViewLayer", "ui/NewVersionUI/NewFriendLayer_WriteMail.json"),
      roleId_(role.id()) {
    constexpr int noGuildText = 265;
    const bool inGuild = !role.guildname().empty();
    setLine(root(), "Label_Name", role.name());
    setText("LabelAtlas_Level", itostr(role.level()));
    setLine(root(), "Label_Guild", inGuild ? role.guildname() : GameApi::GetString(noGuildText));

    const EGuildPermission rank = GamePlayer::GetPlayer()->GetGuild()->permission();
    const bool mayInvite = rank == EGuildPermission_Chief || rank == EGuildPermission_Warlord;
    // An invitation needs both conditions: the player is chief or warlord, and the friend has no
    // guild yet. A chief looking at a friend with a guild name therefore finds the button
    // unusable.
    setUsable(root(), "Button_Invite", mayInvite && !inGuild);
    onClick("Button_Invite", &NewFriendInfoViewLayer::onBtnInvite);
    onClick("Button_WriteMail", &NewFriendInfoViewLayer::onBtnWriteMail);
    onClick("Button_DelFriend", &NewFriendInfoViewLayer::onBtnDelFriend);
}

// The mail window shows the friends again when it closes.
void NewFriendInfoViewLayer::onBtnWriteMail() {
    LOG_INFO("I want to write a mail to %d!", roleId_);
    GameApi::playEffect(Sound::click);
    auto town = Town::getInstance();
    Node* friends = GamePlayer::GetPlayer()->GetRegisterLayer("NewFriendLayer");
    if (town && friends) {
        town->addChild(NewEmailLayer::create(NewEmailLayer::write, roleId_), 4);
        friends->setVisible(false);
    }
    // The card goes even if the mail window could not be opened. Nothing may use its members after
    // this, as the parent may have held the last reference.
    removeFromParent();
}

void NewFriendInfoViewLayer::onBtnDelFriend() {
    GameApi::playEffect(Sound::opening);
    addChild(NewDelFriendConfirmLayer::create(roleId_), 2);
}

void NewFriendInfoViewLayer::setVisibleAndTouchEnable(bool on) {
    setVisible(on);
    for (const char* name : {"Button_DelFriend", "Button_WriteMail"}) {
        if (Widget* button = widget(name)) button->setTouchEnabled(on);
    }
}

void NewFriendInfoViewLayer::refreshFriendList() {
    Town* town = Town::getInstance();
    if (!town) return;
    if (Node* earlier = GamePlayer::GetPlayer()->GetRegisterLayer("NewFriendLayer"))
        earlier->removeFromParent();
    // The earlier screen is removed first, so that two are not open together. The constructor of
    // the new one does not request the friend list, hence the request that follows.
    town->addChild(NewFriendLayer::create(), 1);
    FriendManager::getFriendManager()->sendFriendViewReq();
}

void NewFriendInfoViewLayer::onBtnInvite() {
    ReqGuildInviteRoleMsg request;
    request.set_targetid(roleId_);
    GameApi::SendMsg(request);
}
