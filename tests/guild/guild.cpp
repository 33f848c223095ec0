/*
 * Tests the guild from founding and joining through the house to the battle, mostly by telling
 * made-up answers and then looking at the open screens, the requests sent and what the role and
 * the guild own. Tests start in town without a guild or in the house with a given rank. An answer
 * may come after its screen has closed: what it books still counts, but it must not bring a screen
 * back. Figures in an answer replace the old ones, and those left out change nothing.
 */
#include "arena/NewBillBoardLayer.h"
#include "arena/NewCommonBillBoardTipLayer.h"
#include "core/text/ColorLable.h"
#include "engine/ui/ScrollView.h"
#include "guild/home/NewGuildEntryInfoLayer.h"
#include "guild/members/NewGuildNoticeLayer.h"
#include "guild_stage.h"
#include "items/GameBagManager.h"
#include "msg/KqMGuildAlertLevel.pb.h"
#include "msg/kqMGuildApply.pb.h"
#include "msg/kqMGuildChangeNotice.pb.h"
#include "msg/kqMGuildCreate.pb.h"
#include "msg/KqMGuildDissolution.pb.h"
#include "msg/kqMGuildDonate.pb.h"
#include "msg/kqMGuildExit.pb.h"
#include "msg/KqMGuildFight.pb.h"
#include "msg/KqMGuildInvit.pb.h"
#include "msg/kqMGuildLevelUp.pb.h"
#include "msg/kqMGuildMemberAppoint.pb.h"
#include "msg/kqMGuildMemberDetail.pb.h"
#include "msg/kqMGuildMemberKickOut.pb.h"
#include "msg/KqMGuildRefuse.pb.h"
#include "msg/KqMGuildShop.pb.h"
#include "msg/kqMGuildShowList.pb.h"
#include "msg/kqMGuildWorship.pb.h"
#include "msg/KqMPushVGuild.pb.h"

using namespace engine;

namespace {

class Guild : public GuildStage {
  protected:
    // Goes on after a mismatch, and the message tells which screen it was.
    void expectOpen(std::initializer_list<const char*> screens, bool open) {
        for (const char* name : screens) EXPECT_EQ(isOpen(name), open) << name;
    }
    // False for a screen that isn't registered, and also for one that is still there but hidden
    // behind a later step.
    bool isShown(const char* screen) {
        Node* node = player->GetRegisterLayer(screen);
        return node && node->isVisible();
    }
    // Every status from 2 on.
    template <class Reply>
    void refuse(const char* request, int last) {
        // A refusal carries its status and nothing else. The caller fills before first and gives
        // the highest status to try as last.
        for (int status = 2; status <= last; ++status) {
            Reply refusal;
            refusal.set_status(static_cast<typename Reply::Status>(status));
            answer(request, refusal);
            EXPECT_EQ(everythingOwned(), before) << request << " " << status;
        }
    }
    std::string before;
    // Both records in encoded form, so a change to any field that is set shows up without naming
    // the fields one by one.
    std::string everythingOwned() { return encode(*player->GetRole()) + encode(*player->GetGuild()); }
};

}  // namespace

// ---- Founding and joining

TEST_F(Guild, IsFoundedByWhoIsHighAndRichEnough) {
    enterTown();
    // Begins anew each time: the old entry is removed first, so that the button found at the end
    // belongs to the screen opened for this level and this gold. Returns whether a guild can be
    // founded there.
    const auto openEntry = [&](int level, int gold) {
        if (Node* entry = player->GetRegisterLayer("NewGuildEntryNoGuildLayer")) entry->removeFromParent();
        player->SetGuild({});
        player->GetRole()->set_level(level);
        player->GetRole()->set_gold(gold);
        FinalMainLayer::getInstance()->OnGuild();
        run(0.3);
        return find("Button_CreateGuild")->isTouchEnabled();
    };
    // One piece of gold is missing here, and only the first mark shows it. The same level with
    // 1000 is enough.
    EXPECT_FALSE(openEntry(25, 999));
    EXPECT_TRUE(find("ImageView_MeetCon1")->isVisible());
    EXPECT_FALSE(find("ImageView_MeetCon2")->isVisible());
    EXPECT_TRUE(openEntry(25, 1000));

    tap("Button_CreateGuild");
    run(0.3);
    setText(director::runningScene(), "EditBox_Name", "義師");
    tap("Button_Confirm");
    EXPECT_EQ(sent<ReqCreateGuildMsg>().name(), "義師");
    // The form closes when the request goes out and doesn't wait for the answer.
    EXPECT_FALSE(isOpen("NewCreateGuildLayer"));

    RespCreateGuildMsg founded;
    *founded.mutable_vguild() = membership(EGuildPermission_Chief);
    // The zero is set and therefore counts: the purse goes from 1000 to 0. Left out, it would
    // leave the gold as it was.
    founded.set_surplusgold(0);
    answer("ReqCreateGuildMsg", founded);
    EXPECT_EQ(player->GetRole()->gold(), 0);
    EXPECT_FALSE(isOpen("NewGuildEntryNoGuildLayer"));
    EXPECT_TRUE(isAsked("ReqGuildDetailMsg"));
    noMoreAnswers();
    // Now the gold is plenty and level 24 is one too low, which the second mark shows.
    EXPECT_FALSE(openEntry(24, 5000));
    EXPECT_TRUE(find("ImageView_MeetCon2")->isVisible());
}

TEST_F(Guild, ListShowsInvitationsFirstAndTheStrongestOnTop) {
    enterTown();
    // Takes a row of either list, since invitations and other guilds are of the same type.
    const auto add = [](GuildShow* row, int id, int level, int wealth, GuildShow::Status status) {
        row->set_guildid(id);
        row->set_guildlevel(level);
        row->set_wealth(wealth);
        row->set_status(status);
    };
    RespGuildShowListMsg list;
    add(list.add_guildshowlist(), 1, 2, 50, GuildShow::CAN_APPLY);
    add(list.add_guildshowlist(), 2, 2, 90, GuildShow::CANNOT_APPLY);
    add(list.add_inviteguildlist(), 3, 1, 0, GuildShow::CANNOT_APPLY);
    answer("ReqGuildShowListMsg", list);
    run(0.3);
    const Names all = rows("ScrollView_GuildList");
    // Three guilds and two titles, which stand at 0 and 2. The invitation comes first although its
    // guild has the lowest level; guild 2 goes before guild 1 because both have level 2 and 90 is
    // more wealth than 50.
    ASSERT_EQ(all.size(), 5u);
    EXPECT_EQ((Names{all[1], all[3], all[4]}), (Names{"invitation3", "guild2", "guild1"}));
    EXPECT_FALSE(find("guild2")->find("Button_Apply")->isEnabled());
    // An invited player can join even though the row's status says that he can't apply.
    EXPECT_TRUE(find("invitation3")->find("Button_Join")->isEnabled());

    // Turned down: it goes at once, and with it the titles.
    GuildManager::getGuildManager()->m_bGuildInviteDot = true;
    tap("Button_Join");
    run(0.3);
    tap("Button_Refuse");
    EXPECT_EQ(sent<ReqProcessGuildInviteMsg>().isagree(), ReqProcessGuildInviteMsg::REFUSE);
    EXPECT_EQ(rows("ScrollView_GuildList"), (Names{"guild2", "guild1"}));
    // That was the only invitation, so the dot has nothing left to point to.
    EXPECT_FALSE(GuildManager::getGuildManager()->m_bGuildInviteDot);
}

// Whoever was invited is asked once more; the others apply.
TEST_F(Guild, IsJoinedFromTheRankings) {
    using Card = NewCommonBillBoardTipLayer;
    enterTown();
    auto rankings = NewBillBoardLayer::create();
    FinalMainLayer::getInstance()->addChild(rankings, 1);
    noMoreAnswers();
    asked();
    // SUCC means that the player was invited. There is no card yet, so this verdict has nothing to
    // act on.
    RespGuildInvitedOrNotMsg verdict;
    verdict.set_status(RespGuildInvitedOrNotMsg::SUCC);
    answer("ReqGuildInvitedOrNotMsg", verdict);
    EXPECT_FALSE(isOpen("NewBillBoardInviteInfoLayer")) << "the card has closed meanwhile";

    auto card = Card::create(Card::GUILD);
    rankings->addChild(card, 2);
    // The verdict names no guild; the 5 given to the card is what both requests below have to
    // carry.
    card->changeGuildInfo({}, 5);
    // Not invited: the application goes out at once, without another question.
    verdict.set_status(RespGuildInvitedOrNotMsg::FAILED);
    answer("ReqGuildInvitedOrNotMsg", verdict);
    EXPECT_EQ(sent<ReqGuildApplyMsg>().guildid(), 5);
    noMoreAnswers();
    verdict.set_status(RespGuildInvitedOrNotMsg::SUCC);
    answer("ReqGuildInvitedOrNotMsg", verdict);
    run(0.3);
    // The card makes way for the question, and its Join button then accepts the invitation.
    expectOpen({"NewCommonBillBoardTipLayer"}, false);
    tap("Button_Join");
    EXPECT_EQ(sent<ReqProcessGuildInviteMsg>().guildid(), 5);
}

// ---- The house

TEST_F(Guild, RanksDecideWhatTheHouseOffers) {
    // Chief and warlord differ only in the notice, and leaving is open to the plain member alone.
    const struct {
        EGuildPermission rank;
        bool levelUp, operate, leave, notice;
    } ranks[] = {{EGuildPermission_Chief, true, true, false, true},
                 {EGuildPermission_Warlord, true, true, false, false},
                 {EGuildPermission_Member, false, false, true, false}};
    for (const auto& each : ranks) {
        openHouse(each.rank);
        EXPECT_EQ(find("Button_LevelUp")->isEnabled(), each.levelUp);
        EXPECT_EQ(find("Button_GuildOperate")->isEnabled(), each.operate);
        EXPECT_EQ(find("Button_GuildExit")->isEnabled(), each.leave);
        EXPECT_EQ(find("Button_Notice")->isEnabled(), each.notice);
    }
    // The times lie on both sides of a border where they can: 86399 s is still under a day and
    // 86400 s is a full one, and 13 and 14 days have different lines. A time below zero, as from
    // clocks that disagree, gets a line of its own.
    const struct {
        long seconds;
        int text;
    } absences[] = {{-5, 658},    {5400, 659},      {5 * 3600, 660},   {86399, 661},
                    {86400, 662}, {6 * 86400, 663}, {13 * 86400, 664}, {14 * 86400, 665}};
    for (const auto& [seconds, text] : absences) {
        EXPECT_EQ(NewGuildEntryInfoLayer::decideTimeInteval(seconds), GameApi::GetString(text)) << seconds;
    }
}

TEST_F(Guild, ThousandsOfMembersCostNoMoreThanAScreenful) {
    openHouse(EGuildPermission_Member);
    RespGuildMemberShowListMsg members;
    // Ten thousand members with the ids 1000 to 10999. The chief is put at index 5000, far from
    // both ends of the list.
    for (int id = 1000; id < 11000; ++id) *members.add_guildmembershowlist() = member(id, "兵");
    members.mutable_guildmembershowlist(5000)->set_guildpermission(EGuildPermission_Chief);
    members.mutable_guildmembershowlist(5000)->set_name("將");
    answer("ReqGuildMemberShowListMsg", members);
    auto list = dynamic_cast<ScrollView*>(find("ScrollView_MemberList"));
    EXPECT_EQ(rows("ScrollView_MemberList").front(), "member1000");
    // The list may hold widgets only for about what is in view, not one for each member.
    EXPECT_LT(list->children().size(), 20u);
    run(0.1);
    // The chief's row is out of sight, so his name has to come from the data and not from a row.
    // The two labels are joined to check both at once.
    EXPECT_EQ(textOf("Label_MemberNum") + textOf("Label_ChiefName"), "10000將");
    list->scrollToBottom();
    run(0.1);
    // After the jump the last member has his row, and the number of widgets must not have grown
    // with the way there.
    EXPECT_EQ(rows("ScrollView_MemberList").back(), "member10999");
    EXPECT_LT(list->children().size(), 20u);
}

TEST_F(Guild, OfficersAppointHandOverAndKickOut) {
    openHouse(EGuildPermission_Chief);
    RespGuildMemberDetailMsg card;
    card.mutable_guildmemberdetail()->set_roleid(101);
    // The member is called like a button, so the steps below also have to work with a player's
    // name that equals a widget's.
    card.mutable_guildmemberdetail()->set_name("Button_Close");
    answer("ReqGuildMemberDetailMsg", card);
    run(0.3);
    tap("Button_Appoint");
    run(0.3);
    EXPECT_FALSE(isShown("NewViewMemberInfoLayer"));

    // Only the question about the guild's new chief sends anything.
    tap("Button_Chief");
    // Confirming the choice only hides the list of ranks and puts the question up; nothing is sent
    // yet.
    tap("Button_Confirm");
    run(0.3);
    EXPECT_FALSE(isShown("NewGuildAppointLayer"));
    EXPECT_EQ(asked(), Names{});
    // Cancelling leads back to the ranks, where the choice can be confirmed again.
    tap("Button_Cancel");
    run(0.3);
    EXPECT_TRUE(isShown("NewGuildAppointLayer"));
    tap("Button_Confirm");
    run(0.3);
    // The hidden screen of ranks has a Button_Confirm too, so this one is looked up inside the
    // question and released directly.
    findScreen<Screen>("NewGuildNoticeLayer")
        ->find<Widget>("Button_Confirm")
        ->touchChanged(TouchEvent::released, {});
    const auto request = sent<ReqGuildMemberAppointMsg>();
    EXPECT_EQ(request.targetroleid(), 101);
    EXPECT_EQ(request.guildpermission(), EGuildPermission_Chief);
    noMoreAnswers();
    // With the request out, the member's card is visible again, and the next step starts from it.
    EXPECT_TRUE(isShown("NewViewMemberInfoLayer"));

    // The first button only asks; the one in the question sends the request, and then both screens
    // close.
    tap("Button_KickOff");
    run(0.3);
    tap("Button_KickOut");
    EXPECT_EQ(sent<ReqGuildMemberKickOutMsg>().targetroleid(), 101);
    run(0.3);
    expectOpen({"NewViewMemberInfoLayer", "NewGuildKickOutConfirmLayer"}, false);
}

// A limit has two figures: what stood there would take their place.
TEST_F(Guild, LevelLimitIsTypedAnew) {
    openHouse(EGuildPermission_Chief);
    // The limit is set before the screen opens, so the field has an earlier figure that typing
    // must replace.
    player->GetGuild()->set_limitlv(25);
    tap("Button_GuildOperate");
    run(0.3);
    tap("Button_GuildJoinSet");
    run(0.3);
    tap("EditBox_Level");
    keyboard::insert("30");
    keyboard::close();
    EXPECT_EQ(textOf("EditBox_Level"), "30");
    // Opening and closing the field without typing has to bring back the figure it had.
    tap("EditBox_Level");
    keyboard::close();
    EXPECT_EQ(textOf("EditBox_Level"), "30") << "nothing was typed";
}

TEST_F(Guild, AsksBeforeSomethingIsBought) {
    openHouse(EGuildPermission_Member);
    // The question is the same for both kinds of purchase; the type decides which request a
    // confirmation sends.
    for (auto [type, request] :
         {std::pair(DONATE_BUY, "ReqBuyItemMsg"), {Market_Buy, "ReqBuyMarketItemMsg"}}) {
        FinalMainLayer::getInstance()->addChild(NewGuildNoticeLayer::create(12, "要買下嗎？", type), 2);
        run(0.3);
        EXPECT_EQ(director::runningScene()->find<ColorLable>("ColorLable")->getStringValue(), "要買下嗎？");
        tap("Button_Confirm");
        EXPECT_TRUE(isAsked(request));
        // Both requests have the same body, made from the 12 that was handed to create.
        EXPECT_EQ(lastBody, "\x08\x0c") << "the offer";
        noMoreAnswers();
        run(0.3);
        EXPECT_FALSE(isOpen("NewGuildNoticeLayer"));
    }
}

TEST_F(Guild, WhoIsKickedOutSeesNoneOfIt) {
    openHouse(EGuildPermission_Chief);
    // Opens two more screens over the house, so that there is something to close later.
    answer("ReqGuildDonateInfoMsg", RespGuildDonateInfoMsg());
    answer("ReqGuildShopInfoMsg", RespGuildShopInfoMsg());
    RespPushVGuildMsg news;
    news.set_event(RespPushVGuildMsg::KICKOUT);
    // Someone else is kicked out: the members are asked for again, and the player's own guild
    // stays.
    news.set_targetroleid(101);
    push(229, news);
    EXPECT_TRUE(isAsked("ReqGuildMemberShowListMsg"));
    EXPECT_EQ(player->GetGuild()->guildid(), 7);

    // The same news about the player himself takes his guild away and closes its screens.
    news.set_targetroleid(player->GetRole()->id());
    push(229, news);
    EXPECT_EQ(player->GetGuild()->guildid(), 0);
    expectOpen({"NewGuildEntryInfoLayer", "NewGuildDonateLayer", "NewGuildMysteryStoreLayer"}, false);

    // What was still under way opens nothing again.
    answer("ReqGuildDetailMsg", detail(3));
    answer("ReqGuildDonateInfoMsg", RespGuildDonateInfoMsg());
    answer("ReqGuildWorshipListRecentMsg", RespGuildWorshipListRecentMsg());
    answer("ReqGuildShopInfoMsg", RespGuildShopInfoMsg());
    expectOpen({"NewGuildEntryInfoLayer", "NewGuildDonateLayer", "NewGuildSacrificeLayer",
                "NewGuildMysteryStoreLayer"},
               false);
}

// ---- Replies

TEST_F(Guild, RefusalsChangeNothing) {
    openHouse(EGuildPermission_Warlord);
    // Taken after the house is open and before the first refusal, since every one of them is
    // compared with it.
    before = everythingOwned();
    refuse<RespCreateGuildMsg>("ReqCreateGuildMsg", 7);
    refuse<RespGuildApplyMsg>("ReqGuildApplyMsg", 8);
    refuse<RespProcessGuildInviteMsg>("ReqProcessGuildInviteMsg", 6);
    refuse<respAlertLevelMsg>("reqAlertLevelMsg", 5);
    refuse<RespRefuseApplyGuildMsg>("ReqRefuseApplyGuildMsg", 2);
    refuse<RespGuildExitMsg>("ReqGuildExitMsg", 4);
    refuse<RespDissolutionGuild>("ReqDissolutionGuild", 3);
    refuse<RespGuildDonateInfoMsg>("ReqGuildDonateInfoMsg", 4);
    refuse<RespGuildDonateMsg>("ReqGuildDonateMsg", 4);
    refuse<RespRoleGuildWorshipMsg>("ReqRoleGuildWorshipMsg", 8);
    refuse<RespRefreshGuildShopMsg>("ReqRefreshGuildShopMsg", 5);
    refuse<RespBuyItemMsg>("ReqBuyItemMsg", 9);
    refuse<RespBattleGuildShowMsg>("ReqBattleGuildShowMsg", 5);
    refuse<RespBattleGuildCheckMsg>("ReqBattleGuildCheckMsg", 8);
    refuse<RespBattleGuildRewardMsg>("ReqBattleGuildRewardMsg", 4);
    refuse<RespGuildLevelUpMsg>("ReqGuildLevelUpMsg", 6);
    // The guild's details lie in GuildManager, outside what everythingOwned() compares, so the
    // wealth is checked here.
    EXPECT_EQ(GuildManager::getGuildManager()->getGuildDetail().wealth(), 900);
    EXPECT_TRUE(isOpen("NewGuildEntryInfoLayer"));
}

// The server has booked it, wherever the player is by then.
TEST_F(Guild, AnswersCountOnceWhenTheirScreenHasClosed) {
    openHouse(EGuildPermission_Member);
    // The house is closed first, so no guild screen is there to take the answers that follow.
    player->GetRegisterLayer("NewGuildEntryInfoLayer")->removeFromParent();
    run(0.1);

    RespGuildDonateMsg donated;
    // These are the amounts after the donation, so they are stored as they are and nothing is
    // subtracted.
    donated.set_surplusgold(4900);
    donated.set_mycontribute(600);
    donated.set_wealth(1900);
    answer("ReqGuildDonateMsg", donated);
    EXPECT_EQ(player->GetRole()->gold(), 4900);
    EXPECT_EQ(player->GetGuild()->contribute(), 600);

    // Set by hand, so that the worship below has a dot to clear.
    GuildManager::getGuildManager()->m_bGuildWorshipDot = true;
    RespRoleGuildWorshipMsg worshipped;
    // This too is the energy reached and not the energy gained.
    worshipped.set_afteraddingenergy(77);
    worshipped.set_level(30);
    worshipped.set_surplusgold(4880);
    worshipped.set_surpluscontribute(590);
    answer("ReqRoleGuildWorshipMsg", worshipped);
    EXPECT_EQ(player->GetRole()->energy(), 77);
    EXPECT_FALSE(GuildManager::getGuildManager()->m_bGuildWorshipDot);

    RespBuyItemMsg bought;
    bought.set_surplusgold(4800);
    bought.set_surpluscoin(12);
    bought.set_surpluscontribute(90);
    VItem& goods = *bought.add_vitem();
    goods.set_itemid(30003);
    // The bag is searched by this place further down, so goods must be stored under the place that
    // the server gave them.
    goods.set_pos(901);
    goods.set_num(4);
    answer("ReqBuyItemMsg", bought);
    const VItem* stack = GameBagManager::getIndance()->getOneItemToBag(901, false);
    // A stack that isn't there counts as 0, so the check fails without touching a null pointer.
    EXPECT_EQ(stack ? stack->num() : 0, 4);
    EXPECT_EQ(player->GetRole()->gold(), 4800);
    EXPECT_EQ(player->GetGuild()->contribute(), 90);

    // Nobody waits for these three any more: they may neither open a screen nor lead to another
    // request.
    answer("ReqBattleGuildShowMsg", RespBattleGuildShowMsg());
    answer("ReqBattleGuildRewardInfoMsg", RespBattleGuildRewardInfoMsg());
    answer("ReqBattleGuildRankShowMsg", RespBattleGuildRankShowMsg());
    EXPECT_EQ(asked(), Names{});
    expectOpen({"NewGuildDonateLayer", "NewGuildSacrificeLayer", "NewGuildMysteryStoreLayer",
                "NewGuildBattleMapLayer", "NewGuildGetAwardLayer", "NewGuildHurtRankLayer"},
               false);
}

TEST_F(Guild, DonorsReadWhatTheyHave) {
    openHouse(EGuildPermission_Member);
    answer("ReqGuildDonateInfoMsg", RespGuildDonateInfoMsg());
    // The gold changes behind the open screen, without an answer to it, and the label has to
    // follow by itself.
    player->GetRole()->set_gold(7785);  // recharged meanwhile
    run(0.2);
    EXPECT_EQ(textOf("Label_MyCurGold"), "7785");
}

// Also when it was another screen than the house that asked.
TEST_F(Guild, PromptsLieOverTheScreenThatAsked) {
    openHouse(EGuildPermission_Chief);
    RespGuildMemberDetailMsg card;
    card.mutable_guildmemberdetail()->set_roleid(101);
    RespRoleGuildWorshipMsg poor;
    poor.set_status(RespRoleGuildWorshipMsg::FAILED_GOLD_NOTENOUGH);
    // The prompt is drawn after the screen.
    const auto isCoveredByPrompt = [&](const char* screen) {
        // Being short of gold brings up the prompt. The search for it starts at the screen, so a
        // prompt drawn earlier isn't found, and neither is one when the screen itself is missing.
        // A prompt that was found is removed, so the next round can't count it again.
        answer("ReqRoleGuildWorshipMsg", poor);
        const auto& order = FinalMainLayer::getInstance()->childrenInDrawingOrder();
        const auto asks = std::ranges::find(order, player->GetRegisterLayer(screen));
        const auto prompt = std::find(asks, order.end(), player->GetRegisterLayer("NewPrivilegeTipLayer"));
        if (prompt == order.end()) return false;
        (*prompt)->removeFromParent();
        return true;
    };
    answer("ReqGuildMemberDetailMsg", card);
    EXPECT_TRUE(isCoveredByPrompt("NewViewMemberInfoLayer"));
    // The screens before it stay open, so each new prompt has to lie over the latest one.
    answer("ReqGuildDonateInfoMsg", RespGuildDonateInfoMsg());
    EXPECT_TRUE(isCoveredByPrompt("NewGuildDonateLayer"));
    answer("ReqGuildShopInfoMsg", RespGuildShopInfoMsg());
    EXPECT_TRUE(isCoveredByPrompt("NewGuildMysteryStoreLayer"));
}

// Its answer went with the line; the state that is asked for again tells of it.
TEST_F(Guild, MembershipBeginsAndEndsWhileTheLineIsLost) {
    enterTown();
    FinalMainLayer::getInstance()->OnGuild();
    // Without a guild a reconnection changes nothing, and the entry stays open.
    player->tellReconnected();
    run(0.3);
    EXPECT_TRUE(isOpen("NewGuildEntryNoGuildLayer"));
    // Stands for the state received anew: the entry closes although no answer to founding or
    // joining came, and the house asks for its details.
    player->SetGuild(membership(EGuildPermission_Member));
    run(0.3);
    EXPECT_FALSE(isOpen("NewGuildEntryNoGuildLayer"));
    EXPECT_TRUE(isAsked("ReqGuildDetailMsg"));
    noMoreAnswers();

    openHouse(EGuildPermission_Member);
    RespGuildDetailMsg refused;
    refused.set_status(RespGuildDetailMsg::FAILED_NOT_ALLOW);
    answer("ReqGuildDetailMsg", refused);
    // Being refused the details makes the client ask for its whole state again, while the player
    // stays in the game.
    EXPECT_TRUE(isAsked("ReqEnterGameMsg"));
    EXPECT_TRUE(player->isInGame());
    answer("ReqGuildDonateInfoMsg", RespGuildDonateInfoMsg());
    // The state without a guild closes the house and what was opened over it.
    player->SetGuild({});
    run(0.3);
    expectOpen({"NewGuildEntryInfoLayer", "NewGuildDonateLayer"}, false);
}

TEST_F(Guild, DotsGoWithWhatTheyStoodFor) {
    GuildManager* store = GuildManager::getGuildManager();
    openHouse(EGuildPermission_Member);
    store->m_bGuildFightRewardDot = store->m_bGuildInviteDot = true;
    // An answer without rewards shows that none is waiting, so its dot goes; the list without
    // invitations does the same for the other.
    answer("ReqBattleGuildRewardInfoMsg", RespBattleGuildRewardInfoMsg());
    EXPECT_FALSE(store->m_bGuildFightRewardDot);
    answer("ReqGuildShowListMsg", RespGuildShowListMsg());
    EXPECT_FALSE(store->m_bGuildInviteDot);
}

// An answer that leaves something out doesn't mean that it is gone.
TEST_F(Guild, WhatAnAnswerLeavesOutStays) {
    openHouse(EGuildPermission_Member);
    // Taken before the empty answers. None of their fields is set, not even a status, so a figure
    // used without asking whether it is there would overwrite what the player owns.
    const std::string owned = everythingOwned();
    answer("ReqGuildDonateMsg", RespGuildDonateMsg());
    answer("ReqRoleGuildWorshipMsg", RespRoleGuildWorshipMsg());
    answer("ReqBuyItemMsg", RespBuyItemMsg());
    answer("ReqRefreshGuildShopMsg", RespRefreshGuildShopMsg());
    answer("ReqBattleGuildRewardMsg", RespBattleGuildRewardMsg());
    EXPECT_EQ(everythingOwned(), owned);
}

// ---- The battle

TEST_F(Guild, TheMapKnowsWhenTheBattleIs) {
    GuildManager* store = GuildManager::getGuildManager();
    // Kept so that the clock can be put back at the end; later tests would otherwise run at a
    // shifted time.
    const int now = GamePlayer::GameTime();
    openHouse(EGuildPermission_Member);
    noMoreAnswers();
    // 309 s before the start are 5 minutes and 9 seconds. Only the minutes are compared, because
    // the seconds go on running.
    player->synchronizeClock(store->getBattleStartTime() - 309);
    answer("ReqBattleGuildShowMsg", RespBattleGuildShowMsg());
    EXPECT_TRUE(find("Panel_GrayBg")->isVisible());
    EXPECT_EQ(textOf("LabelAtlas_183").substr(0, 3), "05 ");
    // Drops the requests made so far, so that the one found below was made when the battle began.
    asked();

    // Reaching the start uncovers the map and makes it ask for the state again, without a tap.
    player->synchronizeClock(store->getBattleStartTime());
    run(1);
    EXPECT_FALSE(find("Panel_GrayBg")->isVisible());
    EXPECT_TRUE(isAsked("ReqBattleGuildShowMsg"));
    answer("ReqBattleGuildShowMsg", RespBattleGuildShowMsg());
    EXPECT_EQ(textOf("Label_CountDown").substr(0, 5), "00:59");

    constexpr int day = 24 * 3600;
    // A sixth of a day is 4 hours, so the clock stands well past the end without having passed
    // through it.
    player->synchronizeClock(store->getBattleEndTime() + day / 6);  // the game slept over midnight
    run(1);
    EXPECT_TRUE(find("Panel_End")->isVisible());
    tap("Panel_GrayBg");
    run(0.1);
    EXPECT_FALSE(isOpen("NewGuildBattleMapLayer"));

    // The server lets the guild in at an hour of its own.
    answer("ReqBattleGuildShowMsg", RespBattleGuildShowMsg());
    EXPECT_FALSE(find("Panel_GrayBg")->isVisible());

    // Two days later the end has to lie more than a day after the first reading, so it is worked
    // out from the current time and not kept.
    player->synchronizeClock(now + 2 * day);
    EXPECT_GT(store->getBattleEndTime(), now + day) << "a run may last for days";
    player->synchronizeClock(now);
}

TEST_F(Guild, StandsBeforeOneStageOfTheBattle) {
    openHouse(EGuildPermission_Member);
    const auto show = [&](int stage, int soldiers, int all) {
        RespBattleGuildShowMsg state;
        state.mutable_vguildfight()->set_stageid(stage);
        state.mutable_vguildfight()->set_cursoldiernum(soldiers);
        state.mutable_vguildfight()->set_totalsoldiernum(all);
        answer("ReqBattleGuildShowMsg", state);
    };
    // 29 of 100 is shown as 28%, the figure that double arithmetic gives when 29 / 100 * 100, a
    // little under 29, is cut to a whole number.
    show(3, 29, 100);
    EXPECT_EQ(text(find("Button_Level3"), "Label_CurBlood"), "28%");
    EXPECT_TRUE(find("Button_Level3")->find("ImageView_Th")->isVisible());
    EXPECT_TRUE(find("Button_Level4")->find("ImageView_NotTh")->isVisible());
    // A stage still to come answers with a line, one already taken does nothing, and only the
    // current one opens.
    tap("Button_Level4");
    EXPECT_EQ(tip(), GameApi::GetString(694));
    tap("Button_Level2");
    EXPECT_FALSE(isOpen("NewGuildLevelInfoLayer"));
    tap("Button_Level3");
    EXPECT_TRUE(isOpen("NewGuildLevelInfoLayer"));
    player->GetRegisterLayer("NewGuildLevelInfoLayer")->removeFromParent();

    // Another member has taken it meanwhile.
    tap("Button_Level3");
    // Clears the requests, so that the state asked for below is the result of the late answer.
    asked();
    RespBattleGuildCheckMsg late;
    late.set_status(RespBattleGuildCheckMsg::FAILED_HAS_ALREADY_PASS);
    answer("ReqBattleGuildCheckMsg", late);
    EXPECT_FALSE(isOpen("NewGuildLevelInfoLayer"));
    EXPECT_TRUE(isAsked("ReqBattleGuildShowMsg"));

    // Whatever the server counts, the map stands.
    for (auto [stage, soldiers, all] : {std::tuple{0, 5, 10}, {12, 5, 10}, {-1, 5, 0}, {9, 0, 0}}) {
        show(stage, soldiers, all);
    }
    tap("Button_Level9");
    EXPECT_FALSE(isOpen("NewGuildLevelInfoLayer")) << "nobody is left there";
}
