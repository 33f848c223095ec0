/*
 * Runs the mission board: a row of slots on one side, the details of the selected one on the
 * other. Replies are filed into tasks_ by slot, and refreshShow then draws everything from there.
 * A clock ticks each second, ends waits that are over and redraws what still waits. The buttons
 * act on selected_, either by sending a request for that slot or by leading to the place where the
 * task is done.
 */
#include "activity/tasks/NewMission.h"

#include <algorithm>

#include "battle/FinalCampaignLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Town.h"
#include "core/TownMarks.h"
#include "data/ActivityRows.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "items/RewardArrival.h"

using namespace engine;

namespace {

constexpr int longestWait = 300;  // that is shown and paid for
// The qualities that have a frame picture of their own in the cell; with another quality none of
// them shows.
constexpr int frames[] = {2, 4, 7};
// The numbers are matched against data3 of the task table, so the order must stay: inCampaign is 1
// and guild is 6.
enum Kind { inCampaign = 1, training, beasts, market, forge, guild };

const RoleTaskDetail* rowOf(const RoleTask& task) {
    // The allocation id names the row in the table, while taskid is the slot on the board. The
    // result is null if the table has no such row.
    return CLoadXml::GetXml()->getRoleTaskById(task.taskallocationid());
}

bool waits(const RoleTask& task) { return task.status() == RoleTask::AWAIT_REFRESH_STATUS; }
// Falls below 0 once the time is over, so whoever shows it has to clamp it.
int secondsLeft(const RoleTask& task) { return task.refreshtime() - GamePlayer::GameTime(); }

// The next task is there when the time is over; the server isn't asked.
bool endWait(RoleTask& task) {
    // True only when the status really changes, which tells countDown that a full redraw is due.
    if (!waits(task) || secondsLeft(task) > 0) return false;
    task.set_status(RoleTask::NOT_REACHED_STATUS);
    return true;
}

void showRewards(Widget* parent, int task) {
    const std::vector<Reward> rewards = NewMission::rewardsOf(task);
    for (size_t i = 0; i < 2; ++i) {
        const std::string name = "ImageView_Get" + itostr(static_cast<int>(i) + 1);
        // With a single reward the second picture is hidden, so nothing of an earlier task stays
        // visible.
        engine::setVisible(parent, name, i < rewards.size());
        if (i < rewards.size()) rewards[i].showIn(engine::widget(parent, name));
    }
}

}  // namespace

// ---- What a task is

std::vector<Reward> NewMission::rewardsOf(int task) {
    const RoleTaskDetail* row = CLoadXml::GetXml()->getRoleTaskById(task);
    if (!row) return {};
    std::vector<Reward> rewards = Reward::list(Reward::item, row->data9);
    rewards.push_back({Reward::coin, 0, row->data10});
    rewards.push_back({Reward::gold, 0, row->data11});
    rewards.push_back({Reward::energy, 0, row->data12});
    // Empty rewards go before the cut to two. One item, no coin, 50 gold and 5 energy leave the
    // item and the gold; without the item, gold and energy would stay.
    std::erase_if(rewards, [](const Reward& reward) { return reward.count <= 0; });
    if (rewards.size() > 2) rewards.resize(2);
    return rewards;
}

std::string NewMission::targetOf(const RoleTask& task) {
    const RoleTaskDetail* row = rowOf(task);
    if (!row) return "";
    if (row->data3 != inCampaign) return row->data15;
    constexpr int normal = 1228, legend = 1229;
    // The stage number holds chapter and difficulty: 3205 gives 3205 / 100 % 10 = 2, the legend
    // label, and the chapter is looked up under 3205 / 1000 + 1000 = 1003.
    const int stage = task.hurdleid(), difficulty = stage / 100 % 10;
    const CLoadXml* tables = CLoadXml::GetXml();
    const NEWMAP_DATA* chapter = tables->GetNewMapDataForBuildId(stage / 1000 + 1000, difficulty);
    const FLIGHTLEVEL_CONF* data = tables->GetFlightLevelData(stage);
    if (!chapter || !data) return "";
    const std::string label = difficulty == 1   ? GameApi::GetString(normal)
                              : difficulty == 2 ? GameApi::GetString(legend)
                                                : "";
    return chapter->data2 + "-" + stageName(*data) + "(" + label + ")";
}

int NewMission::speedUpPrice(int secondsLeft) {
    // Two for each full minute and two on top: 0 to 59 seconds cost 2, 60 cost 4, 150 cost 6, and
    // 299 already cost the 10 at which the price stops.
    return secondsLeft >= longestWait ? 10 : 2 * (std::max(secondsLeft, 0) / 60 + 1);
}

NewMission::NewMission() : DailyScreen("NewMission", "ReqShowTaskMsg") {
    load("ui/NewVersionUI/NewMission.json");
    onClick("Button_Close", &NewMission::onClose);
    onClick("Button_Reset", &NewMission::onReset);
    onClick("Button_Go", &NewMission::onGo);
    onClick("Button_GetReward", &NewMission::onGetReward);
    onClick("Button_SpeedUp", &NewMission::onSpeedUp);
    for (int slot = 1; slot <= slots; ++slot) {
        Widget* cell = widget("ImageView_Cell" + itostr(slot));
        if (!cell) continue;
        // onCellSelect reads the slot from this tag.
        cell->setTag(slot);
        cell->setTouchEnabled(true);
        cell->onClick(this, &NewMission::onCellSelect);
    }
    popUp();
    every("clock", 1, [this] { countDown(); });
}

// ---- What the server says

void NewMission::setShowTaskMsg(const RespShowTaskMsg& reply) {
    for (const RoleTask& task : reply.task()) file(task);
    // Kept within 0 and rewardsADay, so the number of rewards left can't fall below 0 on the
    // screen.
    collected_ = std::clamp(reply.todaygetrewardtimes(), 0, rewardsADay);
    refreshShow();
}

void NewMission::setGetTaskRewardMsg(const RespGetTaskRewardMsg& reply) {
    collected_ = std::min(collected_ + 1, rewardsADay);
    // Energy also grows by itself: the total doesn't tell what the task gave.
    for (const Reward& reward : rewardsOf(selected().taskallocationid())) {
        // Has to run before setSlot: filing the reply replaces a task in tasks_, and with it the
        // table row from which the rewards are read.
        if (reward.kind == Reward::energy) RewardArrival::show(reward);
    }
    setSlot(reply.task());
}

void NewMission::setSlot(const RoleTask& task) {
    file(task);
    refreshShow();
}

void NewMission::file(const RoleTask& task) {
    // Slots count from 1 and the array from 0; a task for any other slot is dropped.
    if (task.taskid() < 1 || task.taskid() > slots) return;
    RoleTask& slot = tasks_[static_cast<size_t>(task.taskid() - 1)];
    slot = task;
    // A wait that ran out before the reply came is ended at once, so the board doesn't first show
    // it as waiting.
    endWait(slot);
}

// ---- The board

void NewMission::refreshShow() {
    for (int slot = 1; slot <= slots; ++slot) showCell(slot);
    refreshRightZone();
    TownMarks::getInstance()->setMainTipShow(MAIN_UI_TASK, !isTimeLimit() && !hasGotAll());
}

void NewMission::showCell(int slot) {
    Widget* cell = widget("ImageView_Cell" + itostr(slot));
    const RoleTask& task = tasks_[static_cast<size_t>(slot - 1)];
    const RoleTaskDetail* row = rowOf(task);
    if (!cell) return;
    engine::setVisible(cell, "Panel_Select", slot == selected_);
    engine::setVisible(cell, "Panel_ShowTime", waits(task));
    engine::setVisible(cell, "Panel_GetAble", task.status() == RoleTask::CAN_GET_STATUS);
    engine::setVisible(cell, "Panel_Mission", !waits(task) && row);
    if (waits(task)) {
        engine::setText(cell, "Label_Time",
                        NewDateAndTimeUtil::formatDuration(std::max(secondsLeft(task), 0)));
    }
    if (!row) return;
    for (int quality : frames) {
        engine::setVisible(cell, "ImageView_Q" + itostr(quality), quality == row->data5);
    }
    engine::setPicture(cell, "ImageView_MissionIcon", "ui/NewVersionUI/Common/" + row->data4);
    engine::setText(cell, "Label_MissionName", row->data6);
    showRewards(engine::widget(cell, "Panel_Mission"), row->data1);
}

void NewMission::refreshRightZone() {
    const RoleTask& task = selected();
    const RoleTaskDetail* row = rowOf(task);
    setEnabled("Panel_MissionDetail", !waits(task) && row);
    // The cells have a Panel_ShowTime too, so this one is searched for under ImageView_Right only.
    Widget* waiting = engine::widget(widget("ImageView_Right"), "Panel_ShowTime");
    if (waiting) waiting->setEnabled(waits(task));
    if (waits(task)) {
        // With 400 seconds left this panel shows 300 and the price for 300, which is 10.
        const int left = std::clamp(secondsLeft(task), 0, longestWait);
        engine::setText(waiting, "Label_RestTime", NewDateAndTimeUtil::formatDuration(left));
        engine::setText(waiting, "Label_YB", "x" + itostr(speedUpPrice(left)));
        return;
    }
    if (!row) return;
    Widget* detail = widget("Panel_MissionDetail");
    const bool ready = task.status() == RoleTask::CAN_GET_STATUS;
    // Exactly one of the two buttons is on, depending on whether the reward can be taken.
    setEnabled("Button_Go", !ready);
    setEnabled("Button_GetReward", ready);
    engine::setText(detail, "Label_MissionName", row->data6);
    engine::setText(detail, "Label_Discribe", row->data7);
    // The difficulty has a line of its own.
    engine::setText(detail, "Label_Action", row->data14 + replace_all(targetOf(task), "(", "\n("));
    engine::setText(detail, "Label_Progress", itostr(task.curprogress()) + "/" + itostr(row->data8));
    engine::setText(detail, "Label_RestTime", itostr(rewardsADay - collected_) + " / " + itostr(rewardsADay));
    showRewards(detail, row->data1);
}

void NewMission::countDown() {
    bool changed = false;
    // The |= calls endWait for each task even after one has changed; a short-circuiting || would
    // leave a second wait that ends in the same second for the next tick.
    for (RoleTask& task : tasks_) changed |= endWait(task);
    if (changed) return refreshShow();
    for (int slot = 1; slot <= slots; ++slot) {
        if (waits(tasks_[static_cast<size_t>(slot - 1)])) showCell(slot);
    }
    // The details show the same countdown, but need a redraw only while the selected slot is
    // waiting.
    if (waits(selected())) refreshRightZone();
}

bool NewMission::hasGotAll() const {
    // True as soon as no reward is ready to be taken, even if tasks are still open or waiting.
    return std::ranges::none_of(
        tasks_, [](const RoleTask& task) { return task.status() == RoleTask::CAN_GET_STATUS; });
}

// ---- Buttons

void NewMission::onCellSelect(Widget* touched) {
    GameApi::playEffect(Sound::click);
    // From here on the details and the requests go by this slot.
    selected_ = touched->tag();
    refreshShow();
}

void NewMission::onGo() {
    GameApi::playEffect(Sound::click);
    Town* town = Town::getInstance();
    const RoleTaskDetail* row = rowOf(selected());
    if (!town || !row) return;
    // removeFromParent may give up the last other reference to the board. This one keeps it alive
    // until the method is done.
    Ref<NewMission> self(this);
    // Whoever is refused there stays at the board.
    const auto leaveFor = [this](SettingName gate) {
        // The board closes only if the gate is reached; the town is called in either case.
        if (Town::isReached(gate)) removeFromParent();
    };
    switch (row->data3) {
        case inCampaign: return FinalCampaignLayer::OnStage(selected().hurdleid());
        case training: return town->OnTrainingHallMission();
        case forge: return town->OnStrongMission();
        case beasts: leaveFor("Grade_four_images_open_array"); return town->OnAltar();
        case market: removeFromParent(); return town->OnMarket();
        case guild: leaveFor("Legion_turned_rating"); return town->OnGuild();
    }
}

void NewMission::send(const char* request) {
    GameApi::playEffect(Sound::click);
    // The three requests have the same single field.
    ReqGetTaskRewardMsg slot;
    // The name passed in decides what the server is asked for; the message itself carries just the
    // selected slot.
    slot.set_taskid(selected_);
    GameApi::SendMsg(request, &slot);
}

void NewMission::onGetReward() { send("ReqGetTaskRewardMsg"); }
void NewMission::onReset() { send("ReqResetTaskMsg"); }
void NewMission::onSpeedUp() { send("ReqShrinkRefreshTimeMsg"); }

void NewMission::onClose() { dismiss(); }
