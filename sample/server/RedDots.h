#pragma once
#include "msg/KqMPushRedDotStatus.pb.h"
#include "Player.h"

// Where something waits for the player. The game hears of it soon after entering, and whenever something new
// waits. One line in the file of its feature:
//
//     const RedDot dot{RespPushRedDotStatus::HAS_TASK_REWARD, [](Player& player) { return … }};
struct RedDot {
    using Test = bool (*)(Player&);
    RedDot(RespPushRedDotStatus::Status code, Test waits);
};
