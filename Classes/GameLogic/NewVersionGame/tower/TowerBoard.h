#pragma once
#include "engine/scene/Action.h"
#include "engine/ui/Widget.h"

// What the screens of the tower share.
namespace tower {

// The board of a screen hangs above it and comes down.
inline void dropIn(engine::Widget* board, float seconds) {
    if (!board) return;
    constexpr float height = 720, fall = 0.2f;
    const engine::Vec2 place = board->position();
    board->setPosition(place.x, place.y + height);
    board->run(engine::sequence({engine::delay(seconds), engine::moveTo(fall, place)}));
}

constexpr int boxes = 4, floorsABox = 5;
// The box of a floor, 1 to 4; 0 for a floor without one.
constexpr int boxOf(int floor) {
    return floor > 0 && floor % floorsABox == 0 && floor <= boxes * floorsABox ? floor / floorsABox : 0;
}

}  // namespace tower
