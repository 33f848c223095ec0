#pragma once
#include <array>
#include <string>
#include <vector>

#include "activity/DailyScreen.h"
#include "items/Reward.h"
#include "msg/KqMRoleTask.pb.h"

// The task board. Each of its six slots holds a task that the server has drawn; once its reward is taken the
// slot waits for the next one, and gold makes the wait shorter.
class NewMission : public DailyScreen {
  public:
    static constexpr int slots = 6, rewardsADay = 20;

    static engine::Ref<NewMission> create() { return engine::make<NewMission>(); }
    static std::vector<Reward> rewardsOf(int task);  // the two that are shown
    static std::string targetOf(const RoleTask& task);
    static int speedUpPrice(int secondsLeft);
    NewMission();

    // What the server says; the stores have it already.
    void setShowTaskMsg(const RespShowTaskMsg& reply);
    void setGetTaskRewardMsg(const RespGetTaskRewardMsg& reply);
    void setResetTaskMsg(const RespResetTaskMsg& reply) { setSlot(reply.task()); }
    void setShrinkRefreshTimeMsg(const RespShrinkRefreshTimeMsg& reply) { setSlot(reply.task()); }

    void onCellSelect(engine::Widget* touched);
    void onGo();
    void onGetReward();
    void onReset();
    void onSpeedUp();
    void onClose();

  private:
    void file(const RoleTask& task);
    void setSlot(const RoleTask& task);  // has changed
    RoleTask& selected() { return tasks_[static_cast<size_t>(selected_ - 1)]; }
    void send(const char* request);
    void refreshShow();
    void showCell(int slot);
    void refreshRightZone();
    void countDown();
    bool hasGotAll() const;  // no reward waits
    bool isTimeLimit() const { return collected_ >= rewardsADay; }

    std::array<RoleTask, slots> tasks_;
    int selected_ = 1;
    int collected_ = 0;  // rewards taken today
};
