/*
 * Paints a single effect, chosen by name, in a square of 100 units that is scaled to the wanted
 * size. Shapes are mostly built around the origin, turned there and then moved into place, so that
 * turning and scaling happen about their own centre. Most kinds are cut from the given colour by
 * the carve helper, while smoke, stones, leaves and rays are filled. Scattered parts draw their
 * numbers from one generator, so adding a draw changes all that come after it.
 */
#include "Strokes.h"

#include <numbers>
#include <random>
#include <stdexcept>

namespace {

Shape ringShape(double x, double y, double outer, double inner) {
    // Mirroring makes the inner circle run the other way, so under a winding fill the two cancel
    // and the middle stays open. It is done at the origin, where a mirrored circle keeps its
    // place.
    return circle(0, 0, outer).add(circle(0, 0, inner).scaled(-1, 1)).moved(x, y);
}

// A drop that flies outwards.
Shape drop(double x, double y, double distance, double angle, double length, double width) {
    // Lies along the x axis with its tip at 1.4 times the length. Pushing it out before turning
    // makes the tip point away from the centre.
    return path("M0 ", -width, "Q", length, -width, length * 1.4, "0Q", length, width, "0 ", width, "Q",
                -width, "0 0 ", -width, "Z")
        .moved(distance, 0)
        .rotated(angle)
        .moved(x, y);
}

}  // namespace

// Drawn in a square of 100 and scaled.
Canvas brushStroke(const std::string& kind, double size, Colour colour) {
    Canvas c(size, size);
    const auto place = c.at(0, 0, size / 100);
    // Seeded by the name, so a kind repeats its pattern on each call. Only the first letter and
    // the length count: "splash" and "stones" both give 115 * 31 + 6 = 3571. The name must not be
    // empty.
    std::minstd_rand random(unsigned(kind.front() * 31 + kind.size()));
    auto between = [&](double low, double high) {
        // A thousand even steps; `high` itself is never reached.
        return low + (high - low) * double(random() % 1000) / 1000;
    };
    auto ink = [&](const Shape& shape, double roughness = .5) { c.carve(shape, 0, colour, 1.1, roughness); };

    if (kind == "slash") {
        ink(Shape("M12 8Q74 14 90 92Q52 44 12 8Z"), .9);
        ink(Shape("M30 8Q78 18 95 74Q66 34 30 8Z"), .9);
    } else if (kind == "ring") {
        ink(ringShape(50, 50, 45, 38), .9);
        ink(ringShape(50, 51, 34, 32), .9);
    } else if (kind == "splash") {
        ink(circle(50, 50, 20), .8);
        // Drops stand about 25.7 degrees apart and stray by up to 9, so neighbours keep their
        // order. The farthest tip is at 28 + 13 * 1.4 = 46.2, inside the square.
        for (int i = 0; i < 14; ++i)
            ink(drop(50, 50, between(16, 28), i * 360. / 14 + between(-9, 9), between(5, 13),
                     between(1.5, 4)));
        for (int i = 0; i < 9; ++i) {
            // Loose dots may fall at any angle, but beyond the blot; 46 + 2.6 still fits the 50
            // around the centre.
            const double angle = between(0, 2 * std::numbers::pi), away = between(34, 46);
            ink(circle(50 + away * std::cos(angle), 50 + away * std::sin(angle), between(1, 2.6)), 0);
        }
    } else if (kind == "flame") {
        const Shape flame(
            "M50 97Q12 92 16 58Q20 40 32 28Q31 44 40 48Q36 22 58 4Q56 24 68 36Q74 32 73 24Q88 44 84 64Q82 94 "
            "50 97Z");
        c.carve(flame, 0, colour, 1, .4);
        // The origin moves to the foot of the flame, and the shape is shifted to match, so the
        // inner flame shrinks towards its foot. Its tip comes to 97 - .55 * 93, about 46, instead
        // of 4.
        const auto inner = c.at(50, 97, .55);
        c.carve(flame.moved(-50, -97), 0, Colour(0xF0C35A), 1.4, .3);
    } else if (kind == "wave") {
        // One outline drawn three times, 24 apart, the middle one lighter to set the rows off.
        for (double dy : {0., 24., 48.}) {
            Shape wave =
                path("M2 ", 40 + dy, "Q14 ", 14 + dy, " 34 ", 22 + dy, "Q48 ", 30 + dy, " 38 ", 40 + dy,
                     "Q62 ", 10 + dy, " 76 ", 22 + dy, "Q86 ", 30 + dy, " 98 ", 36 + dy, "Q84 ", 50 + dy,
                     " 66 ", 42 + dy, "Q48 ", 56 + dy, " 30 ", 46 + dy, "Q14 ", 54 + dy, " 2 ", 40 + dy, "Z");
            c.carve(wave, 0, dy == 24 ? colour.shade(.3) : colour, 1, .5);
        }
    } else if (kind == "bolt") {
        ink(Shape("M58 2L30 50L48 48L36 98L74 38L54 41L72 4Z"), .25);
    } else if (kind == "smoke") {
        // Later puffs cover earlier ones, outline included, so the order of the list sets which is
        // in front.
        for (auto [x, y, r] :
             {std::tuple(34., 62., 20.), std::tuple(62., 64., 22.), std::tuple(48., 44., 22.),
              std::tuple(72., 44., 14.), std::tuple(26., 42., 13.)}) {
            c.fill(circle(x, y, r),
                   glow({{0, colour.shade(.4)}, {.8, colour}, {1, colour.fade(.5)}}, .42, .35, .62));
            c.stroke(circle(x, y, r), 1.2, colour.shade(-.4), .35);
        }
    } else if (kind == "stones") {
        for (int i = 0; i < 9; ++i) {
            // No corner lies farther out than about 1.05 r, so even the largest stone, placed at
            // 14, stays in the square.
            const double x = between(14, 86), y = between(14, 86), r = between(5, 12);
            const Shape stone = path("M", -r, r * .3, "L", -r * .5, -r * .8, "L", r * .6, -r * .7, "L", r,
                                     r * .2, "L", r * .3, r * .9, "L", -r * .5, r * .8, "Z")
                                    .rotated(between(0, 360))
                                    .moved(x, y);
            c.fill(stone, down({colour.shade(.25), colour.shade(-.25)}));
            c.stroke(stone, 1, colour.shade(-.6), .8);
        }
    } else if (kind == "leaves") {
        for (int i = 0; i < 11; ++i) {
            const double angle = i * 360. / 11;
            const Shape leaf =
                Shape("M0 0Q7 -7 18 -2Q11 6 0 0Z").moved(between(16, 30), 0).rotated(angle).moved(50, 50);
            c.fill(leaf, colour.shade(between(-.15, .25)));
            c.stroke(leaf, .8, colour.shade(-.5), .6);
        }
    } else if (kind == "rays") {
        for (int i = 0; i < 18; ++i) {
            // Long, stronger rays alternate with short, weaker ones, and 18 steps of 20 degrees
            // close the circle. Each starts 12 from the centre and widens outwards, which leaves
            // the middle open.
            const double far = i % 2 ? 48 : 40;
            c.fill(path("M12 -1L", far, "-2.6V2.6L12 1Z").rotated(i * 20).moved(50, 50), colour,
                   i % 2 ? .75 : .5);
        }
    } else {
        throw std::runtime_error("no such stroke: " + kind);
    }
    return c;
}
