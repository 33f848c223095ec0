/*
 * Plays the five ways of collecting a reward through the town: a screen is opened, its first
 * request is answered, and then the answer that grants the reward is handed over. The fixture
 * prepares both answers for each way, and `claims()` ties them to a screen and its entry. The
 * tests then vary what surrounds the grant: a closed screen, a lost line, a new day, missing
 * totals or a refusal. They judge by the player's role, the bag, the souls, the tips and the
 * requests that went out.
 */
#include <functional>

#include "core/NewDateAndTimeUtil.h"
#include "generals/GeneralManager.h"
#include "items/Reward.h"
#include "msg/KqMActivity.pb.h"
#include "msg/KqMAttendence.pb.h"
#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMGetEnergy.pb.h"
#include "msg/KqMRoleAchievement.pb.h"
#include "msg/KqMRoleActive.pb.h"
#include "msg/KqMRoleTask.pb.h"
#include "town/town_stage.h"

namespace {

// Shared by the prepared answers and the checks, so that one set of expectations fits all five
// ways.
constexpr int item = 30001, position = 900, souls = 48;

// Everything that gives a reward, and how it says no.
class Claims : public TownStage {
  protected:
    // Holds its two answers by reference, so a `Claim` must not outlive the fixture. The tests
    // also tell the ways apart by comparing these addresses, which a copied message would break.
    struct Claim {
        const char* screen;
        void (FinalMainLayer::*entry)();
        const char* opening;  // its request
        const google::protobuf::MessageLite& opened;
        const char* request;
        const google::protobuf::MessageLite& granted;
    };

    // Gold and coin in the later answers are new totals, reckoned from the role that `enter()`
    // logs in with: its gold plus 30, its coin plus 500. The activity award is the exception, as
    // it names only the amounts won.
    Claims() {
        month.set_month(3);
        routines.set_curactivepoint(20);
        tasks.add_task()->set_taskid(1);

        const VRole& role = reply.role();
        const int coin = role.coin() + 500, gold = role.gold() + 30;
        const auto fill = [](VItem& stack, VGenSoul& general) {
            stack.set_pos(position);
            stack.set_itemid(item);
            stack.set_num(5);
            general.set_genid(souls);
            general.set_num(11);
            general.set_type(VGenSoul::SOUL);
        };
        fill(*award.add_itemlist(), *award.mutable_vgensoul());
        award.mutable_vgensoul()->clear_type();  // then it reads as the general himself
        award.set_status(RespActivityAwardMsg::REWARD_SUCCESS);
        award.set_coin(500);  // what was won
        award.set_gold(30);
        fill(*signedIn.mutable_vitem(), *signedIn.mutable_vgensoul());
        signedIn.set_curgold(gold);
        fill(*achieved.add_vitem(), *achieved.add_vgensoul());
        achieved.set_curcoin(coin);
        achieved.set_curgold(gold);
        // Takes the souls that `fill` writes and is then dropped. The box and the task thus bring
        // an item but no souls, which the first test relies on when it expects a soul count of 0.
        VGenSoul none;
        fill(*box.mutable_vitem(), none);
        box.set_rewarditemnum(5);
        box.set_id(2);
        *box.mutable_vrole() = role;
        // The box brings a whole role rather than single totals, so everything but the gold has to
        // equal the role the player already has.
        box.mutable_vrole()->set_gold(gold);
        fill(*task.mutable_vitem(), none);
        task.set_curcoin(coin);
        task.set_curgold(gold);
        // Only the task changes energy; the 7 turns up again in the first test.
        task.set_curenergy(role.energy() + 7);
        task.mutable_task()->set_taskid(1);
    }

    std::vector<Claim> claims() {
        return {
            {"NewGameActivity", &FinalMainLayer::OnActivity, "ReqActivityListMsg", activities,
             "ReqActivityAwardMsg", award},
            {"NewGameSingIn", &FinalMainLayer::OnSignIn, "ReqAttendenceInfoMsg", month, "ReqAttendenceMsg",
             signedIn},
            {"NewVersionAchieveMentLayer", &FinalMainLayer::OnAchievement, "ReqShowAchievementMsg",
             achievements, "ReqGetAchievementMsg", achieved},
            {"NewRoutines", &FinalMainLayer::OnActive, "ReqShowActiveReward", routines,
             "ReqExchangeActiveReward", box},
            {"NewMission", &FinalMainLayer::onBtnTask, "ReqShowTaskMsg", tasks, "ReqGetTaskRewardMsg", task}};
    }

    // The first five answer the opening requests, the last five grant the reward. `activities` and
    // `achievements` stay empty, so those screens have to open without any entries.
    RespActivityListMsg activities;
    RespAttendenceInfoMsg month;
    RespShowAchievementMsg achievements;
    RespShowActiveReward routines;
    RespShowTaskMsg tasks;
    RespActivityAwardMsg award;
    RespAttendenceMsg signedIn;
    RespGetAchievementMsg achieved;
    RespExchangeActiveReward box;
    RespGetTaskRewardMsg task;
};

}  // namespace

TEST_F(Claims, ArriveOnceWhateverBecameOfTheirScreen) {
    FinalMainLayer* hub = enter();
    for (const Claim& claim : claims()) {
        // Each way is taken twice, since the reward must arrive even if the player has left the
        // screen before the answer comes.
        for (bool closed : {false, true}) {
            SCOPED_TRACE(std::string(claim.screen) + (closed ? ", closed" : ""));
            // All ten rounds share one player. Role, bag position and souls are set back here
            // because the checks below expect exact figures, such as 5 items and 11 souls, which
            // leftovers from an earlier round could spoil.
            player->SetRole(reply.role());
            GameBagManager::getIndance()->removeItemToBag(position, 1000, false);
            VGenSoul none;
            none.set_genid(souls);
            GeneralManager::getInstance()->SetGenSoul(none);
            (hub->*claim.entry)();
            tell(claim.opening, claim.opened);
            run(0.3);
            ASSERT_TRUE(isOpen(claim.screen));
            // Removed after the opening answer but before the grant, so the grant finds no screen
            // to update.
            if (closed) player->GetRegisterLayer(claim.screen)->removeFromParent();

            tell(claim.request, claim.granted);
            run(0.1);
            EXPECT_EQ(player->GetRole()->gold(), reply.role().gold() + 30);
            // Compared by address: only the round that grants `task` may add the 7, in the others
            // energy has to stay as it was.
            EXPECT_EQ(player->GetRole()->energy(), reply.role().energy() + (&claim.granted == &task ? 7 : 0));
            EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(position, false)->num(), 5);
            const bool givesSouls = &claim.granted != &task && &claim.granted != &box;
            EXPECT_EQ(GeneralManager::getInstance()->soulCount(souls), givesSouls ? 11 : 0);
            if (&claim.granted == &award) {
                EXPECT_EQ(tip(), (Reward{Reward::general, souls, 11}.gained()));
            }
            EXPECT_TRUE(isOpen("RewardArrival"));
            // The grant neither closes a screen that is open nor brings back one that was closed.
            EXPECT_EQ(isOpen(claim.screen), !closed);
            // Without this the next round would find the screen already there, and its `isOpen`
            // check would prove nothing.
            if (!closed) player->GetRegisterLayer(claim.screen)->removeFromParent();
            ComLoadingLayer::RespNetworking(0);
        }
    }
}

// What was granted meanwhile is known to the server alone.
TEST_F(Claims, AreAskedForAgainAfterALostLineAndOnANewDay) {
    FinalMainLayer* hub = enter();
    for (const Claim& claim : claims()) {
        SCOPED_TRACE(claim.screen);
        (hub->*claim.entry)();
        tell(claim.opening, claim.opened);
        run(0.3);
        asked();
        // The screen stays open while the line comes back, and has to ask for its contents again
        // by itself.
        player->tellReconnected();
        EXPECT_TRUE(isAsked(claim.opening));
        tell(claim.opening, claim.opened);
        EXPECT_TRUE(isOpen(claim.screen));

        asked();
        // Moves the clock to five seconds past midnight with the screen still open.
        player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("24:00:05")));
        run(0.1);
        // Achievements don't depend on the day, so theirs is the one screen that must not ask
        // again.
        EXPECT_EQ(isAsked(claim.opening), &claim.opened != &achievements) << "another day";
        // The new day is asked for once; a screen that repeated its request with every tick would
        // fail here.
        run(1);
        EXPECT_FALSE(isAsked(claim.opening));
        player->GetRegisterLayer(claim.screen)->removeFromParent();
        ComLoadingLayer::RespNetworking(0);
    }
}

// A total that the server leaves out is no empty purse.
TEST_F(Claims, ThatTellNoTotalsLeaveThePurse) {
    enter();
    // Sets a status but no gold. An unset protobuf number reads as 0, so a handler that copied the
    // total without looking whether it is present would leave the player with nothing. The other
    // three answers are entirely empty.
    RespAttendenceMsg madeUp;
    madeUp.set_status(RespAttendenceMsg::REISSUE_ATTENDENCE_SUCC);
    const std::pair<const char*, std::function<void()>> grants[] = {
        {"sign-in", [&] { tell("ReqAttendenceMsg", madeUp); }},
        {"continuous login", [] { tell("ReqRecContinueLoginMsg", RespRecContinueLoginMsg()); }},
        {"task", [] { tell("ReqShrinkRefreshTimeMsg", RespShrinkRefreshTimeMsg()); }},
        {"feast", [] { tell("ReqGetEnergyMsg", RespGeteEnergyMsg()); }}};
    for (const auto& [what, grant] : grants) {
        SCOPED_TRACE(what);
        grant();
        EXPECT_EQ(player->GetRole()->coin(), reply.role().coin());
        EXPECT_EQ(player->GetRole()->gold(), reply.role().gold());
        EXPECT_EQ(player->GetRole()->energy(), reply.role().energy());
    }
}

TEST_F(Claims, ANewTaskAtOnceCostsGold) {
    enter()->onBtnTask();
    RoleTask& waiting = *tasks.mutable_task(0);
    waiting.set_status(RoleTask::AWAIT_REFRESH_STATUS);
    // 90 seconds ahead, so the slot is still waiting when the button is tapped.
    waiting.set_refreshtime(GamePlayer::GameTime() + 90);
    // More than the daily limit of 20. The label has to stop at "0 / 20", where plain subtraction
    // would give -3.
    tasks.set_todaygetrewardtimes(23);
    tell("ReqShowTaskMsg", tasks);
    run(0.3);
    asked();
    tap("Button_SpeedUp");
    EXPECT_TRUE(isAsked("ReqShrinkRefreshTimeMsg"));
    RespShrinkRefreshTimeMsg answer;
    // The gold that is left, not the price: the role has to show exactly this number afterwards.
    answer.set_curgold(1276);
    answer.mutable_task()->set_taskid(1);
    answer.mutable_task()->set_taskallocationid(2);
    answer.mutable_task()->set_status(RoleTask::CAN_GET_STATUS);
    tell("ReqShrinkRefreshTimeMsg", answer);
    EXPECT_EQ(player->GetRole()->gold(), 1276);
    EXPECT_TRUE(find("Button_GetReward")->isEnabled());
    EXPECT_EQ(text(find("Panel_MissionDetail"), "Label_RestTime"), "0 / 20");
}

TEST_F(Claims, SayWhyTheyWereRefused) {
    enter();
    // A copy, not a reference: it has to keep the old state while the live role is exposed to the
    // refusals.
    const VRole before = *player->GetRole();
    // Takes the answer by value, so setting the status leaves the fixture's message as it was for
    // the next call. The prepared answers still carry their gifts and totals, so a handler that
    // pays before it looks at the status shows up in the comparison of the encoded roles.
    const auto refused = [&](const char* request, auto answer, auto status, const char* why) {
        SCOPED_TRACE(std::string(request) + " " + std::to_string(status));
        answer.set_status(status);
        tell(request, answer);
        EXPECT_EQ(tip(), why);
        EXPECT_EQ(encode(*player->GetRole()), encode(before));
        // Cleared so that the next case can't pass on the tip of this one.
        player->GetRegisterLayer("CommonTipLayer")->removeFromParent();
    };
    refused("ReqActivityAwardMsg", award, RespActivityAwardMsg::REWARD_ITEM_BAG_FULL, "背包已滿，請先整理");
    refused("ReqActivityAwardMsg", award, RespActivityAwardMsg::REWARD_NOT_TIME, "未到領取時間");
    refused("ReqAttendenceMsg", signedIn, RespAttendenceMsg::ATTENDENCE_FAILED_ALREADY_ATTENDENCE,
            "今日已簽到");
    refused("ReqAttendenceMsg", signedIn, RespAttendenceMsg::REISSUE_ATTENDENCE_FAILED_GOLD_NOTENOUGH,
            "元寶不足，無法補簽");
    refused("ReqExchangeActiveReward", box,
            RespExchangeActiveReward::ACTIVE_REWARD_STATUS_HASBEEN_HAVE_RECEIVED, "已領取過");
    refused("ReqGetTaskRewardMsg", task, RespGetTaskRewardMsg::FAILED_TASK_NOT_REACHED, "任務尚未完成");
    refused("ReqShrinkRefreshTimeMsg", RespShrinkRefreshTimeMsg(),
            RespShrinkRefreshTimeMsg::FAILED_GOLD_NOT_ENOUGH, "元寶不足");
    refused("ReqGetEnergyMsg", RespGeteEnergyMsg(), RespGeteEnergyMsg::GETENERGY_INFO_FAILED_DONT_INTIME,
            "未到開宴時辰");
}
