/*
 * Checks the daily screens reached from the town: sign-in calendar, task board, routines,
 * achievements and the welfare frame. A test typically opens a screen through the hub, feeds it
 * server answers and looks at its widgets, at the requests it sends and at the mark on the town's
 * button. Prices, bar lengths and wordings are checked directly on static functions, without a
 * town. Many answers hold entries that don't exist or leave fields out, because the screens have
 * to cope with both.
 */
#include "activity/achievements/NewVersionAchieveMentLayer.h"
#include "activity/NewActiveLayer.h"
#include "activity/routines/NewRoutines.h"
#include "activity/tasks/NewMission.h"
#include "msg/KqMAttendence.pb.h"
#include "msg/KqMRoleActive.pb.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

// The town is entered while the fixture is built, so each test starts with `hub` ready and no
// feature opened yet.
class Daily : public TownStage {
  protected:
    FinalMainLayer* hub = enter();
    // Lets a tenth of a second pass before it looks, so calling it also moves the game on.
    static bool isMarked(MainUI slot) {
        run(0.1);
        return MainLayerAniManager::getMainLayerAniManager()->isMainTipShown(slot);
    }
    // All three flags have to agree: a button that looks bright but takes no touch, or the
    // reverse, doesn't count as usable.
    static bool isUsable(const char* button) {
        const Widget* widget = find(button);
        return widget->isEnabled() && widget->isTouchEnabled() && widget->isBright();
    }
};

}  // namespace

// ---- The calendar

TEST_F(Daily, TheCalendarCountsTodayAndMissedDays) {
    hub->OnSignIn();
    RespAttendenceInfoMsg month;
    month.set_attendencetimes(3);
    // One missed day is left, which is what makes the button for yesterday usable beside the one
    // for today.
    month.set_surplustimes(1);
    month.set_month(5);
    tell("ReqAttendenceInfoMsg", month);
    run(0.3);
    EXPECT_TRUE(isUsable("Button_Today") && isUsable("Button_Yesterday"));

    tap("Button_Yesterday");
    const auto request = sent<ReqAttendenceMsg>();
    EXPECT_EQ(request.attendencetype(), ReqAttendenceMsg::REISSUE_ATTENDENCE);
    RespAttendenceMsg done;
    done.set_status(RespAttendenceMsg::REISSUE_ATTENDENCE_SUCC);
    done.set_attendencetimes(4);
    // A zero that is really set counts as a total and empties the purse, unlike a field that is
    // left out.
    done.set_curgold(0);
    tell("ReqAttendenceMsg", done);
    EXPECT_EQ(player->GetRole()->gold(), 0);
    // The answer names no reward, so the 30 in this tip can't come from it.
    EXPECT_EQ(tip(), "獲得元寶30");
    // The one missed day is used up. The answer sets no new count for it, so the screen has to
    // take it off by itself.
    EXPECT_TRUE(isUsable("Button_Today") && !isUsable("Button_Yesterday"));
    // Three days were signed and the late one makes four, so the fourth cell is marked and the
    // fifth is not yet.
    for (int day : {4, 5}) {
        Node* cell = find(("NewSignIn_Cell_" + std::to_string(day)).c_str());
        EXPECT_EQ(cell->find("ImageView_Config")->isVisible(), day == 4);
    }

    // Set by hand, so that finding it gone proves that the answer removed it.
    MainLayerAniManager::getMainLayerAniManager()->setMainTipShow(MAIN_UI_SIGN_IN, true);
    done.set_status(RespAttendenceMsg::ATTENDENCE_SUCC);
    done.set_attendencetimes(5);
    tell("ReqAttendenceMsg", done);
    EXPECT_FALSE(isUsable("Button_Today"));
    EXPECT_FALSE(isMarked(MAIN_UI_SIGN_IN));

    // As after a lost answer: the calendar knows it, too.
    MainLayerAniManager::getMainLayerAniManager()->setMainTipShow(MAIN_UI_SIGN_IN, true);
    month.set_isattendence(1);
    tell("ReqAttendenceInfoMsg", month);
    EXPECT_FALSE(isMarked(MAIN_UI_SIGN_IN));

    // Midnight, and a new month.
    tell("ReqAttendenceInfoMsg", RespAttendenceInfoMsg());
    // The empty answer reads as no days signed and today still open, so button and mark return and
    // the first cell loses its sign.
    EXPECT_TRUE(isUsable("Button_Today") && isMarked(MAIN_UI_SIGN_IN));
    EXPECT_FALSE(find("NewSignIn_Cell_1")->find("ImageView_Config")->isVisible());
}

// ---- The task board

TEST(Tasks, CostTwoGoldAMinuteToHurry) {
    // Each minute begun costs 2 gold, with at least one and at most five charged: 61 seconds are
    // two minutes and cost 4, while 5000 seconds still cost 10.
    for (auto [seconds, price] : {std::pair(0, 2), {59, 2}, {61, 4}, {299, 10}, {300, 10}, {5000, 10}}) {
        EXPECT_EQ(NewMission::speedUpPrice(seconds), price) << seconds;
    }
}

TEST_F(Daily, TasksSayWhereAndForWhat) {
    RoleTask task;
    task.set_taskallocationid(1);
    task.set_hurdleid(1103);
    EXPECT_EQ(NewMission::targetOf(task), "黃巾之亂-青州(普通)");
    // The hurdle id from above is still set, but this kind of task has to ignore it.
    task.set_taskallocationid(3);
    EXPECT_EQ(NewMission::targetOf(task), "練兵場練兵");
    const std::vector<Reward> rewards = NewMission::rewardsOf(8);  // an item, coin and gold
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].kind, Reward::item);
    EXPECT_EQ(rewards[1].kind, Reward::coin);
}

TEST_F(Daily, ASlotWaitsForItsNextTask) {
    hub->onBtnTask();
    RespShowTaskMsg board;
    for (int slot : {1, 2, 7, -1}) {  // the last ones don't exist
        RoleTask& task = *board.add_task();
        task.set_taskid(slot);
        task.set_taskallocationid(slot == 2 ? 99 : 1);  // nor does that task
        task.set_status(RoleTask::AWAIT_REFRESH_STATUS);
        task.set_refreshtime(GamePlayer::GameTime() + 310);
    }
    // Slot 2 now has a reward to collect, which is what the mark on the town's button depends on
    // further down.
    board.mutable_task(1)->set_status(RoleTask::CAN_GET_STATUS);
    // One short of the daily 20, so a single reward taken later uses up the day.
    board.set_todaygetrewardtimes(19);
    board.mutable_task(0)->set_refreshtime(GamePlayer::GameTime());
    tell("ReqShowTaskMsg", board);
    EXPECT_FALSE(find("ImageView_Right")->find("Panel_ShowTime")->isEnabled()) << "its time is over";
    board.mutable_task(0)->set_refreshtime(GamePlayer::GameTime() + 25 * 3600);
    tell("ReqShowTaskMsg", board);
    // Hours run on past a day; 25 hours must not turn into 1.
    EXPECT_EQ(text(find("ImageView_Cell1")->find("Panel_ShowTime"), "Label_Time"), "25:00:00");
    board.mutable_task(0)->set_refreshtime(GamePlayer::GameTime() + 310);
    tell("ReqShowTaskMsg", board);
    run(0.3);
    EXPECT_EQ(text(find("ImageView_Right")->find("Panel_ShowTime"), "Label_RestTime"), "00:05:00");
    // 310 seconds are beyond the five minutes that are charged at most, hence 5 times 2 gold.
    EXPECT_EQ(textOf("Label_YB"), "x10");
    EXPECT_TRUE(isMarked(MAIN_UI_TASK));

    RespGetTaskRewardMsg taken;
    *taken.mutable_task() = board.task(1);
    taken.mutable_task()->set_taskallocationid(2);
    tell("ReqGetTaskRewardMsg", taken);
    EXPECT_FALSE(isMarked(MAIN_UI_TASK)) << "the twentieth of the day";

    // One second past the refresh time of slot 1. No further answer comes, so the board has to
    // free the slot by its own clock.
    player->synchronizeClock(GamePlayer::GameTime() + 311);
    run(1.1);
    EXPECT_TRUE(find("Button_Go")->isEnabled());
    EXPECT_FALSE(find("ImageView_Right")->find("Panel_ShowTime")->isEnabled());
}

TEST_F(Daily, ATaskCountsWhatWasDoneWhereItLed) {
    hub->onBtnTask();
    RespShowTaskMsg board;
    board.add_task()->set_taskid(1);
    board.mutable_task(0)->set_taskallocationid(3);
    tell("ReqShowTaskMsg", board);
    run(0.3);
    tap("Button_Go");
    run(0.2);
    ASSERT_TRUE(isOpen("FinalTrainingHallLayer"));
    // Called before the hall is left, so that the check below is about the request caused by
    // returning to the board.
    asked();
    player->GetRegisterLayer("FinalTrainingHallLayer")->removeFromParent();
    run(0.1);
    EXPECT_TRUE(isAsked("ReqShowTaskMsg"));
}

TEST_F(Daily, WhoIsRefusedStaysAtTheBoard) {
    // Read from the configuration, so the test follows if the required level changes.
    const int altar = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("Grade_four_images_open_array"));
    hub->onBtnTask();
    RespShowTaskMsg board;
    board.add_task()->set_taskid(1);
    board.mutable_task(0)->set_taskallocationid(5);
    tell("ReqShowTaskMsg", board);
    run(0.3);
    // One level short: the tip names the level needed and the board stays open. At exactly that
    // level the same button leads on, and the board closes.
    player->GetRole()->set_level(altar - 1);
    tap("Button_Go");
    EXPECT_EQ(tip(), GameApi::GetString(1031, altar));
    EXPECT_TRUE(isOpen("NewMission"));
    player->GetRole()->set_level(altar);
    tap("Button_Go");
    EXPECT_TRUE(isOpen("NewFourMatrix"));
    EXPECT_FALSE(isOpen("NewMission"));
}

// ---- Routines

TEST(Routines, TheBarReachesEachBoxWithItsPoints) {
    // The bar jumps when a box is reached: 9 points give 18 percent but 10 give 25, and 39 give 90
    // but 40 give 100. Points below zero or above 40 are held at the ends.
    for (auto [points, percent] : {std::pair(-1, 0),
                                   {9, 18},
                                   {10, 25},
                                   {11, 28},
                                   {20, 51},
                                   {28, 68},
                                   {29, 69},
                                   {30, 77},
                                   {31, 78},
                                   {39, 90},
                                   {40, 100},
                                   {99, 100}}) {
        EXPECT_EQ(NewRoutines::barPercent(points), percent) << points;
    }
    // The word runs from behind the last underscore, or from the start if there is none, to the
    // next dot. "a_b_c.d.png" gives "c"; without a dot behind that underscore, as in "a.b_c", the
    // result is empty.
    for (auto [picture, word] : {std::pair("task_buy.png", "buy"),
                                 {"a_b_c.d.png", "c"},
                                 {"buy.png", "buy"},
                                 {"task_buy", ""},
                                 {"a.b_c", ""}}) {
        EXPECT_EQ(NewRoutines::getFinalString(picture), word) << picture;
    }
}

TEST_F(Daily, RoutinesLeadAwayAndKnowWhatWasDone) {
    RespShowActiveReward day;
    for (int id : {1, 8, 99}) {  // the last one doesn't exist
        Active& routine = *day.add_activelist();
        routine.set_activeid(id);
        routine.set_maxnum(1);
    }
    for (int box : {1, 2, 5}) {
        ActiveReward& state = *day.add_activerewardlist();
        state.set_rewardid(box);
        state.set_activerewardstatus(ActiveReward::CAN_GET_STATUS);
    }
    hub->OnActive();
    tell("ReqShowActiveReward", day);
    run(0.3);
    // Routine 99 must not get a row.
    EXPECT_EQ(find("ScrollView_EverydayActivity")->children().size(), 2u);
    EXPECT_TRUE(isMarked(MAIN_UI_ACTIVE));

    asked();
    tap("RoutinesItem_8");
    run(0.2);
    ASSERT_TRUE(isOpen("NewFriendLayer"));
    ComLoadingLayer::RespNetworking(0);
    asked();
    player->GetRegisterLayer("NewFriendLayer")->removeFromParent();
    run(0.1);
    EXPECT_TRUE(isAsked("ReqShowActiveReward"));
    // Index 1 is routine 8. With 1 of 1 done it shows as complete, while routine 1 stays at 0.
    day.mutable_activelist(1)->set_curnum(1);
    day.set_curactivepoint(20);
    tell("ReqShowActiveReward", day);
    EXPECT_TRUE(find("RoutinesItem_8")->find("ImageView_Complete")->isVisible());
    EXPECT_FALSE(find("RoutinesItem_1")->find("ImageView_Complete")->isVisible());

    // After box 1 the second still waits, so the mark stays; after box 2 it goes. Box 5 was sent
    // as ready, too, but must not hold the mark.
    for (int box : {1, 2}) {
        RespExchangeActiveReward taken;
        taken.set_id(box);
        tell("ReqExchangeActiveReward", taken);
        EXPECT_EQ(isMarked(MAIN_UI_ACTIVE), box == 1);
    }
    run(1.5);
    EXPECT_FALSE(find("Button_Get1")->isTouchEnabled());
    // A missing role must not be copied over the player's, or the name would be blank.
    EXPECT_EQ(player->GetRole()->name(), reply.role().name()) << "the answers brought no role";
    EXPECT_EQ(textOf("Label_Points"), "20") << "nor points";
}

// ---- Achievements

TEST(Achievements, AreWorded) {
    using Layer = NewVersionAchieveMentLayer;
    // The title ends at the first colon or dash. A colon is dropped and what follows it up to the
    // dash becomes the middle; the dash stays with the rest. In "a-b:c" the dash comes first, so
    // the middle is empty and the colon remains in the rest.
    for (auto [text, title, middle, rest] :
         {std::tuple("Win battles:10-times", "Win battles", "10", "-times"),
          {"One line", "One line", "", ""},
          {"a-b:c", "a", "", "-b:c"},
          {"", "", "", ""}}) {
        const Layer::Wording words = Layer::wordingOf(text);
        EXPECT_EQ(words.title + "|" + words.middle + "|" + words.rest,
                  std::string(title) + "|" + middle + "|" + rest);
    }
}

TEST_F(Daily, TheNextAchievementTakesThePlaceOfTheClaimedOne) {
    hub->OnAchievement();
    RespShowAchievementMsg all;
    for (int id : {101, 201, 9999}) {  // the last one doesn't exist
        Achievement& entry = *all.add_achievement();
        entry.set_id(id);
        entry.set_status(id == 101 ? Achievement::CAN_GET_STATUS : Achievement::NOT_REACHED_STATUS);
    }
    tell("ReqShowAchievementMsg", all);
    run(0.3);
    EXPECT_EQ(find("ScrollView_Item")->children().size(), 2u);
    EXPECT_TRUE(isMarked(MAIN_UI_ACHIEVEMENT));
    tap("Button_Get");
    // Gone with the tap, before any answer; the failure below has to bring it back.
    EXPECT_FALSE(isMarked(MAIN_UI_ACHIEVEMENT));
    RespGetAchievementMsg claimed;
    claimed.set_status(RespGetAchievementMsg::FAILED_UNKNOW_ERROR);
    tell("ReqGetAchievementMsg", claimed);
    EXPECT_TRUE(isMarked(MAIN_UI_ACHIEVEMENT)) << "it still waits";

    tap("Button_Get");
    claimed.set_status(RespGetAchievementMsg::SUCC_SEND_TO_MAIL);  // without the id: it is the one asked for
    // The successor has to replace the row of 101 and comes without a status, so its button must
    // be disabled.
    claimed.mutable_achievement()->set_id(102);
    tell("ReqGetAchievementMsg", claimed);
    EXPECT_EQ(tip(), "背包已滿，獎勵已送至郵箱");
    EXPECT_FALSE(find("Achievement_101"));
    EXPECT_FALSE(find("Achievement_102")->find("Button_Get")->isEnabled());

    // None follows: the server tells what is left.
    asked();
    // No tap comes before this one: the id in the answer alone says which achievement was claimed.
    claimed.set_achievementid(102);
    claimed.clear_achievement();
    tell("ReqGetAchievementMsg", claimed);
    EXPECT_TRUE(isAsked("ReqShowAchievementMsg"));
}

// ---- Welfare

TEST_F(Daily, WelfarePagesFollowTheirTabs) {
    Ref<NewActiveLayer> frame = NewActiveLayer::creatKM();
    hub->addChild(frame, FinalMainLayer::featureZ);
    EXPECT_EQ(frame->currentPage(), 1);
    auto tab = make<Widget>();
    // The tag is 1000 plus the page number, so 1003 selects page 3.
    tab->setTag(1003);
    frame->selectPageItem(tab);
    EXPECT_EQ(frame->currentPage(), 3);
    run(0.3);
    tap("Button_Close");
    run(0.3);
    EXPECT_FALSE(isOpen("NewActiveLayer"));
}
