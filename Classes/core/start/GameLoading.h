#pragma once
#include "core/Screen.h"

namespace engine {
class Scene;
}

// The scene between the town and a battle, both ways: a word of advice while the one makes room for the
// other.
class GameLoading : public Screen {
  public:
    static void SwicthToFlight(bool athletic);  // players fight each other
    static void SwicthToGameScene();
    static engine::Ref<engine::Scene> scene();
    GameLoading();

  protected:
    void shown() override;

  private:
    static void DoLoading();
    void showArmy();
    void goOn();
    void runToFlightScene();
    void runToGameScene();
    void enterGame();

    static inline bool bIsAthlet = false;  // until the battle has begun
    int tries_ = 0;
};
