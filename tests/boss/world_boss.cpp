/*
 * Plays the server's side of the world boss and checks what the screens, the role and
 * SpiritManager make of it, from the wait for him to the news of his death. A test hands over
 * replies with tell, lets time go by with run or pass, and then reads texts, visible widgets or
 * stored state. Many replies are given twice or too late on purpose, since neither may open a
 * second screen or change a result. Several tests put the setting BossValue back to 0 at their
 * end, because it would otherwise carry over into the next one.
 */
#include "battle/FlightMSG.h"
#include "boss/spirit/NewChallengeFieldLayer.h"
#include "boss/spirit/NewVersionSpiritEntryLayer.h"
#include "boss/SpiritManager.h"
#include "boss_stage.h"
#include "core/GameApi.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/settings/Settings.h"

using namespace engine;

namespace {

class WorldBoss : public BossStage {
  protected:
    // Counts the nodes of this name in the running scene, because a plain lookup gives one node
    // and can't tell whether a second screen lies beneath it.
    static int screens(const char* name) {
        int count = 0;
        // A lambda has no name by which to call itself, so it gets itself as its first argument.
        auto search = [&](auto& self, Node* node) -> void {
            // A node counts when the search that starts at it ends at it. This relies on find
            // looking at the node itself before its children.
            count += node->find(name) == node;
            for (const auto& child : node->children()) self(self, child.get());
        };
        search(search, director::runningScene());
        return count;
    }
    SpiritManager* spirit = SpiritManager::getSpiritManager();
};

}  // namespace

TEST_F(WorldBoss, IsWaitedForAndAskedForOnce) {
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds, which the three labels together show as
    // 010205.
    const int opens = GamePlayer::GameTime() + 3725;
    tell("ReqShowSoulChallengeMsg", nextBoss(SoulTodayStatus::WAIT_FOR_FIRST_OPEN, 1, opens));
    EXPECT_EQ(textOf("LabelAtlas_Hour") + textOf("LabelAtlas_Minute") + textOf("LabelAtlas_Second"),
              "010205");
    EXPECT_TRUE(shows("ImageView_27"));
    EXPECT_FALSE(shows("Button_Harm") || shows("ImageView_LastHit") || shows("ImageView_NoSucceed"));

    // An answer that comes twice leaves one screen.
    tell("ReqShowSoulChallengeMsg", nextBoss(SoulTodayStatus::WAIT_FOR_OPEN, 2, opens, "呂布", 0));
    EXPECT_EQ(screens("ImageView_BossName2"), 1);
    // The last number decides here: with 0 the screen says that nobody succeeded although a name
    // came along, with 900 it shows the last hit.
    EXPECT_TRUE(shows("Button_Harm") && shows("ImageView_NoSucceed"));
    tell("ReqShowSoulChallengeMsg", nextBoss(SoulTodayStatus::WAIT_FOR_OPEN, 2, opens, "張飛", 900));
    EXPECT_TRUE(shows("ImageView_LastHit"));
    EXPECT_EQ(textOf("Label_PlayerName") + textOf("Label_48"), "張飛900");

    asked();
    // This leaves about 725 of the 3725 seconds, so it is too early to ask. The next 1000 go well
    // past the opening, and then the screen asks again and makes way.
    pass(3000);
    EXPECT_FALSE(isAsked("ReqShowSoulChallengeMsg"));
    pass(1000);
    run(3);
    EXPECT_TRUE(isAsked("ReqShowSoulChallengeMsg"));
    EXPECT_FALSE(isOpen("NewVersionSpiritEntryLayer"));
}

TEST_F(WorldBoss, RanksTheDamage) {
    tell("ReqSoulsRankMsg", ranking(3));  // nobody waits for it
    tell("ReqShowSoulChallengeMsg",
         nextBoss(SoulTodayStatus::WAIT_FOR_OPEN, 1, GamePlayer::GameTime() + 100));
    // A ranking without entries opens no window.
    tell("ReqSoulsRankMsg", ranking(0));
    EXPECT_FALSE(isOpen("SoulRanking"));
    RespSoulsRankMsg ranks = ranking(3);
    // The share is a percentage with at most two decimals and no zeros at its end: 1 of 8 is 12.5,
    // 1 of 700 is 0.14. A total of 0 gives 0 instead of a division by it, and 12 of 30 million,
    // which is 0.00004 percent, is shown as less than 0.01 rather than as nothing.
    const struct {
        int damage, total;
        const char* share;
    } cases[] = {{1, 3, "33.33"},   {1, 8, "12.5"}, {1, 700, "0.14"},
                 {100, 100, "100"}, {5, 0, "0"},    {12, 30'000'000, "<0.01"}};
    for (const auto& now : cases) {
        ranks.set_mykillsoldiernum(now.damage);
        ranks.set_soultotalsoldier(now.total);
        tell("ReqSoulsRankMsg", ranks);
        EXPECT_EQ(textOf("Label_Number"), now.share);
        // Without this the next round could read the label of the window before.
        player->GetRegisterLayer("SoulRanking")->removeFromParent();
    }
}

TEST_F(WorldBoss, OpensItsHallOnlyWhenThePlayerMayEnter) {
    asked();
    // For a boss who is there already no waiting screen is needed; the reply leads straight to the
    // request to enter.
    tell("ReqShowSoulChallengeMsg", nextBoss(SoulTodayStatus::OPENED, 2, 0));
    run(0.1);
    EXPECT_TRUE(isAsked("ReqSoulsEnterMsg"));
    RespSoulsEnterMsg refused;
    refused.set_status(RespSoulsEnterMsg::DIE_ERR);
    tell("ReqSoulsEnterMsg", refused);
    // A refusal has to give the town back, or the player would be left with a main layer that
    // takes no touch.
    EXPECT_TRUE(player->GetMainLayerCanTouch());
    tell("ReqSoulsEnterMsg", hall(2));
    tell("ReqSoulsEnterMsg", hall(2));
    EXPECT_EQ(screens("Button_BuZhen"), 1);
    EXPECT_EQ(spirit->getStoredData().soulCurSoldier, 18250000);
    EXPECT_EQ(textOf("Label_BossCurHp"), "18250000");
}

TEST_F(WorldBoss, ItsTimeIsUpAlsoForWhoSleptOverIt) {
    // The boss of this hour leaves at 13:30, hence the 20 minutes below. The jump of 3600 seconds
    // ends at 14:10, long after that, and the clock has to stop at 00 instead of running on below
    // it.
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    tell("ReqSoulsEnterMsg", hall(1));
    EXPECT_EQ(textOf("LabelAtlas_Minute"), "20");
    pass(3600);
    run(1);
    EXPECT_EQ(textOf("LabelAtlas_Minute"), "00");
}

TEST_F(WorldBoss, InspiresAndRests) {
    tell("ReqSoulsEnterMsg", hall(1, GamePlayer::GameTime() + 30));
    asked();
    tap("ImageView_GuWuCoin");
    run(0.1);
    const auto request = sent<ReqSoulEncourage>();
    EXPECT_EQ(request.costtype(), ReqSoulEncourage::COST_COIN);
    // The has_ calls tell a field that was left out from one that was set to its default value.
    EXPECT_TRUE(request.has_soulid() && !request.has_status());
    RespSoulEncourage inspired;
    // A refused inspiration costs nothing, so the role keeps the coins it began with.
    inspired.set_status(RespSoulEncourage::FAILED_ENCOURAGE_MAX);
    tell("ReqSoulEncourage", inspired);
    EXPECT_EQ(role.coin(), 28640);
    inspired.set_status(RespSoulEncourage::SUCC);
    inspired.set_attackencourage(25);
    inspired.set_defendencourage(30);
    // The reply carries what is left, not the price: 28640 less 5000.
    inspired.set_coin(23640);
    inspired.set_gold(1280);
    tell("ReqSoulEncourage", inspired);
    tell("ReqSoulEncourage", RespSoulEncourage());  // what a reply leaves out stays
    EXPECT_EQ(role.coin(), 23640);
    EXPECT_EQ(textOf("Label_Num") + textOf("Label_Num_Defend"), "2530");

    // The rest of 30 seconds still runs, and as long as it does the lineup stays shut.
    tap("Button_BuZhen");
    EXPECT_FALSE(isOpen("NewGeneralsArray"));
    tell("ReqSoulClearCD", RespSoulClearCD());
    // The reply names no amount. The 1280 came with the inspiration, and the client takes the one
    // piece of gold off by itself.
    EXPECT_EQ(role.gold(), 1279);
    EXPECT_FALSE(shows("Button_Clear"));
    tell("ReqSoulsEnterMsg", hall(1, GamePlayer::GameTime() + 30));
    EXPECT_TRUE(shows("Button_Clear"));
    // One second more than the rest lasts. This time the button goes by the clock alone, without a
    // reply, and the lineup opens.
    pass(31);
    EXPECT_FALSE(shows("Button_Clear"));
    tap("Button_BuZhen");
    EXPECT_TRUE(isOpen("NewGeneralsArray"));
}

TEST_F(WorldBoss, AResultIsShownAndCountedOnce) {
    using Result = RespSoulsBattleNewMsg;
    // An empty node is registered in place of the battle scene, so that the result arrives as if
    // during a battle without one having to be loaded.
    const auto battle = make<Node>();
    player->RegisterGameLayer("FlightScene", battle, true, true);
    FlightMSG::getFlightMSGIndance()->battleMode = BATTLE_WORLD_BOSS;
    // LOSE leaves the boss alive. WIN and OVER_ERR both leave him dead and set the same mark,
    // though the latter brings no reward.
    const struct {
        Result::Status status;
        bool alive;
        int mark;
    } cases[] = {{Result::LOSE, true, 9}, {Result::WIN, false, 8}, {Result::OVER_ERR, false, 8}};
    for (const auto& now : cases) {
        // Read anew in each round, because the coins add up: the second round starts with the 70
        // of the first.
        const int coin = role.coin();
        Result result;
        result.set_status(now.status);
        result.set_cursoldiernum(10);
        result.set_soultotalsoldier(100);
        if (now.status != Result::OVER_ERR) result.mutable_vreward()->set_coinreward(70);
        tell("ReqSoulsBattleNewMsg", result);
        // The same result again may not pay again: the coins rise by 70, not by 140.
        tell("ReqSoulsBattleNewMsg", result);
        run(2.5);
        // For OVER_ERR no reward was set; reading it then gives an empty message with 0 coins, so
        // the same line fits all three cases.
        EXPECT_EQ(role.coin(), coin + result.vreward().coinreward());
        EXPECT_EQ(spirit->isBossAlive(), now.alive);
        EXPECT_EQ(settings::getInt("BossValue"), now.mark);
        EXPECT_EQ(spirit->getStoredData().soulCurSoldier, 10);
        // Taking one result screen away has to leave none, which would fail if the second reply
        // had opened another.
        player->GetRegisterLayer("FlightEnd")->removeFromParent();
        EXPECT_FALSE(isOpen("FlightEnd"));
    }
    settings::setInt("BossValue", 0);
    player->RemoveRegisterLayer("FlightScene");
}

// Somebody else kills the boss while the answer to the player's battle is under way.
TEST_F(WorldBoss, StaysDeadForWhoFoughtItLast) {
    tell("ReqSoulsEnterMsg", hall(1));
    // Sets him alive first, so that the death found at the end can come from this test alone.
    spirit->setBossAlive(true);
    RespSoulsBattleCheckMsg begun;
    begun.add_vgeninfolist()->set_genid(2);
    begun.add_vmonsterlist()->set_id(799);
    tell("ReqSoulsBattleCheckMsg", begun);
    // The battle needs some time to load. The loop waits up to 100 times 0.2 seconds, which is 20
    // seconds, and stops as soon as the battle is there.
    for (int wait = 0; wait < 100 && !isOpen("FlightLogic"); ++wait) run(0.2);
    ASSERT_TRUE(isOpen("FlightLogic"));
    PushWorldBossKillMsg news;
    news.set_killname("張飛");
    // News comes without a request, so it goes in by its message number instead of through tell.
    MessageCmd::GetCmd()->HandleManager(304, encode(news));
    EXPECT_TRUE(isOpen("FlightEnd"));
    RespSoulsBattleNewMsg lost;
    // Taken alone, a lost battle marks the boss as alive, as the table of results above shows.
    // Coming after the news it may not bring him back.
    lost.set_status(RespSoulsBattleNewMsg::LOSE);
    tell("ReqSoulsBattleNewMsg", lost);
    EXPECT_TRUE(isOpen("FlightEnd"));
    EXPECT_FALSE(spirit->isBossAlive());
}

TEST_F(WorldBoss, AKillCountsForItsPeriodOnly) {
    const auto at = [&](const char* time) {
        player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime(time)));
    };
    at("13:10:00");
    spirit->setBossKilled(true);
    EXPECT_TRUE(spirit->isBossKilled());
    // Nothing resets the kill in between. It is the clock, eight hours further on, that makes it
    // void.
    at("21:10:00");
    EXPECT_FALSE(spirit->isBossKilled()) << "another boss";
    settings::setInt("BossValue", 0);
}

// The town has one dot for both.
TEST_F(WorldBoss, ItsDeathLeavesTheFeastItsDot) {
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    auto markers = MainLayerAniManager::getMainLayerAniManager();
    markers->setMainTipShow(MAIN_UI_ACTIVITY, true);
    // The feast still waits, so the dot set above has a second reason to stay when the boss no
    // longer needs it.
    spirit->m_iFeastEnergyState = SpiritManager::FEAST_ENERGY_WAITS;
    tell("ReqSoulsBattleNewMsg", RespSoulsBattleNewMsg());
    run(0.1);
    EXPECT_FALSE(spirit->isBossAlive());
    EXPECT_TRUE(markers->isMainTipShown(MAIN_UI_ACTIVITY));
    settings::setInt("BossValue", 0);
}

TEST_F(WorldBoss, ABattleThatDidNotCountSaysSo) {
    tell("ReqSoulsEnterMsg", hall(1));
    RespSoulsBattleNewMsg failed;
    failed.set_status(RespSoulsBattleNewMsg::UNKNOW_ERROR);
    tell("ReqSoulsBattleNewMsg", failed);
    EXPECT_EQ(tip(), GameApi::GetString(593));
    // The failed result carries no number of soldiers, which reads as 0. The number from the hall
    // has to stay.
    EXPECT_EQ(spirit->getStoredData().soulCurSoldier, 18250000);
    settings::setInt("BossValue", 0);
}

TEST_F(WorldBoss, TheElderScreensFollowTheSameReplies) {
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    hub->OnSpirit();
    run(0.3);
    EXPECT_TRUE(isAsked("ReqShowSoulChallengeMsg"));
    ComLoadingLayer::RespNetworking(0);
    EXPECT_EQ(textOf("Label_Time"), "00:20:00後離去");
    tap("Button_Challenge");
    EXPECT_TRUE(isAsked("ReqSoulsEnterMsg"));
    ComLoadingLayer::RespNetworking(0);
    // 1200 seconds are just the 20 minutes that the label showed.
    pass(1200);
    EXPECT_EQ(textOf("Label_Time"), "已結束");
    tap("Button_Close");
    EXPECT_FALSE(isOpen("NewSpiritEntryLayer"));

    spirit->recordLastTime(GamePlayer::GameTime());
    hub->addChild(
        NewChallengeFieldLayer::create({.soulId = 1, .soulCurSoldier = 30000, .soulTotalSoldier = 1}), 2);
    run(0.5);
    EXPECT_TRUE(textOf("Label_ColdDown").starts_with("休整還須"));
    RespSoulEncourage inspired;
    inspired.set_attackencourage(25);
    inspired.set_defendencourage(30);
    tell("ReqSoulEncourage", inspired);
    EXPECT_EQ(textOf("Label_AttrStrong"), "攻擊+25% 防禦+30%");
    tell("ReqSoulClearCD", RespSoulClearCD());
    EXPECT_FALSE(shows("Button_RemoveCD"));
    tap("Button_Recount");
    EXPECT_TRUE(isAsked("ReqSoulsRankMsg"));
    tell("ReqSoulsRankMsg", ranking(3));
    run(0.7);
    // The list has to have reached its full width after the 0.7 seconds.
    EXPECT_EQ(find("ImageView_ListBg")->scaleX(), 1);
    EXPECT_EQ(textOf("Label_RoleName"), "將軍");
}

TEST_F(WorldBoss, NewsOfItsDeathOutsideABattleOnlyMarksIt) {
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    spirit->setBossAlive(true);
    PushWorldBossKillMsg news;
    news.set_killname("張飛");
    MessageCmd::GetCmd()->HandleManager(304, encode(news));
    EXPECT_TRUE(!spirit->isBossAlive() && spirit->isBossKilled());
    // With no battle going on there is nothing to end, so no result screen may come up over the
    // town.
    EXPECT_FALSE(isOpen("FlightEnd"));
    settings::setInt("BossValue", 0);
}
