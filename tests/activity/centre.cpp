/*
 * Tests the activity centre with the test in the server's part: it builds a list of activities,
 * opens the page with it, taps, checks which requests went out and tells the replies. The list
 * stays in the test's hands, so a change on the server is played by altering it and telling it
 * again. Other tests set the clock to try the feasts and the world boss, or call the helpers
 * behind the page directly.
 */
#include "activity/centre/ActivityTasks.h"
#include "activity/centre/DailyOffers.h"
#include "activity/centre/NewGameActivity.h"
#include "boss/SpiritManager.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/ui/LoadingBar.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMActivity.pb.h"
#include "msg/KqMGetEnergy.pb.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

class Centre : public TownStage {
  protected:
    void open(const RespActivityListMsg& list) {
        // The town is entered only once, so a test can open the centre several times.
        if (!FinalMainLayer::getInstance()) enter();
        FinalMainLayer::getInstance()->OnActivity();
        tell("ReqActivityListMsg", list);
        run(0.3);
    }
    static VActivityInfo& add(RespActivityListMsg& list, int id, int type) {
        VActivityInfo& activity = *list.add_activitylist();
        activity.set_activityid(id);
        activity.set_activitytype(type);
        activity.set_activityname("活動" + std::to_string(id));
        activity.set_endtimeinfo("今日");
        activity.set_res("open_pub.png");
        return activity;
    }
    static void addTask(VActivityInfo& activity, int id, int value, int goal, bool rewarded) {
        VActivityTaskInfo& task = *activity.add_taskinfolist();
        task.set_taskid(id);
        task.set_taskdesc("任務");
        task.set_currentvalue(value);
        task.set_targetvalue(goal);
        task.set_isrewarded(rewarded);
        task.set_rewardgold(5);
    }
    static std::string rows() {
        std::string all;
        // Tags in the order of the children, each with a space after it, as in "1 3 ".
        for (const auto& row : find("ScrollView_Select")->children()) all += std::to_string(row->tag()) + " ";
        return all;
    }
    static bool shows(const char* row, const char* widget) {
        // Looks only inside the row, since rows have widgets of the same names.
        Node* node = find(row)->find(widget);
        return node->isVisible() && node->isEnabled();
    }
};

}  // namespace

TEST_F(Centre, ClaimsShowInPlaceAndInTheMarks) {
    RespActivityListMsg list;
    // Holds a backslash with an n as well as a real line break; both must show as line breaks.
    add(list, 1, 1).set_noticeinfo("一\\n二\n三");
    // This reference outlives the adding of further activities, because a repeated message field
    // keeps its elements in place when it grows.
    VActivityInfo& war = add(list, 2, 2);
    add(list, 3, 1);
    addTask(add(list, 4, 2), 41, 0, 0, true);  // a goal of nothing
    add(list, 5, 9);                           // neither a notice nor timed
    // Of the tasks 20 to 25 only 24 has reached its goal, 7 of 7; the others stand at 3.
    for (int id = 20; id < 26; ++id) addTask(war, id, id == 24 ? 7 : 3, 7, false);
    open(list);
    // Type 1 goes to the page of notices and type 2 to the other tab; activity 5 with type 9 shows
    // on neither.
    EXPECT_EQ(rows(), "1 3 ");
    EXPECT_EQ(textOf("Label_Acitvity_Word"), "一\n二\n三");
    EXPECT_TRUE(find("ImageView_Mark2")->isVisible());

    tap("Button_Latest_Activity");
    run(0.1);
    EXPECT_EQ(rows(), "2 4 ");
    EXPECT_TRUE(shows("NewGameActivityItem_2", "ImageView_Mark"));
    EXPECT_TRUE(shows("NewGameActivityOption_20", "ImageView_Not_Ok"));
    EXPECT_TRUE(shows("NewGameActivityOption_24", "Button_Get_Reward"));
    // Remembered from before the claim, to be compared once the new list has come.
    const float place = find("NewGameActivityOption_24")->worldBounds().y;
    const Rect button = find("NewGameActivityOption_24")->find<Widget>("Button_Get_Reward")->worldBounds();
    touch::began(0, {button.x + 20, button.y + 20});
    touch::ended(0, {button.x + 20, button.y + 20});
    const auto request = sent<ReqActivityAwardMsg>();
    EXPECT_EQ(request.taskid(), 24);

    RespActivityAwardMsg award;
    award.set_status(RespActivityAwardMsg::REWARD_SUCCESS);
    award.set_gold(5);
    tell("ReqActivityAwardMsg", award);
    EXPECT_TRUE(isAsked("ReqActivityListMsg"));
    // Index 1 is activity 2, and index 4 in it is task 24, as the tasks count from 20.
    list.mutable_activitylist(1)->mutable_taskinfolist(4)->set_isrewarded(true);
    tell("ReqActivityListMsg", list);
    EXPECT_TRUE(shows("NewGameActivityOption_24", "ImageView_Geted"));
    EXPECT_EQ(find("NewGameActivityOption_24")->worldBounds().y, place) << "the list stays where it was";
    // The claimed task was the only one waiting: 41 already has its reward, and the rest of
    // activity 2 is unfinished.
    EXPECT_FALSE(find("ImageView_Mark2")->isVisible());
    EXPECT_FALSE(SpiritManager::getSpiritManager()->getActivityReward());

    // News of a reward, while an older list is open.
    SpiritManager::getSpiritManager()->setActivityReward(true);
    // Changing to the notices fetches nothing; it is the tab with the rewards that asks for a new
    // list and lowers the flag.
    tap("Button_Activity_Notice");
    EXPECT_FALSE(isAsked("ReqActivityListMsg"));
    tap("Button_Latest_Activity");
    EXPECT_TRUE(isAsked("ReqActivityListMsg"));
    EXPECT_FALSE(SpiritManager::getSpiritManager()->getActivityReward());
    tell("ReqActivityListMsg", list);

    // Tasks follow each other: each stands in a place of its own.
    list.mutable_activitylist(1)->mutable_taskinfolist()->DeleteSubrange(0, 1);
    // The percentage must survive large values: 50,000,000 times 100 is beyond 32 bits. The exact
    // share is 71.4, shown as 71.
    addTask(*list.mutable_activitylist(1), 26, 50'000'000, 70'000'000, false);
    tell("ReqActivityListMsg", list);
    EXPECT_EQ(find("NewGameActivityOption_26")->find<LoadingBar>("LoadingBar_progress")->percent(), 71);
    EXPECT_FALSE(find("NewGameActivityOption_20"));
    EXPECT_FALSE(
        find("NewGameActivityOption_26")->bounds().intersects(find("NewGameActivityOption_25")->bounds()));

    // The activity that was chosen is over.
    list.mutable_activitylist()->DeleteSubrange(1, 1);
    tell("ReqActivityListMsg", list);
    EXPECT_EQ(rows(), "4 ");
    EXPECT_TRUE(shows("NewGameActivityOption_41", "ImageView_Geted"));
}

TEST_F(Centre, AClaimShowsAtOnceWhateverBecomesOfTheNextList) {
    RespActivityListMsg list;
    addTask(add(list, 1000, 2), 7, 3, 3, false);
    // Its finished task must not light the mark either, which is checked after the claim below.
    addTask(add(list, 3, 3), 8, 3, 3, false);  // shown on no page
    open(list);
    tap("Button_Latest_Activity");
    run(0.1);
    tap("Button_Get_Reward");
    RespActivityAwardMsg award;
    award.set_status(RespActivityAwardMsg::REWARD_SUCCESS);
    award.set_gold(5);
    tell("ReqActivityAwardMsg", award);
    // Checked before another list is told: the reply to the claim is enough to change the row and
    // the mark.
    EXPECT_TRUE(shows("NewGameActivityOption_7", "ImageView_Geted"));
    EXPECT_FALSE(find("ImageView_Mark2")->isVisible());
    // This list is the old one, in which the task still counts as unclaimed.
    tell("ReqActivityListMsg", list);

    // Its id is that of the feast.
    tap("Button_Every_Activity");
    EXPECT_TRUE(find("Button_Get_Power"));
    EXPECT_FALSE(find("NewGameActivityOption_7"));
    asked();
    // After a reconnection the list is asked for again, and once it is there, the feast's state
    // too, as the feast is the row on show.
    player->tellReconnected();
    EXPECT_TRUE(isAsked("ReqActivityListMsg"));
    tell("ReqActivityListMsg", list);
    EXPECT_TRUE(isAsked("ReqGetEnergyInfoMsg"));
}

TEST_F(Centre, TheChosenRowIsInViewWhenItsTabComesBack) {
    RespActivityListMsg list;
    for (int id = 1; id <= 12; ++id) add(list, id, 1);
    open(list);
    auto rows = dynamic_cast<ScrollView*>(find("ScrollView_Select"));
    // The eleventh of twelve rows must be scrolled to before it can be tapped.
    rows->scrollToBottom();
    tap("NewGameActivityItem_11");
    tap("Button_Latest_Activity");
    tap("Button_Activity_Notice");
    const Rect row = find("NewGameActivityItem_11")->worldBounds(), view = rows->worldBounds();
    // A point 5 from the left edge at half the row's height has to lie in the view; the row need
    // not be wholly inside.
    EXPECT_TRUE(view.contains({row.x + 5, row.y + row.height / 2}));
    EXPECT_TRUE(shows("NewGameActivityItem_11", "ImageView_Selected"));
}

TEST(ActivityTasks, ShowThreeOfTheirRewards) {
    VActivityTaskInfo task;
    task.set_rewardgold(50);
    for (int item : {30001, 30002, 30003}) {
        VRewardItem& reward = *task.add_rewarditems();
        reward.set_itemid(item);
        // The count repeats the last digit of the id, so 30002 comes twice and can be told by its
        // count.
        reward.set_itemcount(item % 10);
    }
    const std::vector<Reward> shown = rewardsOf(task);
    ASSERT_EQ(shown.size(), 3u);
    // Gold comes first, then the items from the last one backwards: 30003, then 30002 with its
    // count of 2. For 30001 no place is left.
    EXPECT_EQ(shown[0].kind, Reward::gold);
    EXPECT_EQ(shown[1].id, 30003);
    EXPECT_EQ(shown[2].count, 2);
}

TEST_F(Centre, AGeneralAsARewardIsIntroduced) {
    enter();
    const Ref<Node> tip = Reward{Reward::general, 49, 1}.tip();
    EXPECT_EQ(text(tip, "Label_Description"), CLoadXml::GetXml()->GetGenIDConfig(49)->data7);
}

TEST(ActivityTexts, AreCutAtUnderscores) {
    // Both results keep the underscore they are cut at: one runs from the first underscore, the
    // other from the last. With a single underscore they agree, with none both are empty.
    for (auto [text, first, last] :
         {std::tuple("1_20_300", "_20_300", "_300"), {"7_8", "_8", "_8"}, {"9", "", ""}}) {
        EXPECT_EQ(NewGameActivity::getBeforeSecondString(text), first);
        EXPECT_EQ(NewGameActivity::getFinalSecondString(text), last);
    }
}

TEST_F(Centre, FeastsGiveEnergyAtTheirHours) {
    const auto at = [](const char* time) { return NewDateAndTimeUtil::parseTime(time); };
    const struct {
        const char* time;
        bool inTown, inCentre;
        int next;
    } cases[] = {{"11:59:59", false, false, 1}, {"12:00:00", true, true, 1}, {"14:00:00", true, false, 1},
                 {"14:00:01", false, false, 2}, {"20:00:00", true, true, 2}, {"20:00:01", false, false, 1}};
    for (auto [time, inTown, inCentre, next] : cases) {
        SCOPED_TRACE(time);
        EXPECT_EQ(NewGameActivity::isInPhysicPowerTakeTime(static_cast<int>(at(time))), inTown);
        EXPECT_EQ(feasts::isOpen(at(time)), inCentre);
        EXPECT_EQ(feasts::next(at(time)), next);
    }

    // Sets the clock before the page opens. The call of `asked` just before the last tap keeps the
    // page's own requests apart from those of the tap.
    const auto visit = [&](const char* time) {
        player->synchronizeClock(static_cast<int>(at(time)));
        open({});
        tap("Button_Every_Activity");
        tell("ReqGetEnergyInfoMsg", RespGetEnergyInfoMsg());
        asked();
        tap("Button_Get_Power");
    };
    visit("11:00:00");
    EXPECT_TRUE(asked().empty());
    EXPECT_EQ(tip(), "未到開宴時辰");
    // The first page has to go, so that the second visit opens a new one at its own hour.
    player->GetRegisterLayer("NewGameActivity")->removeFromParent();

    // This state lives in the manager and not in the page, so closing the page doesn't reset it.
    SpiritManager::getSpiritManager()->m_iFeastEnergyState = 0;
    visit("13:00:00");
    EXPECT_TRUE(isAsked("ReqGetEnergyMsg"));
    EXPECT_TRUE(shows("NewGameActivityItem_1000", "ImageView_Mark"));
    RespGeteEnergyMsg fed;
    fed.set_countenergy(96);
    asked();
    tell("ReqGetEnergyMsg", fed);
    EXPECT_TRUE(isAsked("ReqGetEnergyInfoMsg"));
    EXPECT_EQ(player->GetRole()->energy(), 96);
    EXPECT_TRUE(find("ImageView_Get_Power")->isVisible());
    EXPECT_FALSE(shows("NewGameActivityItem_1000", "ImageView_Mark"));
    // The page follows the clock.
    player->synchronizeClock(static_cast<int>(at("14:00:01")));
    run(0.2);
    EXPECT_FALSE(find("ImageView_Get_Power")->isVisible());
    EXPECT_TRUE(find("On_ImageView_Power_Time2")->isVisible());
}

TEST_F(Centre, TheWorldBossWaitsForThoseWhoCanFightIt) {
    enter();
    player->synchronizeClock(static_cast<int>(NewDateAndTimeUtil::parseTime("13:10:00")));
    const long now = GamePlayer::GameTime();
    EXPECT_TRUE(worldBoss::waits(now));
    EXPECT_TRUE(NewGameActivity::isCurSpiritChallengeTime());
    EXPECT_FALSE(worldBoss::waits(NewDateAndTimeUtil::parseTime("13:30:01")));
    player->GetRole()->set_level(17);
    // The hour is the same as in the first check, so it is the level of 17 that makes the
    // difference.
    EXPECT_FALSE(worldBoss::waits(now));
    open({});
    tap("Button_Every_Activity");
    tell("ReqGetEnergyInfoMsg", RespGetEnergyInfoMsg());
    tap("NewGameActivityItem_1001");
    asked();
    // Below level 18 the button gives only the tip: the page stays open and nothing is sent.
    tap("Button_119");
    EXPECT_EQ(tip(), "主公18級開放");
    EXPECT_TRUE(isOpen("NewGameActivity"));
    EXPECT_TRUE(asked().empty());
}

TEST_F(Centre, AFeastThatALostAnswerGaveIsOver) {
    enter();
    const long noon = NewDateAndTimeUtil::parseTime("12:30:00");
    SpiritManager::getSpiritManager()->m_iFeastEnergyState = SpiritManager::FEAST_ENERGY_WAITS;
    EXPECT_TRUE(feasts::energyWaits(noon));
    // The hour stays the same, so only the player's refreshed data can end the waiting.
    player->refresh(reply);
    EXPECT_FALSE(feasts::energyWaits(noon));
}
