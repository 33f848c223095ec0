#pragma once
#include <vector>

#include "engine/graphics/Sprite.h"

enum ArrowType { ARROW_LARGE = 0, ARROW_SMALL = 1, ARROW_STONE = 2, ARROW_FIRE = 3 };

// Something that flies in an arc. Only to be looked at: the blow has already hit.
class Arrow : public engine::Sprite {
  public:
    // None when there is no such picture.
    static engine::Ref<Arrow> create(const char* image, engine::Vec2 from, engine::Vec2 to, ArrowType type);
    Arrow(engine::Ref<engine::Picture> picture, engine::Vec2 from, engine::Vec2 to, ArrowType type);

    static float flightSeconds(float distance, ArrowType type);

    void updateFly(float seconds);
    bool getIsEndFlight() const { return ended_; }
    ArrowType getArrowType() const { return type_; }

  private:
    engine::Vec2 from_, to_;
    ArrowType type_;
    float direction_ = 1, acceleration_ = 0, time_ = 0;
    bool ended_ = false;
};

class FlightLogic;

// Everything that flies in a battle.
class SendArrow {
  public:
    explicit SendArrow(FlightLogic* battle) : battle_(battle) {}

    Arrow* sendOneArrow(engine::Vec2 from, engine::Vec2 to, ArrowType type);
    void updateFly(float seconds);

  private:
    FlightLogic* battle_;  // owns it
    std::vector<engine::Ref<Arrow>> arrows_;
};
