#pragma once
#include "core/Screen.h"

class RespTrainingLevelUpMsg;

// The training halls: a general is chosen, and what he has reached in each hall shows and can be raised.
class FinalTrainingHallLayer : public Screen {
  public:
    static engine::Ref<FinalTrainingHallLayer> create() { return engine::make<FinalTrainingHallLayer>(); }
    FinalTrainingHallLayer();

    void OnSelectGen();
    void OnChosenGen(int generalId);
    void OnChosenHall(int hallType);
    void OnClose();

    void RespTrainingLevelUp(const RespTrainingLevelUpMsg& reply);

  private:
    void buildHalls();
    void InitBgView();

    int generalId_ = 0;
};
