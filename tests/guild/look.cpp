/*
 * Takes pictures of the guild screens with long names and large numbers in them. The constructor
 * gives the player a guild and answers the requests for its detail and its members. A test then
 * tells a made-up reply or creates a popup, and see() lets it run for a moment and shoots it under
 * a name. The battle test also moves the player's clock. Each test ends by expecting an empty log.
 */
#include "town/look_stage.h"

#include "guild/battle/NewGuildBattleLevelInfoLayer.h"
#include "guild/battle/NewGuildRegulationLayer.h"
#include "guild/GuildInvitation.h"
#include "guild/GuildManager.h"
#include "guild/members/NewGuildAppointLayer.h"
#include "guild/members/NewGuildKickOutConfirmLayer.h"
#include "guild/members/NewGuildNoticeLayer.h"
#include "guild/members/NewGuildOperateLayer.h"
#include "guild/members/NewModifyGuildNoticeLayer.h"
#include "guild/members/NewSetGuildLayer.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/kqMGuildDonate.pb.h"
#include "msg/KqMGuildFight.pb.h"
#include "msg/kqMGuildMemberDetail.pb.h"
#include "msg/kqMGuildMemberShowList.pb.h"
#include "msg/KqMGuildShop.pb.h"
#include "msg/kqMGuildShowList.pb.h"
#include "msg/kqMGuildWorship.pb.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

// Loops below index this with 0 to 7, so it must keep at least eight entries. The first is the
// longest and is used alone where a screen shows a single name.
constexpr const char* longNames[] = {"臥龍崗上人與清風明月為伴不問世事只愛讀書飲酒彈琴觀星者",
                                     "虎牢關前一聲吼",
                                     "臥龍崗上人",
                                     "酒館老掌櫃",
                                     "赤壁借東風",
                                     "白帝城守夜人",
                                     "江東小周郎",
                                     "貂蟬"};

// With the longest names and the largest numbers.
class GuildLook : public HubLook {
  protected:
    GuildLook() {
        // The guild is changed in place through the pointer, and the house takes its name from it
        // below, so the two can't differ.
        VGuild* guild = player->GetGuild();
        guild->set_guildid(7);
        guild->set_guildname("虎賁羽林義勇軍團");
        guild->set_permission(EGuildPermission_Chief);
        guild->set_contribute(1234567);
        RespGuildDetailMsg detail;
        GuildDetail& house = *detail.mutable_guilddetail();
        house.set_name(guild->guildname());
        house.set_chairmanname(longNames[0]);
        house.set_guildlevel(3);
        house.set_num(35);
        house.set_wealth(1234567);
        house.set_notice(
            "今夜八時齊聚虎牢關，先破糧倉，再取武庫，未到者罰酒三杯；新入團者先捐獻，再祭拜，切記切記！");
        // Both dots are on before the replies are told, so whatever these open finds them set.
        GuildManager::getGuildManager()->m_bGuildFightRewardDot = true;
        GuildManager::getGuildManager()->m_bGuildWorshipDot = true;
        tell("ReqGuildDetailMsg", detail);
        RespGuildMemberShowListMsg members;
        for (int i = 0; i < 8; ++i) {
            GuildMemberShow& member = *members.add_guildmembershowlist();
            member.set_roleid(i == 1 ? player->GetRole()->id() : 200 + i);
            member.set_name(longNames[i]);
            member.set_level(100 - i);
            // The shift gives numbers of different widths: 1234567 in row 0, down to 1234567 / 128
            // = 9645 in row 7.
            member.set_contribute(1234567 >> i);
            // The cap at 3 gives the rows the values 1, 2 and then 3 for the six that are left, so
            // three permissions are seen in one list.
            member.set_guildpermission(static_cast<EGuildPermission>(std::min(i + 1, 3)));
            // Rows 0, 3 and 6 get 12, 9 and 6; the others get 0, so the list shows both kinds of
            // row.
            member.set_viplevel(i % 3 == 0 ? 12 - i : 0);
            // Rows 0 to 2 have a time of 0. The others lie further back the lower they stand:
            // 120000 before the game's time in row 3, 280000 in row 7.
            member.set_lasttime(i < 3 ? 0 : GamePlayer::GameTime() - 40000 * i);
        }
        tell("ReqGuildMemberShowListMsg", members);
        ComLoadingLayer::RespNetworking(0);
        run(0.5);
    }
    // The manager isn't owned by the fixture, so the dots set above would still be on in the next
    // test.
    ~GuildLook() override {
        player->SetGuild({});
        GuildManager::getGuildManager()->m_bGuildFightRewardDot = false;
        GuildManager::getGuildManager()->m_bGuildWorshipDot = false;
    }
    // What a reply has opened, or what is given.
    void see(const char* name, const Ref<Node>& popup = {}) {
        // A popup is hung on the layer of the house, so the house must be open when one is given.
        // Without a popup the picture shows what is open already.
        ComLoadingLayer::RespNetworking(0);
        if (popup) player->GetRegisterLayer("NewGuildEntryInfoLayer")->addChild(popup, 2);
        run(0.5);
        shoot(name);
        // Taken away after the shot, or it would still cover the house in the next picture.
        if (popup) popup->removeFromParent();
    }
};

}  // namespace

TEST_F(GuildLook, OfTheHouseAndItsOffers) {
    see("guild-house");
    see("guild-appoint", NewGuildAppointLayer::create(201, longNames[0]));
    see("guild-kickout", NewGuildKickOutConfirmLayer::create(201, longNames[0]));
    see("guild-conditions", NewSetGuildLayer::create());

    RespGuildDonateInfoMsg donations;
    donations.set_mycontribute(1234567);
    donations.set_guildwealth(12345678);
    donations.set_currentgold(1234567);
    for (const char* name : longNames) {
        VDonate& donation = *donations.add_donatelist();
        donation.set_rolename(name);
        donation.set_donatevalue(10000);
    }
    tell("ReqGuildDonateInfoMsg", donations);
    see("guild-donate");
    close("NewGuildDonateLayer");

    RespGuildWorshipListRecentMsg worships;
    for (int i = 0; i < 8; ++i) {
        worships.add_roleguildworship()->set_name(longNames[i]);
        // The level goes round through 1, 2 and 3, so each of them is in the list.
        worships.mutable_roleguildworship(i)->set_recentlv(i % 3 + 1);
    }
    tell("ReqGuildWorshipListRecentMsg", worships);
    see("guild-worship");
    close("NewGuildSacrificeLayer");

    RespGuildShopInfoMsg store;
    // Six items, with the ids 7 to 12.
    for (int id = 1; id <= 6; ++id) store.add_vguildshopitemlist()->set_itemid(id + 6);
    tell("ReqGuildShopInfoMsg", store);
    see("guild-store");
    close("NewGuildMysteryStoreLayer");

    RespGuildShowListMsg guilds;
    for (int i = 0; i < 8; ++i) {
        // The first two guilds go to the list of invitations and the other six to the common list.
        GuildShow& guild = *(i < 2 ? guilds.add_inviteguildlist() : guilds.add_guildshowlist());
        guild.set_guildid(i + 1);
        guild.set_guildname("虎賁羽林義勇軍團");
        guild.set_chairmanname(longNames[i]);
        guild.set_charimanviplevel(i);
        guild.set_guildlevel(10 - i);
        // The counts run from 60 to 67, so no guild reaches its maximum of 70.
        guild.set_curmembercount(60 + i);
        guild.set_membercountmax(70);
        // Rows 0, 3 and 6 can't be applied to. Row 0 is an invitation and the other two are in the
        // common list, so both lists show both states.
        guild.set_status(i % 3 == 0 ? GuildShow::CANNOT_APPLY : GuildShow::CAN_APPLY);
    }
    tell("ReqGuildShowListMsg", guilds);
    see("guild-list");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(GuildLook, OfOfficersAndGuests) {
    RespGuildMemberDetailMsg card;
    card.mutable_guildmemberdetail()->set_roleid(201);
    card.mutable_guildmemberdetail()->set_name(longNames[0]);
    card.mutable_guildmemberdetail()->set_level(100);
    tell("ReqGuildMemberDetailMsg", card);
    see("guild-member");
    close("NewViewMemberInfoLayer");
    see("guild-operations", NewGuildOperateLayer::create());
    see("guild-notice", NewModifyGuildNoticeLayer::create());
    see("guild-transfer",
        NewGuildNoticeLayer::create(201, GameApi::GetString(674, longNames[0]), GUILD_TRANSFER));
    see("guild-exit", NewGuildNoticeLayer::create("ui/NewVersionUI/Common/exitNotice.png", GUILD_EXIT));
    see("guild-rules", NewGuildRegulationLayer::create());

    // This reply replaces the eight members with the player alone, as chief, so nobody else is in
    // the list when the button for dismissing is tapped.
    RespGuildMemberShowListMsg alone;
    alone.add_guildmembershowlist()->set_roleid(player->GetRole()->id());
    alone.mutable_guildmembershowlist(0)->set_guildpermission(EGuildPermission_Chief);
    tell("ReqGuildMemberShowListMsg", alone);
    tap("Button_GuildOperate");
    run(0.5);
    tap("Button_GuildDismiss");
    see("guild-dismiss");
    close("NewGuildEntryInfoLayer");

    // The house is closed and the membership is taken away first, so that OnGuild leads to the
    // screen for players without a guild.
    player->SetGuild({});
    player->GetRole()->set_gold(5000);
    FinalMainLayer::getInstance()->OnGuild();
    see("guild-entry");
    tap("Button_CreateGuild");
    see("guild-creation");
    close("NewGuildEntryNoGuildLayer");
    // With the house closed, see() has nothing to hang a popup on. The invitation is added to the
    // main layer instead, and see() only takes the picture.
    FinalMainLayer::getInstance()->addChild(NewInviteMsg::create(longNames[0], "虎賁羽林義勇軍團", 7),
                                            Town::featureZ);
    see("guild-invitation");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(GuildLook, OfTheBattle) {
    tap("Button_GuildBattle");
    see("guild-battle");
    RespBattleGuildRewardInfoMsg rewards;
    for (int stage = 1; stage <= 9; ++stage) {
        VGuildReward& reward = *rewards.add_rewardlist();
        reward.set_hurdleid(stage);
        reward.set_date("2015-03-08 20:30:00");
        // Stages 4 and 8 are not passed and the other seven are, so the list shows both.
        reward.set_ispass(stage % 4 != 0);
    }
    tell("ReqBattleGuildRewardInfoMsg", rewards);
    see("guild-rewards");
    close("NewGuildGetAwardLayer");

    RespBattleGuildShowMsg battle;
    battle.mutable_vguildfight()->set_stageid(5);
    battle.mutable_vguildfight()->set_cursoldiernum(45);
    battle.mutable_vguildfight()->set_totalsoldiernum(100);
    for (int place = 0; place < 5; ++place) {
        VArmy& army = *battle.add_varmylist();
        army.set_monsterid(41030 + 1000 * place);
        // The armies have 0, 25, 50, 75 and 100 soldiers of 100, from beaten to untouched.
        army.set_cursoldiernum(25 * place);
        army.set_totalsoldiernum(100);
    }
    tell("ReqBattleGuildShowMsg", battle);
    see("guild-map");
    tap("Button_Level5");
    see("guild-stage");
    close("NewGuildLevelInfoLayer");
    see("guild-stage-board", make<NewGuildBattleLevelInfoLayer>());
    RespBattleGuildRankShowMsg ranks;
    for (int i = 0; i < 8; ++i) {
        BattleGuildRank& rank = *ranks.add_ranklist();
        rank.set_roleid(i == 0 ? player->GetRole()->id() : 200 + i);
        rank.set_rank(i + 1);
        rank.set_rolename(longNames[i]);
        // Halved from row to row: nine digits in row 0, and 123456789 / 128 = 964506 in row 7.
        rank.set_killsoldiernum(123456789 >> i);
        rank.set_viplevel(i);
    }
    tell("ReqBattleGuildRankShowMsg", ranks);
    see("guild-ranking");
    close("NewGuildHurtRankLayer");
    // Kept before the clock is moved, because the last step sets the clock back to it.
    const int now = GamePlayer::GameTime();
    player->synchronizeClock(GuildManager::getGuildManager()->getBattleStartTime() - 309);
    // The same battle is told again after each move of the clock, so the pictures of the map
    // differ by the time and not by the data.
    tell("ReqBattleGuildShowMsg", battle);
    see("guild-map-before");
    // The clock starts one short of the end and run(2) goes on from there, so the battle ends
    // while the map is open.
    player->synchronizeClock(GuildManager::getGuildManager()->getBattleEndTime() - 1);
    tell("ReqBattleGuildShowMsg", battle);
    run(2);
    see("guild-map-over");
    player->synchronizeClock(now);
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
