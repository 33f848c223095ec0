#pragma once
#include "core/Screen.h"

namespace engine {
class Scene;
}

// The battlefield. The battle and its faces are layers of it. Registered as "FlightScene".
class FlightScene : public Screen {
  public:
    FlightScene();
    static engine::Ref<engine::Scene> scene(bool athletic);
    static inline bool bAthletic = false;  // players fight each other

    void rockScence();             // a skill or a ruse has struck
    void addGuildBossDialogue();   // the talk around the first battle
    void addSoloBillBoardLayer();  // the result of a duel, which no server answers

  protected:
    void entered() override;

  private:
    void updateNewGuide();

    bool isStill_ = false;  // no jolt yet
};
