#pragma once
#include <vector>

#include "items/Reward.h"

class RespActivityListMsg;
class Screen;
class VActivityInfo;
class VActivityTaskInfo;

// The tasks of a timed activity: progress towards a goal, and a reward that is claimed once.
enum class ActivityTaskState { running, claimable, claimed };

ActivityTaskState stateOf(const VActivityTaskInfo& task);
bool hasClaimable(const VActivityInfo& activity);    // on the page of a timed activity
bool hasClaimable(const RespActivityListMsg& list);  // and tells the town's red dot

// The three that find room in a row.
std::vector<Reward> rewardsOf(const VActivityTaskInfo& task);
// Fills a row; held rewards show on the screen what they are.
void showTask(Screen* screen, engine::Widget* row, const VActivityTaskInfo& task);
