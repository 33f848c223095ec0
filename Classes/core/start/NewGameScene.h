#pragma once
#include "engine/scene/Scene.h"

// The scene of the town: its music and its main screen.
class NewGameScene : public engine::Scene {
  public:
    static engine::Ref<NewGameScene> scene() { return engine::make<NewGameScene>(); }
    NewGameScene();
    ~NewGameScene() override;

  private:
    void AddMainLayer();
};
