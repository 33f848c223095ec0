#include "engine/graphics/Progress.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

// Where the ray at this part of a full clockwise turn, from twelve o'clock, leaves the unit square around
// (0.5, 0.5); y down.
Vec2 onEdge(float turn) {
    float angle = turn * 2 * std::numbers::pi_v<float>;
    float x = std::sin(angle), y = -std::cos(angle);
    float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    return {0.5f + x * reach, 0.5f + y * reach};
}

}  // namespace

void Progress::setPercent(float percent) {
    // Not a number is nothing done.
    percent_ = percent > 0 ? std::min(percent, 100.f) : 0;
}

void Progress::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    if (percent_ >= 100) return Sprite::draw(canvas, toWorld, opacity);
    if (!picture() || percent_ <= 0) return;
    float part = percent_ / 100;
    Size size = Node::size();
    Transform transform = flipped(toWorld);
    auto corner = [&](Vec2 at) { return Canvas::Corner{{at.x * size.width, (1 - at.y) * size.height}, at}; };

    // Sectors are cut at the square's corners; each is one triangle from the centre.
    Canvas::Corner corners[3 * 5];
    size_t count = 0;
    auto triangle = [&](Vec2 a, Vec2 b, Vec2 c) {
        for (Vec2 at : {a, b, c}) corners[count++] = corner(at);
    };
    if (kind_ == Kind::clockwise || kind_ == Kind::counterClockwise) {
        float from = 0;
        for (float to : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
            to = std::min(to, part);
            Vec2 a = onEdge(from), b = onEdge(to);
            if (kind_ == Kind::counterClockwise) a.x = 1 - a.x, b.x = 1 - b.x;
            triangle({0.5f, 0.5f}, a, b);
            from = to;
            if (to == part) break;
        }
    } else {
        Rect rest{0, 0, part, 1};
        if (kind_ == Kind::fromRight) rest.x = 1 - part;
        if (kind_ == Kind::fromBottom) rest = {0, 1 - part, 1, part};
        triangle({rest.x, rest.y}, {rest.right(), rest.y}, {rest.right(), rest.top()});
        triangle({rest.x, rest.y}, {rest.right(), rest.top()}, {rest.x, rest.top()});
    }
    canvas.triangles(*picture(), {corners, count}, transform, paint(opacity));
}

}  // namespace engine
