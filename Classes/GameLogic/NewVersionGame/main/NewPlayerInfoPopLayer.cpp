/*
 * Shows a player's name, level and guild in a popup and sends a friend request or a guild
 * invitation to that player. The constructor prepares the popup with the invitation switched off.
 * changeValueInPopLayer has to follow, because it stores the id and the name that the two button
 * handlers use and decides which buttons work.
 */
#include "main/NewPlayerInfoPopLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "msg/KqMGuildInvit.pb.h"
#include "msg/KqMRole.pb.h"
#include "social/FriendManager.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {
constexpr const char* befriend = "Button_Add_Friend";
constexpr const char* invite = "Button_Group_Invite";
constexpr const char* alreadyFriend = "ImageView_Yellow";
}  // namespace

NewPlayerInfoPopLayer::NewPlayerInfoPopLayer() : Screen("NewPlayerInfoPopLayer") {
    load("ui/NewVersionUI/NewPlayerInfoLayer_1.json");
    onClick("Button_Close", &NewPlayerInfoPopLayer::close);
    onClick(befriend, &NewPlayerInfoPopLayer::onAddToFriend);
    onClick(invite, &NewPlayerInfoPopLayer::onPartyInvite);
    setUsable(root(), invite, false);
    setVisible(alreadyFriend, false);
    popUp();
}

void NewPlayerInfoPopLayer::changeValueInPopLayer(const RespRoleInfoMsg& player) {
    constexpr int noGuildText = 265;
    roleId_ = player.role().id();
    name_ = player.role().name();
    setLine(root(), "Label_Player_Name", name_);
    setText("LabelAtlas_Level", itostr(player.role().level()));
    const bool inGuild = !player.guildname().empty();
    setLine(root(), "Label_Meeting", inGuild ? player.guildname() : GameApi::GetString(noGuildText));

    // On the player's own card, recognised by its name, friendship isn't offered.
    if (name_ == GamePlayer::GetPlayer()->GetRole()->name()) setUsable(root(), befriend, false);
    if (player.ismyfriend()) {
        setUsable(root(), befriend, false);
        setVisible(alreadyFriend, true);
    }
    const EGuildPermission rank = GamePlayer::GetPlayer()->GetGuild()->permission();
    const bool mayInvite = rank == EGuildPermission_Chief || rank == EGuildPermission_Warlord;
    // Needs both sides: the other player has no guild, and the own rank is chief or warlord.
    if (!inGuild && mayInvite) setUsable(root(), invite, true);
}

void NewPlayerInfoPopLayer::onAddToFriend() {
    LOG_INFO("NewPlayerInfoPopLayer::onAddToFriend");
    // The friend list is asked again at the tap, as it may have changed since the card was filled.
    // For someone already in it no request goes out.
    const bool isFriend = FriendManager::getFriendManager()->getFriendFindList().contains(roleId_);
    setVisible(alreadyFriend, isFriend);
    if (isFriend) return setUsable(root(), befriend, false);
    FriendManager::getFriendManager()->sendFriendReqByName(name_);
}

void NewPlayerInfoPopLayer::onPartyInvite() {
    LOG_INFO("NewPlayerInfoPopLayer::onPartyInvite");
    ReqGuildInviteRoleMsg request;
    request.set_targetid(roleId_);
    GameApi::SendMsg(request);
}
