/*
 * Brings up the town's activity, calendar, task, routine, achievement and login screens with
 * made-up server replies and takes pictures of them. A test opens its screen through the hub or by
 * a reply, hands over data with tell, lets the screen settle with run and then calls shoot. All
 * tests but the guide's end by requiring an empty log; the guide's checks how the tutorial index
 * moves instead.
 */
#include "town/look_stage.h"

#include "activity/centre/NewGameActivity.h"
#include "boss/SpiritManager.h"
#include "core/guide/NewGuideManager.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/ui/ScrollView.h"
#include "LogLines.h"
#include "msg/KqMActivity.pb.h"
#include "msg/KqMAttendence.pb.h"
#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMGetEnergy.pb.h"
#include "msg/KqMLoginReward.pb.h"
#include "msg/KqMRoleAchievement.pb.h"
#include "msg/KqMRoleActive.pb.h"
#include "msg/KqMRoleTask.pb.h"
#include "vo/KqVLoginReward.pb.h"

using namespace engine;

namespace {

class ActivityLook : public Look {
  protected:
    // Closing goes through the screen's own button, and 0.4 of running time is given for it to
    // leave before the check.
    void close(const char* screen, const char* button) {
        tap(button);
        run(0.4);
        EXPECT_FALSE(isOpen(screen));
    }
    LogLines log;
    FinalMainLayer* hub = enter();
};

// The result refers to the task inside the activity, so a caller can go on to add rewards. None is
// set here.
VActivityTaskInfo& addTask(VActivityInfo& activity, int id, const char* text, int value, int goal,
                           bool claimed) {
    VActivityTaskInfo& task = *activity.add_taskinfolist();
    task.set_taskid(id);
    task.set_taskdesc(text);
    task.set_currentvalue(value);
    task.set_targetvalue(goal);
    task.set_isrewarded(claimed);
    return task;
}

RespActivityListMsg activities() {
    RespActivityListMsg list;
    int id = 0;
    // Only the first entry names std::tuple; the list's element type is deduced from it and the
    // other braces are converted to that.
    for (auto [name, type, time, picture] :
         {std::tuple("虎牢關告急", 1, "即日起", "open_campaign.png"),
          {"天下英雄共赴軍團招賢大會", 1, "即日起，至下月十五日子時止", "open_guild.png"},
          {"征戰有功", 2, "至本月末", "open_campaign.png"},
          {"廣納賢才", 2, "至本月末", "open_pub.png"}}) {
        VActivityInfo& activity = *list.add_activitylist();
        activity.set_activityid(++id);
        activity.set_activityname(name);
        activity.set_activitytype(type);
        activity.set_endtimeinfo(time);
        activity.set_res(picture);
        activity.set_noticeinfo(
            "董卓屯兵虎牢，天下震動。各路諸侯已在關前會師，只待主公到來。\\n\\n一、每日可挑戰三次。\\n二、"
            "首勝另有厚賞，次日送達郵箱。");
    }
    VActivityInfo& war = *list.mutable_activitylist(2);
    addTask(war, 31, "攻克關卡三處", 3, 3, true).set_rewardmoney(5000);
    // 12 of 10 is past the goal and not yet claimed. This is the row that OfTheCentre presses, and
    // the award there repeats its 50 gold and five of each item.
    VActivityTaskInfo& ready = addTask(war, 32, "攻克關卡十處", 12, 10, false);
    ready.set_rewardgold(50);
    for (int item : {30001, 50010}) {
        VRewardItem& reward = *ready.add_rewarditems();
        reward.set_itemid(item);
        reward.set_itemcount(5);
    }
    VActivityTaskInfo& far = addTask(war, 33, "攻克關卡三十處", 12, 30, false);
    far.mutable_rewardgen()->set_genid(8);
    far.mutable_rewardgen()->set_num(10);
    far.mutable_rewardgen()->set_type(VGenSoul::SOUL);
    VActivityTaskInfo& rich = addTask(war, 35, "全軍團齊心協力，共斬敵將七十萬級", 300000, 700000, false);
    rich.set_rewardmoney(5000000);
    rich.set_rewardgold(1280000);
    VGenSoul& general = *addTask(war, 34, "攻克關卡五十處", 12, 50, false).mutable_rewardgen();
    general.set_genid(7);
    general.set_num(1);
    general.set_type(VGenSoul::GEN);
    addTask(*list.mutable_activitylist(3), 41, "招募武將一名", 1, 1, false).set_rewardgold(20);
    return list;
}

}  // namespace

TEST_F(ActivityLook, OfTheCentre) {
    // The time of day is set before the screen opens, so it doesn't start from the hour at which
    // the test happens to run.
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    SpiritManager::getSpiritManager()->m_iFeastEnergyState = 0;
    hub->OnActivity();
    tell("ReqActivityListMsg", activities());
    run(0.5);
    shoot("activity-notice");
    tap("Button_Latest_Activity");
    run(0.2);
    shoot("activity-latest");
    // Only the width of the frame round the item picture is used. Half of it, with 50 for the
    // other axis, is a point in Panel_Content, which toWorld turns into a touch position.
    const Rect reward = find("NewGameActivityOption_32")->find("ImageView_ItemBg")->parent()->bounds();
    const Vec2 place =
        find("NewGameActivityOption_32")->find("Panel_Content")->toWorld({reward.width / 2, 50});
    // The touch is held while the picture is taken; began and ended are separate calls for that.
    touch::began(0, place);
    run(0.4);
    shoot("activity-held");
    touch::ended(0, place);
    RespActivityAwardMsg won;
    won.set_status(RespActivityAwardMsg::REWARD_SUCCESS);
    won.set_coin(500000);
    won.set_gold(50);
    for (int item : {30001, 50010}) {
        VItem& stack = *won.add_itemlist();
        stack.set_pos(item % 1000);
        stack.set_itemid(item);
        stack.set_num(5);
    }
    won.mutable_vgensoul()->set_genid(8);
    won.mutable_vgensoul()->set_num(100);
    tell("ReqActivityAwardMsg", won);
    // The list comes again after the award, still with task 32 unclaimed, as activities() builds
    // it anew each time.
    tell("ReqActivityListMsg", activities());
    run(0.9);
    shoot("activity-won");
    run(3);
    tap("Button_Every_Activity");
    RespGetEnergyInfoMsg feast;
    tell("ReqGetEnergyInfoMsg", feast);
    run(0.2);
    shoot("activity-feast");
    tap("NewGameActivityItem_1001");
    run(0.2);
    shoot("activity-boss");
    auto centre = findScreen<NewGameActivity>();
    // These methods are called directly, with no reply from the server. No run stands between
    // hiding and the check, so the image must be gone at once.
    centre->UpdateHeroTextImg(1);
    centre->setHeroAnimationVisible();
    shoot("activity-boss-called");
    centre->setHeroAnimationUnvisible();
    EXPECT_FALSE(find("ImageView_Hero_Animation")->isVisible());
    tap("NewGameActivityItem_1000");
    centre->UpdateChickenTextImg(2);
    centre->setChickenAnimationVisible();
    shoot("activity-feast-called");
    centre->setChickenAnimationUnvisible();
    EXPECT_FALSE(find("ImageView_Chicken_Animation")->isVisible());
    close("NewGameActivity", "Button_Activity_Close");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ActivityLook, OfTheCalendar) {
    hub->OnSignIn();
    RespAttendenceInfoMsg month;
    month.set_attendencetimes(11);
    month.set_surplustimes(2);
    month.set_month(11);
    tell("ReqAttendenceInfoMsg", month);
    run(0.5);
    shoot("sign-in");
    tap("NewSignIn_Cell_11");
    run(0.4);
    shoot("sign-in-gold");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ActivityLook, OfTasks) {
    hub->onBtnTask();
    RespShowTaskMsg board;
    board.set_todaygetrewardtimes(3);
    for (int slot = 1; slot <= 6; ++slot) {
        RoleTask& task = *board.add_task();
        task.set_taskid(slot);
        task.set_taskallocationid(slot == 6 ? 8 : slot);
        task.set_hurdleid(1103);
        task.set_curprogress(slot == 2 ? 5 : 1);
        // Slot 2 can be claimed, slot 3 waits for its refresh and the other four are unfinished,
        // so one board shows three states.
        task.set_status(slot == 2   ? RoleTask::CAN_GET_STATUS
                        : slot == 3 ? RoleTask::AWAIT_REFRESH_STATUS
                                    : RoleTask::NOT_REACHED_STATUS);
        // 754 seconds are 12 minutes 34, four different digits for a countdown. Each slot gets the
        // time, though only slot 3 is waiting.
        task.set_refreshtime(GamePlayer::GameTime() + 754);
    }
    tell("ReqShowTaskMsg", board);
    run(0.5);
    shoot("tasks");
    tap("ImageView_Cell3");
    run(0.3);
    shoot("tasks-wait");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ActivityLook, OfRoutines) {
    hub->OnActive();
    RespShowActiveReward day;
    for (int id = 1; id <= 8; ++id) {
        Active& routine = *day.add_activelist();
        routine.set_activeid(id);
        // The remainders mix the cases: id 3 is at 0 of 2, id 1 at 1 of 2, id 4 at 1 of 1 and id 2
        // at 2 of 1, which is over the maximum.
        routine.set_curnum(id % 3);
        routine.set_maxnum(id % 2 + 1);
    }
    for (int box = 1; box <= 4; ++box) {
        ActiveReward& state = *day.add_activerewardlist();
        state.set_rewardid(box);
        state.set_activerewardstatus(box == 1   ? ActiveReward::HAS_BEEN_GET_STATUS
                                     : box == 2 ? ActiveReward::CAN_GET_STATUS
                                                : ActiveReward::NOT_REACHED_STATUS);
    }
    day.set_curactivepoint(24);
    tell("ReqShowActiveReward", day);
    run(0.5);
    shoot("routines");
    tap("Button_Get3");
    run(0.4);
    shoot("routines-box");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ActivityLook, OfAchievements) {
    hub->OnAchievement();
    RespShowAchievementMsg all;
    for (int id : {104, 202, 301, 401, 502, 801, 901}) {
        Achievement& entry = *all.add_achievement();
        entry.set_id(id);
        // The last two digits decide: 104 is at 20 and unfinished, while 202 and 502 are at 10 and
        // can be claimed.
        entry.set_curprogress(id % 100 * 5);
        entry.set_status(id % 100 == 2 ? Achievement::CAN_GET_STATUS : Achievement::NOT_REACHED_STATUS);
    }
    tell("ReqShowAchievementMsg", all);
    run(0.7);
    shoot("achievements");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ActivityLook, OfCards) {
    player->getLoginReward()->set_logincount(2);
    player->getLoginReward()->set_integral(2);
    hub->OnLoginReward();
    run(0.3);
    tap("Button_5");
    RespLoginReward card;
    card.mutable_rewarditem()->set_itemid(30001);
    card.set_rewarditemnum(3);
    card.set_remaincount(1);
    tell("ReqLoginReward", card);
    run(0.3);
    shoot("login-cards");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ActivityLook, OfTheGuide) {
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Open_achievement"));
    // One step of the tutorial: the guide layer must be up at the step named, and a tap on the
    // control must move the index by exactly one. A failed ASSERT_TRUE leaves only this lambda,
    // not the test.
    const auto follow = [&](const char* step, const char* control) {
        run(0.5);
        ASSERT_TRUE(isOpen("SecondGuideLayer_2")) << step;
        EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey(step));
        shoot(std::string("guide-") + step);
        tap(control);
        ComLoadingLayer::RespNetworking(0);
        EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey(step) + 1);
    };
    RespShowAchievementMsg all;
    for (int id : {101, 201, 301, 401}) {
        Achievement& entry = *all.add_achievement();
        entry.set_id(id);
        entry.set_status(id == 101 ? Achievement::CAN_GET_STATUS : Achievement::NOT_REACHED_STATUS);
    }
    follow("Open_achievement", "Button_Achievement");
    tell("ReqShowAchievementMsg", all);
    follow("Receive_achievement", "Button_Get");
    RespGetAchievementMsg claimed;
    claimed.set_achievementid(101);
    claimed.mutable_achievement()->set_id(102);
    tell("ReqGetAchievementMsg", claimed);
    follow("Close_the_achievement", "Button_Close");
    run(0.3);
    follow("Open_daily", "Button_Active");
    // The guide comes from a getter and not from the fixture, so the index is put to -1 rather
    // than left at a step.
    guide->setNewbieGuideIndex(-1);
}

TEST_F(ActivityLook, OfLoginRewards) {
    RespOpenContinueLoginUIMsg days;
    for (int day = 1; day <= 7; ++day) {
        VContinueLogin& entry = *days.add_vcontinuelogins();
        entry.set_days(day);
        entry.set_state(day < 3 ? 1 : day == 3 ? 0 : 2);
    }
    // The hub is not asked for this screen; the reply alone brings it up.
    tell("ReqOpenContinueLoginUIMsg", days);
    run(0.6);
    shoot("login-rewards");
    dynamic_cast<ScrollView*>(find("ScrollView_List"))->scrollToBottom();
    run(0.1);
    shoot("login-rewards-end");
    tap("Button_Detail");
    run(0.4);
    shoot("login-rewards-tip");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
