/*
 * Flies pictures along parabolas from one point to another. SendArrow creates each arrow, keeps a
 * reference and adds it to the battle; its updateFly then moves them all, and takes out those that
 * have passed their target. The arc is settled once in the constructor: speed and first rise come
 * from the type's row, and the pull downwards is worked out so that the arc goes through the
 * target.
 */
#include "battle/SendArrow.h"

#include <cmath>

#include "battle/FlightEffect.h"
#include "battle/FlightLogic.h"

using namespace engine;

namespace {

constexpr int arrowLayer = 200;

struct Flight {
    const char* image;
    float speed, rise;  // at the start, in points a second
    float scale;
    const char* landing;
};

// The type is itself the index, so the rows must stand in the order of ArrowType, from 0 to 3.
const Flight& flightOf(ArrowType type) {
    static constexpr Flight flights[] = {
        {"Ani/jian_da.png", 400, 600, 1, "HitEffect_2"},
        {"Ani/jian_xiao.png", 400, 600, 1, "HitEffect_2"},
        {"Ani/zd_0002.png", 500, 800, 1, "HitEffect_5"},
        {"Ani/zhuzi.png", 1500, 1500, 0.5f, "HitEffect_4"},
    };
    return flights[type];
}

}  // namespace

Ref<Arrow> Arrow::create(const char* image, Vec2 from, Vec2 to, ArrowType type) {
    Ref<Picture> picture = pictures::get(image);
    if (picture->missing) return nullptr;
    return make<Arrow>(std::move(picture), from, to, type);
}

Arrow::Arrow(Ref<Picture> picture, Vec2 from, Vec2 to, ArrowType type)
    : Sprite(std::move(picture)), from_(from), to_(to), type_(type) {
    const Flight& flight = flightOf(type);
    setScale(flight.scale);
    setPosition(from);
    const float distance = to.x - from.x;
    direction_ = distance > 0 ? 1 : -1;
    // With both ends at the same x the time would be 0 and the pull would be divided by it. Such
    // an arrow counts as ended at once, and the next SendArrow::updateFly takes it out.
    if (std::abs(distance) < 1) {
        setPosition(to);  // straight up or down there is no arc
        ended_ = true;
        return;
    }
    // Time has the sign of the distance. A large arrow over 400 points on level ground takes 1 s,
    // so its pull is (0 - 2 * 600) / 1 = -1200; to the left time is -1 and the pull +1200, which
    // is why the sign is set afterwards.
    const float time = distance / flight.speed;
    const float pull = (2 * direction_ * (to.y - from.y) / time - 2 * flight.rise) / time;
    acceleration_ = -std::abs(pull);
}

float Arrow::flightSeconds(float distance, ArrowType type) {
    return std::abs(distance) / flightOf(type).speed;
}

void Arrow::updateFly(float seconds) {
    if (ended_) return;
    const Flight& flight = flightOf(type_);
    time_ += seconds;
    const float rise = flight.rise + acceleration_ * time_;
    // Height is the mean of first and present rise times the time. In the example above it is 150
    // at 0.5 s, the top of the arc, and 0 again at 1 s.
    const Vec2 place{from_.x + flight.speed * time_ * direction_,
                     from_.y + (2 * flight.rise + acceleration_ * time_) * 0.5f * time_};
    setPosition(place);
    const int degrees =
        static_cast<int>(-std::atan(static_cast<double>(rise / flight.speed)) / 3.1415926 * 180);
    setRotation(static_cast<float>(direction_ < 0 ? 180 - degrees : degrees));
    // Only x decides, and only once it is beyond the target, so the last place may lie a little
    // past it.
    ended_ = direction_ > 0 ? place.x > to_.x : place.x < to_.x;
}

Arrow* SendArrow::sendOneArrow(Vec2 from, Vec2 to, ArrowType type) {
    Ref<Arrow> arrow = Arrow::create(flightOf(type).image, from, to, type);
    if (!arrow) return nullptr;
    arrows_.push_back(arrow);
    battle_->addChild(arrow, arrowLayer);
    return arrow;
}

void SendArrow::updateFly(float seconds) {
    const bool isFighting = battle_->state() == FLIGHT_FIGHTING;
    // The test also moves the arrow, so one pass both flies and clears. Arrows go on flying
    // outside the fight, but then end without a landing effect.
    std::erase_if(arrows_, [&](const Ref<Arrow>& arrow) {
        arrow->updateFly(seconds);
        if (!arrow->getIsEndFlight()) return false;
        if (isFighting) {
            FlightEffect::create(flightOf(arrow->getArrowType()).landing, arrow->position(), "Animation1", 1,
                                 nullptr, 1, 0);
        }
        arrow->removeFromParent();
        return true;
    });
}
