#pragma once

#include <algorithm>
#include <cmath>

// A colour as designers write it, 0xRRGGBB, with an opacity of its own.
struct Colour {
    constexpr Colour() = default;
    constexpr Colour(unsigned hex, double alpha = 1)
        : r((hex >> 16 & 255) / 255.0), g((hex >> 8 & 255) / 255.0), b((hex & 255) / 255.0), a(alpha) {}

    constexpr Colour fade(double alpha) const { return with(r, g, b, a * alpha); }
    // Towards white by a positive part, towards black by a negative one.
    constexpr Colour shade(double part) const {
        auto one = [&](double v) { return part > 0 ? v + (1 - v) * part : v * (1 + part); };
        return with(one(r), one(g), one(b), a);
    }
    constexpr Colour mix(Colour other, double own) const {
        auto one = [&](double v, double o) { return v * own + o * (1 - own); };
        return with(one(r, other.r), one(g, other.g), one(b, other.b), a);
    }

    double r = 0, g = 0, b = 0, a = 1;

  private:
    static constexpr Colour with(double r, double g, double b, double a) {
        Colour c;
        c.r = r, c.g = g, c.b = b, c.a = a;
        return c;
    }
};

namespace colours {
constexpr Colour ink = 0x2A201A, softInk = 0x6A5746;
constexpr Colour paper = 0xE9DBBA, lightPaper = 0xF5EBD3, oldPaper = 0xCBB486;
constexpr Colour lacquer = 0x3B1E19, deepLacquer = 0x24110E, deepest = 0x160B08;
constexpr Colour vermilion = 0xB23A2B, deepVermilion = 0x7E2119;
constexpr Colour jade = 0x4C7D6A, gold = 0xCFA550, wood = 0xDDB074;
constexpr Colour onLacquer = 0xF6E7C6;
constexpr Colour shadow = 0x1E120A;

// One scale for items and generals, 1 to 11.
constexpr Colour quality[] = {0xA89C86, 0xA89C86, 0x5B8C5A, 0x3F78A0, 0x83589B, 0xC9762E,
                              0xB23A2B, 0x3F7350, 0x2C5C88, 0x69407F, 0xA85A1C, 0x8E1F1B};
}  // namespace colours
