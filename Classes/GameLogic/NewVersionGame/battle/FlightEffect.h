#pragma once
#include <string>

#include "engine/anim/Figure.h"

// An animation that removes itself: after one round, or after a time.
class FlightEffect : public engine::Figure {
  public:
    // On the parent, or on the battlefield when there is none. Tagged there with 1000 and the last digit of
    // its name. None outside a battle.
    static FlightEffect* create(const std::string& name, engine::Vec2 position, const std::string& movement,
                                float scaleX, engine::Node* parent, float scale, float loopSeconds);

    explicit FlightEffect(const std::string& name) : Figure(name) {}

  private:
    void movementEventRemoveFunc(engine::Figure* figure, engine::MovementEvent event,
                                 const std::string& movement);
    void loopMovementEventRemoveFunc();
};
