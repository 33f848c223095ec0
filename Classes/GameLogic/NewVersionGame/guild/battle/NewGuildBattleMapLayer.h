#pragma once
#include "GameLogic/NewVersionGame/guild/GuildPopup.h"

// The nine stages of the guild battle. The whole guild stands before one of them, and wears its soldiers
// down.
class NewGuildBattleMapLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildBattleMapLayer> create() { return engine::make<NewGuildBattleMapLayer>(); }
    NewGuildBattleMapLayer();

    void initMap(int stage, int soldiers, int allSoldiers);
    void onBtnLevel(int stage);

  private:
    void showStage(int stage, int current);
    void showSoldiers(engine::Widget* stage, int percent);
    void countDown();

    int soldiers_ = 0;  // that the stage has left
};

// In whole percent; 0 of none.
int soldierPercent(int part, int whole);
