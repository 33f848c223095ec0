#pragma once
#include "engine/anim/Figure.h"
#include "engine/ui/Panel.h"

namespace engine {
class Scene;
}

// The story that a new role sees first, in three parts. A touch ends it early.
class GameCutScene : public engine::Panel {
  public:
    static engine::Ref<engine::Scene> scene();

    GameCutScene();

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    void play();
    void playOneMovementCallFunc(engine::Figure* story, engine::MovementEvent event, const std::string& part);
    void onTouch(engine::Widget* here, engine::TouchEvent event);
    void ReplaceToLoginScene();
    void runToGuildBossFlight();

    engine::Figure* story_;
    int part_ = 1;
};
