#pragma once
#include <vector>

#include "core/tips/TipLayer.h"
#include "items/Reward.h"

// What a box of the daily routines holds, and how many points it takes.
class RoutinesTip : public TipLayer {
  public:
    static constexpr int pointsABox = 10;

    static engine::Ref<RoutinesTip> create(int box) { return engine::make<RoutinesTip>(box); }
    static std::vector<Reward> rewardsOf(int box);
    explicit RoutinesTip(int box);
};
