/*
 * Works out the state of activity tasks and shows each in a row. stateOf() is the single source
 * for that state: the buttons of a row and the search for claimable rewards both rest on it.
 * showTask() may be called again for the same row to renew progress and buttons, while the rewards
 * are laid out only the first time.
 */
#include "activity/centre/ActivityTasks.h"

#include <algorithm>
#include <cmath>

#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "items/HeldTip.h"
#include "msg/KqMActivity.pb.h"

using namespace engine;

ActivityTaskState stateOf(const VActivityTaskInfo& task) {
    // Progress is checked first, so the rewarded flag counts only once the goal is reached.
    if (task.currentvalue() < task.targetvalue()) return ActivityTaskState::running;
    return task.isrewarded() ? ActivityTaskState::claimed : ActivityTaskState::claimable;
}

bool hasClaimable(const VActivityInfo& activity) {
    constexpr int timed = 2;  // others show no tasks
    // Tasks of another type are never reported, as the player would find no button for them.
    return activity.activitytype() == timed &&
           std::ranges::any_of(activity.taskinfolist(), [](const VActivityTaskInfo& task) {
               return stateOf(task) == ActivityTaskState::claimable;
           });
}

bool hasClaimable(const RespActivityListMsg& list) {
    const bool found = std::ranges::any_of(
        list.activitylist(), [](const VActivityInfo& activity) { return hasClaimable(activity); });
    // Set in both cases, so calling this also puts the dot out once nothing is left to claim.
    SpiritManager::getSpiritManager()->setActivityReward(found);
    return found;
}

std::vector<Reward> rewardsOf(const VActivityTaskInfo& task) {
    constexpr size_t places = 3;
    std::vector<Reward> rewards;
    // Gold, coin and the general come first and can fill all three places; items get what remains.
    if (task.rewardgold() != 0) rewards.push_back({Reward::gold, 0, task.rewardgold()});
    if (task.rewardmoney() != 0) rewards.push_back({Reward::coin, 0, task.rewardmoney()});
    if (const VGenSoul& who = task.rewardgen(); who.genid() != 0) {
        rewards.push_back(
            {who.type() == VGenSoul::GEN ? Reward::general : Reward::souls, who.genid(), who.num()});
    }
    // The best items stand last.
    for (int i = task.rewarditems_size(); i > 0 && rewards.size() < places; --i) {
        const VRewardItem& item = task.rewarditems(i - 1);
        rewards.push_back({Reward::item, item.itemid(), item.itemcount()});
    }
    return rewards;
}

namespace {

// A long description becomes smaller, to stay off its bar.
void describe(Widget* row, const std::string& text) {
    constexpr float room = 60, largest = 24, smallest = 14;
    const auto label = dynamic_cast<Label*>(widget(row, "Label_Desc"));
    if (!label) return;
    label->setText(text);
    TextStyle style = label->style();
    // Each call starts from the largest size again, so a row that gets a shorter text grows back.
    // Sizes go 24, 22 and so on to 14, with line heights from 28 down; the height is read after
    // setStyle(), as it depends on the style. A text too long even at 14 stays at 14.
    for (style.size = largest; style.size >= smallest; style.size -= 2) {
        style.lineHeight = style.size * 7 / 6;
        label->setStyle(style);
        if (label->size().height <= room) return;
    }
}

}  // namespace

void showTask(Screen* screen, Widget* row, const VActivityTaskInfo& task) {
    LOG_DEBUG("task %d: %d of %d", task.taskid(), task.currentvalue(), task.targetvalue());
    describe(row, task.taskdesc());
    setText(row, "Label_CurNum", itostr(task.currentvalue()) + "/" + itostr(task.targetvalue()));
    setPercent(row, "LoadingBar_progress", std::trunc(percentOf(task.currentvalue(), task.targetvalue())));

    const ActivityTaskState state = stateOf(task);
    // Exactly one of the three is enabled, as a task has one state.
    setEnabled(row, "ImageView_Not_Ok", state == ActivityTaskState::running);
    setEnabled(row, "ImageView_Geted", state == ActivityTaskState::claimed);
    setEnabled(row, "Button_Get_Reward", state == ActivityTaskState::claimable);

    Widget* content = widget(row, "Panel_Content");
    // For the same reason a row must stay with its task: given another one, it would keep the old
    // rewards.
    if (!content || !content->children().empty()) return;  // a task's rewards stay
    const std::vector<Reward> rewards = rewardsOf(task);
    if (rewards.empty()) LOG_DEBUG("+++++++++++Activity Error++++++++++");
    // One stands in the middle, two stand apart, three fill the row.
    constexpr float places[3][3] = {{1.f / 3}, {1.f / 7, 3.f / 5}, {0, 1.f / 3, 2.f / 3}};
    // The table's row is the number of rewards less one, which holds because rewardsOf() gives at
    // most three and an empty list never enters the loop. In a panel 350 wide, two rewards stand
    // at 50 and 210.
    for (size_t i = 0; i < rewards.size(); ++i) {
        Ref<Widget> slot = layouts::load("ui/NewVersionUI/NewGameActivityAwardItem.json");
        if (!slot) return;
        rewards[i].showIn(slot);
        slot->setPosition(places[rewards.size() - 1][i] * content->size().width, 0);
        showTipWhileHeld(screen, slot, rewards[i]);
        content->addChild(slot);
    }
}
