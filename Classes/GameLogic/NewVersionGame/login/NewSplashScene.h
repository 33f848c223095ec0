#pragma once
#include "core/Screen.h"

namespace engine {
class Scene;
}

// The first picture; leads to the login after three seconds.
class NewSplashScene : public Screen {
  public:
    static engine::Ref<engine::Scene> scene();

    NewSplashScene();

  private:
    void ReplaceToLoginScene();
};
