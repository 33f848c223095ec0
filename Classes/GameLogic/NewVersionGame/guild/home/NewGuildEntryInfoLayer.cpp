/*
 * Shows the player's guild with its figures, notice and members, and leads to its other features.
 * The figures are read again ten times a second from GuildManager and from the player's
 * membership, so replies and other screens need only change that data. The members come
 * separately: askForGuildMembers sends the request, and showMembers takes the list from the reply.
 * The buttons send requests or open popups, some of them after a look at the guild's level.
 */
#include "guild/home/NewGuildEntryInfoLayer.h"

#include "core/GameApi.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/widgets/Line.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "guild/battle/NewGuildBattleEntryLayer.h"
#include "guild/GuildManager.h"
#include "guild/members/NewGuildNoticeLayer.h"
#include "guild/members/NewGuildOperateLayer.h"
#include "guild/members/NewModifyGuildNoticeLayer.h"
#include "guild/offerings/NewGuildSacrificeLayer.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/kqMGuildLevelUp.pb.h"
#include "msg/kqMGuildMemberDetail.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Read from the player at each call, so a changed membership shows at once. After the guild is
// left the object still has to be there, with a guildid of 0; the timer and closed rely on that.
const VGuild& membership() { return *GamePlayer::GetPlayer()->GetGuild(); }
int guildLevel() { return GuildManager::getGuildManager()->getGuildDetail().guildlevel(); }

}  // namespace

NewGuildEntryInfoLayer::NewGuildEntryInfoLayer()
    : GuildPopup("NewGuildEntryInfoLayer"),
      list_(load("ui/NewVersionUI/NewGuildLayer_Entry2.json"), "ScrollView_MemberList",
            "ui/NewVersionUI/NewGuildLayer_MemberItem.json", "ImageView_SlideBlock") {
    // Plain members may leave but neither raise the level nor operate the guild; for other ranks
    // it is the other way round.
    const EGuildPermission rank = membership().permission();
    setEnabled("Button_LevelUp", rank != EGuildPermission_Member);
    setEnabled("Button_GuildExit", rank == EGuildPermission_Member);
    setEnabled("Button_GuildOperate", rank != EGuildPermission_Member);
    setEnabled("Button_Notice", rank == EGuildPermission_Chief);

    onClick("Button_Close", &NewGuildEntryInfoLayer::onBtnClose);
    onClick("Button_Donate", &NewGuildEntryInfoLayer::onBtnDonate);
    onClick("Button_LevelUp", &NewGuildEntryInfoLayer::onBtnLevelUp);
    onClick("Button_Sacrifice", &NewGuildEntryInfoLayer::onBtnSacrifice);
    onClick("Button_MysteryStore", &NewGuildEntryInfoLayer::onBtnMysteryStore);
    onClick("Button_GuildOperate", &NewGuildEntryInfoLayer::onBtnGuildOperate);
    onClick("Button_GuildBattle", &NewGuildEntryInfoLayer::onBtnGuildBattle);
    onClick("Button_GuildExit", &NewGuildEntryInfoLayer::onBtnExit);
    onClick("Button_Notice", &NewGuildEntryInfoLayer::onSvNotice);
    // The notice itself is a second way to the editor, and the disabled button does not cover it,
    // so it gets a handler for the chief alone.
    if (rank == EGuildPermission_Chief) onClick("ScrollView_Notice", &NewGuildEntryInfoLayer::onSvNotice);
    // Fills the figures before the popup opens, instead of leaving the layout's own texts there
    // until the first tick.
    refresh();
    every("numbers", 0.1f, [this] {
        // Returns without a refresh, as the screen is on its way out.
        if (membership().guildid() == 0) return removeFromParent();  // ended while the line was lost
        refresh();
    });
    popUp();
}

// ---- What other screens and replies change at any time

void NewGuildEntryInfoLayer::refresh() {
    constexpr int noNotice = 1368, battleLevel = 3;
    GuildManager* store = GuildManager::getGuildManager();
    const GuildDetail& guild = store->getGuildDetail();
    setLine(root(), "Label_GuildName", guild.name());
    setText("Label_GuildLevel", itostr(guild.guildlevel()));
    setLine(root(), "Label_ChiefName", guild.chairmanname());
    setText("Label_MemberNum", itostr(guild.num()));
    setText("Label_Exploit", itostr(membership().contribute()));
    showWealth(guild.guildlevel(), guild.wealth());
    setText("Label_Notice", guild.notice().empty() ? GameApi::GetString(noNotice) : guild.notice());
    // The text may have changed its height, so the scroll area is laid out after it is set.
    if (auto notice = widget<ScrollView>("ScrollView_Notice")) notice->layOut();

    const auto showDot = [&](const char* button, bool visible) {
        if (Widget* place = widget(button)) engine::setVisible(place, "ImageView_RedPoint", visible);
    };
    showDot("Button_GuildBattle", store->m_bGuildFightRewardDot && guild.guildlevel() == battleLevel);
    showDot("Button_Sacrifice", store->m_bGuildWorshipDot);

    // The player's own row is found by the name that addToMemberList gave it. Only its donation is
    // kept fresh here, as the list itself is not asked for with every change. Before the list has
    // come there is no such row, and nothing happens.
    const std::string ownRow = "member" + itostr(GamePlayer::GetPlayer()->GetRole()->id());
    if (Node* own = root()->find(ownRow))
        engine::setText(own, "Label_Donation", itostr(membership().expolit()));
}

void NewGuildEntryInfoLayer::showWealth(int level, int wealth) {
    const auto& levels = CLoadXml::GetXml()->GetGuildConfig();
    // The table is searched by the level to be reached. At level 3 with 1200 in hand and 5000 in
    // the row of level 4, the labels read "1200/" and "5000"; at the last level the second reads
    // "--".
    const auto next = levels.find(level + 1);
    setText("Label_Wealth", itostr(wealth) + "/");
    setText("Label_NeededWealth", next == levels.end() ? "--" : itostr(next->second.data2));
    Widget *has = widget("Label_Wealth"), *needs = widget("Label_NeededWealth");
    // The width of the first label grows with its digits, so the second is moved up to its right
    // edge after both texts are set.
    if (has && needs) needs->setPosition(has->position() + Vec2{has->size().width, 0});
}

// ---- Members

void askForGuildMembers() {
    ReqGuildMemberShowListMsg request;
    request.set_start(GuildManager::getGuildManager()->getMemberPage());
    request.set_count(10000);
    GameApi::SendMsg(request);
}

void NewGuildEntryInfoLayer::showMembers(const google::protobuf::RepeatedPtrField<GuildMemberShow>& members) {
    // Copied, because the rows are filled by a lambda that reads members_ through this, while the
    // reply belongs to the handler. The copy must come before getMemberNum is asked for the count.
    members_.assign(members.begin(), members.end());
    list_.show(getMemberNum(), [this](Widget* row, int number) {
        addToMemberList(row, members_[static_cast<size_t>(number)]);
    });
}

void NewGuildEntryInfoLayer::addToMemberList(Widget* row, const GuildMemberShow& member) {
    constexpr int online = 666;
    const bool isOwn = member.roleid() == GamePlayer::GetPlayer()->GetRole()->id();
    // refresh looks the player's own row up by this name; the two spellings must stay the same.
    row->setName("member" + itostr(member.roleid()));
    row->setTag(member.roleid());
    setLine(row, "Label_RoleName", member.name());
    engine::setText(row, "LabelAtlas_VIPLevel", itostr(member.viplevel()));
    engine::setVisible(row, "ImageView_VIP", member.viplevel() != 0);
    engine::setText(row, "Label_Level", itostr(member.level()));
    // The own donation comes from the membership, as in refresh, else the number would jump at the
    // next tick.
    engine::setText(row, "Label_Donation", itostr(isOwn ? membership().expolit() : member.contribute()));
    const int rank = member.guildpermission();
    // The rank becomes part of a file name, so one outside the known range hides the picture
    // instead of asking for a file that may not exist.
    const bool hasRank = rank >= EGuildPermission_Chief && rank <= EGuildPermission_Member;
    engine::setVisible(row, "ImageView_Job", hasRank);
    if (hasRank) {
        engine::setPicture(row, "ImageView_Job", "ui/NewVersionUI/Common/guildJob" + itostr(rank) + ".png");
    }
    LOG_DEBUG("last time:%s", NewDateAndTimeUtil::formatDateTime(member.lasttime()).c_str());
    LOG_DEBUG("server time:%s", NewDateAndTimeUtil::formatDateTime(GamePlayer::GameTime()).c_str());
    engine::setText(row, "Label_Offtime",
                    member.lasttime() == 0 ? GameApi::GetString(online)
                                           : decideTimeInteval(GamePlayer::GameTime() - member.lasttime()));
    engine::setVisible(row, "ImageView_Own", isOwn);
    row->setTouchEnabled(!isOwn);
    // The id is captured by value, since the member is a reference into members_ and a new list
    // replaces what stands there.
    row->onClick(this, [this, id = member.roleid()](Widget*) { onMemberItem(id); });
}

std::string NewGuildEntryInfoLayer::decideTimeInteval(long seconds) {
    constexpr long hour = 3600, day = 24 * hour;
    // Ordered from long to short, as the first step that fits wins. 100000 seconds are more than a
    // day but less than three and give 662; eight days give 664. Turned round, any absence from an
    // hour up would end at 659. Below an hour, and for a negative span when the clocks disagree,
    // no step fits.
    constexpr struct {
        long from;
        int text;
    } steps[] = {{14 * day, 665}, {7 * day, 664},  {3 * day, 663}, {day, 662},
                 {8 * hour, 661}, {3 * hour, 660}, {hour, 659}};
    for (const auto& step : steps) {
        if (seconds >= step.from) return GameApi::GetString(step.text);
    }
    constexpr int lessThanAnHour = 658;
    return GameApi::GetString(lessThanAnHour);
}

void NewGuildEntryInfoLayer::onMemberItem(int roleId) {
    LOG_DEBUG("---guild click id : %d", roleId);
    ReqGuildMemberDetailMsg request;
    request.set_targetroleid(roleId);
    GameApi::SendMsg(request);
}

// The reply runs through RoleGuildShowDetailCmd, which renews the details and the member list, or
// closes this house if the membership is gone.
void NewGuildEntryInfoLayer::reconnected() { GameApi::SendMsg("ReqGuildDetailMsg"); }

void NewGuildEntryInfoLayer::closed() {
    // Whoever has left the guild sees nothing more of it.
    if (membership().guildid() == 0) {
        // Nothing in this class adds these screens as children, so they would stay open when the
        // house goes. They are found by their registered names, which must match.
        for (const char* name : {"NewViewMemberInfoLayer", "NewGuildDonateLayer", "NewGuildMysteryStoreLayer",
                                 "NewGuildSacrificeLayer"}) {
            if (auto screen = GamePlayer::GetPlayer()->GetRegisterLayer(name)) screen->removeFromParent();
        }
    }
    GuildPopup::closed();
}

// ---- Buttons

void NewGuildEntryInfoLayer::onBtnDonate() {
    LOG_DEBUG("--------Donate---------");
    GameApi::SendMsg("ReqGuildDonateInfoMsg");
}

void NewGuildEntryInfoLayer::onBtnLevelUp() {
    LOG_DEBUG("--------Level Up---------");
    ReqGuildLevelUpMsg request;
    request.set_type(ReqGuildLevelUpMsg::BUILD_TYPE_GUILD);
    GameApi::SendMsg(request);
}

void NewGuildEntryInfoLayer::onBtnSacrifice() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("--------Sacrifice---------");
    askForWorships();
}

void NewGuildEntryInfoLayer::onBtnMysteryStore() {
    constexpr int opensLater = 1338;
    GameApi::playEffect(Sound::click);
    // The level is read at the moment of the click, so a level reached while the house is open
    // counts without opening it again.
    if (guildLevel() < 2) return GameApi::SendError(opensLater);
    LOG_DEBUG("--------MysteryStore---------");
    GameApi::SendMsg("ReqGuildShopInfoMsg");
}

void NewGuildEntryInfoLayer::onBtnGuildOperate() {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("--------Operate---------");
    addChild(NewGuildOperateLayer::create(), 1);
}

void NewGuildEntryInfoLayer::onSvNotice() { addChild(NewModifyGuildNoticeLayer::create(), 1); }

void NewGuildEntryInfoLayer::onBtnGuildBattle() {
    constexpr int opensLater = 1339;
    GameApi::playEffect(Sound::opening);
    // Below level 3 the player gets only a message. The entry is a child of the house and goes
    // with it.
    if (guildLevel() < 3) return GameApi::SendError(opensLater);
    addChild(NewGuildBattleEntryLayer::create(), 1);
}

void NewGuildEntryInfoLayer::onBtnExit() { askToLeaveGuild(); }
