/*
 * Builds a card whose layout depends on its Kind; one of the change methods then fills it from a
 * reply and connects its buttons. Cards of players and guilds keep id_, which the duel, the arena
 * challenge and the request to join use later. Friendship goes by friendName_ instead. A duel
 * first opens the lineup over the card and is requested from the lineup's callback, while an arena
 * challenge removes the card and passes the opponent on to NewBattleLayer.
 */
#include "arena/NewCommonBillBoardTipLayer.h"

#include "arena/NewBattleLayer.h"
#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/widgets/Line.h"
#include "core/widgets/RowList.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralPictures.h"
#include "msg/KqMGuildInvit.pb.h"
#include "msg/KqMSoloWithPlayerOnChart.pb.h"
#include "social/FriendManager.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int shownGenerals = 5;

// PLAYER and RIVAL share the default layout; the constructor and the change methods tell them
// apart by their buttons.
std::string layoutOf(NewCommonBillBoardTipLayer::Kind kind) {
    const std::string folder = "ui/NewVersionUI/";
    switch (kind) {
        case NewCommonBillBoardTipLayer::COLLECTOR: return folder + "NewUIBillBoardLayer_PopItem2.json";
        case NewCommonBillBoardTipLayer::GUILD: return folder + "NewUIBillBoardLayer_PopItem3.json";
        default: return folder + "NewUIBillBoardLayerPopItem.json";
    }
}

}  // namespace

NewCommonBillBoardTipLayer::NewCommonBillBoardTipLayer(Kind kind) : Screen("NewCommonBillBoardTipLayer") {
    load(layoutOf(kind));
    // A PLAYER card offers no duel, so the friend button moves to the middle. For the other kinds
    // the pointer is null and the layout stays as loaded.
    if (Widget* befriend = kind == PLAYER ? widget("Button_AddFriend") : nullptr) {
        setEnabled("Button_Compare", false);
        befriend->setPosition(root()->size().width / 2, befriend->position().y);
    }
    onClick("Button_Close", &NewCommonBillBoardTipLayer::close);
    popUp();
    constexpr int beforeWidgets = -128;
    // Listens ahead of the widgets and returns false, so the touch is not claimed: one outside the
    // card closes it and still reaches what lies there.
    touch::listen(this, beforeWidgets, {.began = [this](const Touch& touch) {
                      const bool outside = !root()->worldBounds().contains(touch.position);
                      // The lineup is a child of this card. While it is open a touch beside the
                      // card must not close it, or the lineup would go too.
                      if (outside && !GamePlayer::GetPlayer()->GetRegisterLayer("NewGeneralsArray")) close();
                      return false;
                  }});
}

// ---- Players

void NewCommonBillBoardTipLayer::showPlayer(const ChartPlayer& player, bool isFriend) {
    // The number of the text that stands in for an empty guild name.
    constexpr int noGuild = 830;
    id_ = player.roleid();
    setPicture("ImageView_55", numberedHead(player.iconid()));
    setLine(root(), "Label_PlayerName", player.name());
    setText("LabelAtlas_LvNum", itostr(player.level()));
    setText("Label_TotalBattle", itostr(player.combatpowertotal()));
    setLine(root(), "Label_GuildName",
            player.guildname().empty() ? GameApi::GetString(noGuild) : player.guildname());
    // Goes through all five places even if fewer generals came. With three, places 3 and 4 get a
    // null pointer and are hidden.
    for (int i = 0; i < shownGenerals; ++i) {
        showGeneral(i, i < player.simplegen_size() ? &player.simplegen(i) : nullptr);
    }
    offerFriendship(player.name(), isFriend);
}

void NewCommonBillBoardTipLayer::showGeneral(size_t place, const VSimpleGen* general) {
    // The widgets are numbered from 2: place 0 is ImageView_PropBg2, place 4 is ImageView_PropBg6.
    Widget* cell = widget("ImageView_PropBg" + std::to_string(place + 2));
    if (!cell) return;
    cell->setVisible(general);
    if (!general) return;
    // Without a quality above 0 the cell keeps the frame it has.
    if (general->quality() > 0) {
        engine::setPicture(root(), cell->name(), QualityFrameImage(general->quality()));
    }
    engine::setText(cell, "LabelAtlas_Level", itostr(general->level()));
    engine::setPicture(cell, "ImageView_55", smallPicture(general->genid()));
    showStars(cell, "ImageView_Star", general->generaladvance());
}

// Shared by the cards of players and collectors. The button is usable neither for a friend nor for
// the player himself, who is recognised by name. The name is stored because addFriend() sends the
// request by it.
void NewCommonBillBoardTipLayer::offerFriendship(const std::string& name, bool isFriend) {
    friendName_ = name;
    setUsable(root(), "Button_AddFriend", !isFriend && name != GamePlayer::GetPlayer()->GetRole()->name());
    onClick("Button_AddFriend", &NewCommonBillBoardTipLayer::addFriend);
}

void NewCommonBillBoardTipLayer::addFriend() {
    LOG_INFO("NewCommonBillBoardTipLayer::addFriend");
    FriendManager::getFriendManager()->sendFriendReqByName(friendName_);
}

// Used for both charts that list players. A PLAYER card gets the click handler as well, but its
// Button_Compare was disabled in the constructor.
void NewCommonBillBoardTipLayer::changeAtheticOrLevel(const RespViewChartPlayerMsg& reply) {
    showPlayer(reply.player(), reply.isfriend());
    onClick("Button_Compare", &NewCommonBillBoardTipLayer::battleEachOther);
}

// In the arena the duel gives way to a ranked challenge: Button_Compare goes off and
// Button_Challenge, in the same layout, goes on.
void NewCommonBillBoardTipLayer::changeAtheticOnly(const RespViewChartPlayerMsg& reply) {
    showPlayer(reply.player(), reply.isfriend());
    setEnabled("Button_Compare", false);
    setEnabled("Button_Challenge", true);
    onClick("Button_Challenge", &NewCommonBillBoardTipLayer::BattleFromAthletic);
}

// id_ is not set here, since the one action connected on this card, the friend request, works by
// name.
void NewCommonBillBoardTipLayer::changeCollectGeneral(const RespViewCollectGeneralPlayerMsg& reply) {
    const CollectGeneralPlayer& player = reply.player();
    setPicture("ImageView_Hero", numberedHead(player.iconid()));
    setLine(root(), "Label_82", player.name());
    setText("LabelAtlas_Level", itostr(player.level()));
    setText("Label_Total", itostr(player.generalamount()));
    setText("Label_Wei", itostr(player.weicampgeneral()));
    setText("Label_Shu", itostr(player.shucampgeneral()));
    setText("Label_Wu", itostr(player.wucampgeneral()));
    setText("Label_Qun", itostr(player.herogroupgeneral()));
    offerFriendship(player.name(), reply.isfriend());
}

// ---- Battles

void NewCommonBillBoardTipLayer::battleEachOther() {
    // A second press while the lineup is open would otherwise put another one on top.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewGeneralsArray")) return;
    addChild(NewGeneralsArray::create(ShowGenPosType_Duel,
                                      {this, &NewCommonBillBoardTipLayer::battleEachOtherCalledBack}),
             2);
}

// Runs when the lineup calls back. The request names only the opponent; the lineup isn't part of
// it.
void NewCommonBillBoardTipLayer::battleEachOtherCalledBack() {
    ReqSoloWithPlayerOnChartMsg request;
    request.set_roleid(id_);
    GameApi::SendMsg(request);
}

void NewCommonBillBoardTipLayer::BattleFromAthletic() {
    // Copied first because removeFromParent() may destroy this card. After it no member may be
    // touched, so only the local value is used.
    const int opponent = id_;
    removeFromParent();
    if (auto arena = findScreen<NewBattleLayer>()) arena->challenge(opponent);
}

// ---- Guilds

void NewCommonBillBoardTipLayer::changeGuildInfo(const RespViewGuildChartGuildMsg& reply, int guildId) {
    // The id comes from the caller, who knows which guild was asked for; joinGuild() and
    // GetGuildId() depend on it.
    id_ = guildId;
    const GuildDetail& guild = reply.guilddetail();
    setLine(root(), "Label_GuildName", guild.name());
    setText("LabelAtlas_Level", itostr(guild.guildlevel()));
    setLine(root(), "Label_Guilder", guild.chairmanname());
    setText("Label_Num", itostr(guild.num()));
    setText("Label_GuildGao2", guild.notice());
    if (auto notice = widget<ScrollView>("ScrollView_479")) {
        // The notice has just changed the height of the content, so it is laid out before
        // scrolling to its top.
        notice->layOut();
        notice->scrollToTop();
    }
    setUsable(root(), "Button_Join", !reply.isjoinguild());
    onClick("Button_Join", &NewCommonBillBoardTipLayer::joinGuild);
}

void NewCommonBillBoardTipLayer::joinGuild() {
    LOG_INFO("NewCommonBillBoardTipLayer::joinGuild");
    ReqGuildInvitedOrNotMsg request;
    request.set_guildid(id_);
    GameApi::SendMsg(request);
}
