#pragma once
#include "core/Screen.h"
#include "engine/anim/Figure.h"

namespace engine {
class Scene;
}

// The first picture; leads to the login after three seconds.
class NewSplashScene : public Screen {
  public:
    static engine::Ref<engine::Scene> scene();

    NewSplashScene();

    // For a picture that moves: the splash is over soon after its movement.
    void movementEventFunc(engine::Figure* picture, engine::MovementEvent event, const std::string& movement);

  private:
    void PlaySound();
    void ReplaceToLoginScene();
};
