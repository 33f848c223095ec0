#pragma once
#include "core/Screen.h"

// The name of a ruse crosses the screen while everybody stands still; then the ruse strikes. Registered as
// "FlightSkillLayer".
class FlightSkillLayer : public Screen {
  public:
    static engine::Ref<FlightSkillLayer> create(int ruseSkillId) {
        return engine::make<FlightSkillLayer>(ruseSkillId);
    }
    explicit FlightSkillLayer(int ruseSkillId);

  protected:
    void entered() override;
    void closed() override;

  private:
    void playSkillShowEnd();

    int ruseSkillId_;
};
