#pragma once
#include <array>

#include "items/Reward.h"

class Screen;
struct FLIGHTLEVEL_CONF;

// What awaits the player in a stage: its story, who holds it and what he may win. A finger on an enemy or a
// prize shows what it is.
class StageCard {
  public:
    StageCard(Screen* screen, engine::Widget* root);
    void show(const FLIGHTLEVEL_CONF& stage);

  private:
    static constexpr int prizes = 3, enemies = 5;
    void showPrizes(const FLIGHTLEVEL_CONF& stage);
    void showEnemies(const FLIGHTLEVEL_CONF& stage);
    void spread(const char* slot, int shown, int all, float width);

    engine::Widget* root_;
    std::array<Reward, prizes> shown_;
};
