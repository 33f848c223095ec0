#pragma once
#include "core/Screen.h"
#include "core/tips/TipLayer.h"

class VTraining;

// The halls where the role himself trains, for all of his generals. The town has no way here: each general
// trains for himself, see FinalTrainingHallLayer.
class NewTrainingHallLayer : public Screen {
  public:
    static engine::Ref<NewTrainingHallLayer> create() { return engine::make<NewTrainingHallLayer>(); }
    NewTrainingHallLayer();
    void RespTrainingLevelUp(const VTraining& training);
    void OnClose();

  private:
    void showItem(int hallType);
    void OnShowInfo(int hallType);
};

// What a hall brings, and what its next level takes.
class NewTrainingHallInfoLayer : public TipLayer {
  public:
    static engine::Ref<NewTrainingHallInfoLayer> create() { return engine::make<NewTrainingHallInfoLayer>(); }
    NewTrainingHallInfoLayer();
    void ShowInfo(int hallType, engine::Vec2 offset);

  protected:
    void closed() override;
};
