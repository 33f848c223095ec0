#pragma once
#include "core/Screen.h"
#include "items/Reward.h"

// The moment in which something is won: it is set down in front of everything, with its name and its sound,
// and goes by itself or with the next touch, which reaches what lies below.
class RewardArrival : public Screen {
  public:
    // What is won in the same moment stands side by side. Nothing happens for a count below 1.
    static void show(const Reward& reward);
    RewardArrival();

  private:
    void add(const Reward& reward);
    void go();

    engine::Widget* row_ = nullptr;
    bool complete_ = false, goes_ = false;
};
