/*
 * Draws small things onto the caller's canvas in layers: a shadow where there is one, then the
 * ground, then what lies on it. The order of the calls is the order of the layers, so moving one
 * hides or uncovers another. Positions are centres for ware, coin, ingot, disc, skillSeal and
 * redDot, but the top left corner for the cells and the ring round them. Nothing is kept between
 * calls. Some line widths are fixed while sizes grow, so a thing drawn twice as large isn't an
 * exact enlargement.
 */
#include "Wares.h"

using namespace colours;

namespace {

// The control point of each corner curve lies inside the shape, so the corners bend inwards. With
// size 100 around 0,0 the cut is 16: the top edge ends at 34,-50 and the curve goes by 34,-34 to
// 50,-34.
Shape scooped(double x, double y, double size) {
    const double h = size / 2, s = size * .16;
    return path("M", x - h + s, y - h, "H", x + h - s, "Q", x + h - s, y - h + s, x + h, y - h + s, "V",
                y + h - s, "Q", x + h - s, y + h - s, x + h - s, y + h, "H", x - h + s, "Q", x - h + s,
                y + h - s, x - h, y + h - s, "V", y - h + s, "Q", x - h + s, y - h + s, x - h + s, y - h,
                "Z");
}

}  // namespace

void ware(Canvas& c, double x, double y, double size, Ware kind, char32_t character) {
    // Offsets and radii are meant for a size of 74, where k is 1; at 37 a shadow that falls 6
    // lower falls 3.
    const double h = size / 2, k = size / 74;
    switch (kind) {
        case Ware::Plaque: {
            const Shape shape = scooped(x, y, size);
            c.blurred(shape.moved(1.5 * k, 6 * k), 2.5 * k, deepest, .5);
            // The same shape, darker and 3.5 lower, leaves a strip uncovered below the face, which
            // reads as thickness.
            c.fill(shape.moved(0, 3.5 * k), 0x6B4220);
            c.fill(shape, down({0xF6DDAE, 0xD3A262}));
            c.texture(shape, textures::grain, character % 89);
            c.stroke(shape, 1.4, down({{0xFFF3D4, .9}, {0x5E391B, .5}}));
            carved(c, character, x, y, size * .66, ink);
            break;
        }
        case Ware::Seal: {
            c.blurred(rect(x - h + 1.5 * k, y - h + 6 * k, size, size, 7 * k), 2.5 * k, deepest, .5);
            c.fill(rect(x - h, y - h + 4 * k, size, size, 7 * k), 0x4E120C);
            c.fill(rect(x - h, y - h, size, size, 7 * k), down({0xC24433, 0x8E2519}));
            c.stroke(rect(x - h + 5 * k, y - h + 5 * k, size - 10 * k, size - 10 * k, 3 * k), 2.6 * k,
                     0xF8E3BF);
            printed(c, character, x, y, size * .62, 0xF8E3BF, strokeFor(character, size * .7), 1.04);
            break;
        }
        case Ware::Coin: {
            c.blurred(circle(x + 1.5 * k, y + 6 * k, h), 2.5 * k, deepest, .5);
            c.fill(circle(x, y + 3.5 * k, h), 0x5E4015);
            c.fill(circle(x, y, h), glow({{0, 0xF3D68F}, {.7, 0xCDA24F}, {1, 0x8F6A2A}}, .4, .33, .72));
            c.stroke(circle(x, y, h * .83), 1.8 * k, 0x5E4015);
            c.stroke(circle(x, y + 1.4 * k, h * .83), 1.2 * k, 0xFFEFC4, .6);
            carved(c, character, x, y, size * .54, 0x3B2508, 0xFFEFC4);
            break;
        }
    }
}

void coin(Canvas& c, double x, double y, double diameter) {
    const double r = diameter / 2, h = diameter * .13;
    c.fill(circle(x, y + 2, r), deepest, .5);
    c.fill(circle(x, y, r), glow({{0, 0xF0CF85}, {.7, 0xC79A48}, {1, 0x8A6526}}, .4, .35, .7));
    c.stroke(circle(x, y, r - 1), 1.2, 0x6B4B1B);
    c.stroke(circle(x, y, r * .80), 1.2, 0x6B4B1B, .7);
    c.stroke(circle(x, y + 1, r * .80), 1, 0xFFEBB8, .6);
    // The brown square is 1.5 wider on each side than the dark hole drawn over it: for a diameter
    // of 100 the hole is 26 and the square 29.
    c.fill(rect(x - h - 1.5, y - h - 1.5, 2 * h + 3, 2 * h + 3, 1), 0x8A6526);
    c.fill(rect(x - h, y - h, 2 * h, 2 * h, 1), 0x2A1710);
}

void ingot(Canvas& c, double x, double y, double size) {
    // The boat below spans -20 to 20, so dividing by 40 makes size its width. Coordinates after
    // this count from the centre, so place has to stay until the last stroke.
    const auto place = c.at(x, y, size / 40);
    c.fill(ellipse(0, 14, 17, 3.5), deepest, .5);
    const Shape hump = ellipse(0, -5, 9.5, 9);
    c.fill(hump, down({0xFFF0B8, 0xE2B24C}));
    c.stroke(hump, 1.3, 0x7A5413);
    const Shape boat("M-20 -7Q-14 -1 0 -1T20 -7Q19 10 9 13H-9Q-19 10 -20 -7Z");
    c.fill(boat, down({0xFBDD86, 0xC48A28}));
    c.stroke(boat, 1.4, 0x7A5413);
    c.stroke(Shape("M-15 2Q-13 8 -8 10"), 1.8, 0xFFF4CC, .8);
}

void disc(Canvas& c, double x, double y, double diameter, char32_t character, const DiscColours& look) {
    const double r = diameter / 2;
    c.fill(circle(x, y + 2, r), deepest, .5);
    c.fill(circle(x, y, r), glow({{0, look.light}, {1, look.dark}}, .4, .32, .72));
    c.stroke(circle(x, y, r - 1), 1.2, look.line, .7);
    c.stroke(circle(x, y, r * .84), 1.1, look.character, .45);
    printed(c, character, x, y, diameter * .56, look.character, diameter * .012);
}

void skillSeal(Canvas& c, double x, double y, char32_t character, double radius, double cooling) {
    const auto place = c.at(x, y, radius / 44);
    c.fill(circle(0, 5, 44), deepest, .8);
    c.fill(circle(0, 0, 44), down({0x4B2820, 0x24110E}));
    c.stroke(circle(0, 0, 42), 2, gold, cooling > 0 ? .35 : .9);
    c.fill(circle(0, 0, 37), glow({{0, 0xCF5B45}, {1, 0x8A251A}}, .42, .35, .7));
    printed(c, character, 0, 0, 44, 0xFBE9C4, .8);
    if (cooling > 0) {
        // The sweep starts at the top and runs clockwise: at .25 the arc ends at 37,0, right of
        // the centre. Past a half the large-arc flag must be 1, or the arc would take the short
        // way round. It comes after the character to darken that too, and its radius of 37 leaves
        // the rim bare.
        const double angle = 2 * 3.14159265 * cooling;
        c.fill(path("M0 0V-37A37 37 0 ", cooling > .5 ? "1" : "0", " 1 ", 37 * std::sin(angle),
                    -37 * std::cos(angle), "Z"),
               deepest, .70);
    }
}

void redDot(Canvas& c, double x, double y, double radius) {
    c.fill(circle(x, y + 1.5, radius + 2), deepLacquer, .5);
    c.fill(circle(x, y, radius + 1.5), 0xFFF1D2);
    c.fill(circle(x, y, radius), glow({{0, 0xE8604A}, {1, 0xC02A1C}}, .4, .35, .7));
}

void cell(Canvas& c, double x, double y, double size, int quality) {
    const double r = 12;
    // The number is used as an index just as it comes, so the caller must keep it within the
    // table.
    const Colour colour = colours::quality[quality];
    c.fill(rect(x, y + 3, size, size, r), shadow, .4);
    c.fill(rect(x, y, size, size, r), colour.shade(-.42));
    c.fill(rect(x + 1.6, y + 1.6, size - 3.2, size - 3.2, r - 1.5),
           down({colour.shade(.22), colour.shade(-.10)}));
    const Shape ground = rect(x + 7, y + 7, size - 14, size - 14, r - 5);
    c.fill(
        ground,
        glow({{0, colour.mix(lightPaper, .16)}, {.6, colour.mix(paper, .40)}, {1, colour.mix(0x8A6A3A, .72)}},
             .5, .5, .74));
    c.stroke(ground, 1.3, colour.shade(-.5));
    if (quality >= 7) c.stroke(rect(x + 4.2, y + 4.2, size - 8.4, size - 8.4, r - 3), 2, 0xF3D287);
}

void soulCell(Canvas& c, double x, double y, double size) {
    c.fill(rect(x, y + 3, size, size, 12), shadow, .4);
    c.fill(rect(x, y, size, size, 12), down({0x4E2A22, 0x24110E}));
    c.stroke(rect(x + 4, y + 4, size - 8, size - 8, 9), 1.4, gold, .8);
    const Shape ground = circle(x + size / 2, y + size / 2, size / 2 - 8);
    c.fill(ground, glow({{0, 0xC9D4BE}, {.6, 0x9DB3A2}, {1, 0x55776A}}, .5, .5, .6));
    c.stroke(ground, 1.3, 0x160B08);
}

void emptyCell(Canvas& c, double x, double y, double size, bool locked) {
    c.fill(rect(x, y, size, size, 12), down({0xC6B085, 0xD8C69C}));
    c.stroke(rect(x + .8, y + .8, size - 1.6, size - 1.6, 12), 1.4, 0x7A5C34, .55);
    c.stroke(path("M", x + 10, y + 3, "H", x + size - 10), 2.2, 0x5A3F26, .35);
    if (!locked) return;
    const auto fading = c.faded(.92);
    const auto place = c.at(x + size / 2, y + size / 2, 1, -8);
    // Counted from the middle of the cell, the strip leaves 10 free above and below: for a size of
    // 100 it runs from -40 to 40.
    const Shape strip = rect(-17, 10 - size / 2, 34, size - 20, 2);
    c.fill(strip, down({0xF3E8CC, 0xE3D0A4}));
    c.stroke(strip, 1, 0xA98F63);
    printed(c, U'封', 0, 0, 28, 0xA3281B, .8);
}

void chosenRing(Canvas& c, double x, double y, double size) {
    // The ring lies 6 outside the cell, so its corner radius is the cell's 12 plus 6, which keeps
    // the two corners parallel.
    const Shape ring = rect(x - 6, y - 6, size + 12, size + 12, 18);
    c.stroke(ring, 6, ink);
    c.stroke(ring, 3.4, 0xF0C35A);
}
