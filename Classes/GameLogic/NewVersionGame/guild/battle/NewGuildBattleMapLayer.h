#pragma once
#include "core/Screen.h"

// The nine stages of the guild battle. The whole guild stands before one of them, and wears its soldiers
// down.
class NewGuildBattleMapLayer : public Screen {
  public:
    static engine::Ref<NewGuildBattleMapLayer> create() { return engine::make<NewGuildBattleMapLayer>(); }
    NewGuildBattleMapLayer();

    void initMap(int stage, int soldiers, int allSoldiers);
    void reconnected() override;
    void onBtnLevel(int stage);
    void onBtnHurtRank();
    void onBtnBack();

  private:
    void showStage(int stage, int current);
    void showSoldiers(engine::Widget* stage, int percent);
    void addSoldierRationLabel(engine::Widget* stage, int percent);

    // ---- Before the battle and after it the stages lie under a veil.
    void initPrepareMap();
    void startClocks();
    void updateRemainTimeToStart(int start);
    void updateRemainTimeToEnd(int end);
    void setVeil(bool visible);
    void clickClose();

    int soldiers_ = 0;  // that the stage has left
};

// In whole percent; 0 of none.
int soldierPercent(int part, int whole);
