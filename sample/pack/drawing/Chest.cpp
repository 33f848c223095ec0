/*
 * Draws a treasure chest, open or shut, and a bowl heaped with money. Both move the origin to the
 * middle of the foot, so heights are negative y, and paint from back to front with later parts
 * covering the edges of earlier ones. The strips, bands and rims share one way of painting metal.
 */
#include "Chest.h"

#include "Wares.h"

using namespace colours;

namespace {

constexpr double half = 58, boxHeight = 56;
constexpr Colour brass = 0xE3BC6A, darkBrass = 0x8A6526, outline = 0x2A120C;

void metal(Canvas& c, const Shape& shape) {
    c.fill(shape, down({brass, 0xB4883C}));
    c.stroke(shape, 1.1, 0x5E4015);
}

void box(Canvas& c) {
    const Shape body = rect(-half, -boxHeight, 2 * half, boxHeight, 6);
    // A dark copy 4 lower stays visible below the box as its underside.
    c.fill(body.moved(0, 4), 0x3B140E);
    c.fill(body, down({0xB4503A, 0x7C261A}));
    c.texture(body, textures::grain, 31);
    c.stroke(body, 1.6, outline);
    // The strips are centred at 47 on either side; the 5 taken off is half their width.
    for (double side : {-1., 1.}) metal(c, rect(side * (half - 11) - 5, -boxHeight, 10, boxHeight, 2));
    metal(c, rect(-half, -7, 2 * half, 7, 2));
}

void shutLid(Canvas& c) {
    const Shape lid("M-61 -52V-66Q-60 -96 -30 -96H30Q60 -96 61 -66V-52Z");
    c.fill(lid, down({0xCF6A50, 0x93301F}));
    c.texture(lid, textures::grain, 12);
    c.stroke(lid, 1.6, outline);
    // Multiplying x by the side mirrors one outline for both bands.
    for (double side : {-1., 1.})
        metal(c, path("M", side * 42, -52, "V", -68, "Q", side * 41, -95, side * 30, -95.5, "H", side * 20,
                      "Q", side * 31, -90, side * 32, -68, "V", -52, "Z"));
    // Reaches from -58 to -50 and so hides the seam between the lid's edge at -52 and the box's
    // top at -56.
    metal(c, rect(-61, -58, 122, 8, 2));
    disc(c, 0, -50, 34, U'寶', woodDisc);
}

// Leans back, so that its lining shows in the glow of what was inside.
void openLid(Canvas& c) {
    const Shape lid("M-58 -54L-64 -92Q-62 -112 -36 -112H36Q62 -112 64 -92L58 -54Z");
    c.fill(lid, down({0xCF6A50, 0x93301F}));
    c.stroke(lid, 1.6, outline);
    const Shape lining("M-50 -54L-55 -90Q-53 -103 -34 -103H34Q53 -103 55 -90L50 -54Z");
    c.fill(lining, down({0x5A241A, 0x24110E}));
    c.stroke(lining, 1.2, darkBrass);
    // The glow is centred just above the box's top edge; the box is drawn later and hides its
    // lower part.
    c.blurred(ellipse(0, -60, 44, 22), 9, 0xFFD98A, .75);
}

}  // namespace

void treasureChest(Canvas& c, double x, double y, bool open) {
    const auto place = c.at(x, y);
    c.blurred(ellipse(0, 3, 66, 10), 4, shadow, .5);
    // The open lid goes behind the box, whose top at -56 covers the lid's foot at -54. The shut
    // lid has to come after the box instead.
    if (open) openLid(c);
    box(c);
    if (open)
        metal(c, rect(-half, -boxHeight - 1, 2 * half, 7, 2));
    else
        shutLid(c);
}

void treasureBowl(Canvas& c, double x, double y) {
    const auto place = c.at(x, y);
    c.blurred(ellipse(0, 0, 92, 12), 5, shadow, .5);
    // The dark hollow comes first. Its front edge, -104 + 16 = -88, meets the middle of the bowl's
    // rim drawn below.
    c.fill(ellipse(0, -104, 88, 16), down({0x4A2F16, 0x24110E}));
    // From the back to the front, so that they cover each other.
    constexpr struct {
        double x, y, size;
        bool silver;
    } heap[] = {{-34, -136, 42, true}, {6, -148, 46, false},  {42, -134, 42, true}, {-58, -118, 44, false},
                {-16, -122, 48, true}, {28, -120, 50, false}, {62, -114, 40, true}, {-38, -104, 44, true},
                {4, -102, 46, false},  {44, -102, 42, false}};
    for (const auto& piece : heap) {
        // Silver entries become coins and the others ingots, each with its own factor: size 42
        // gives a coin of 37.8, size 46 an ingot of 52.9.
        if (piece.silver)
            coin(c, piece.x, piece.y, piece.size * .9);
        else
            ingot(c, piece.x, piece.y, piece.size * 1.15);
    }
    // Comes after the heap, so that the bowl's front hides the lower pieces and the money seems to
    // lie inside.
    const Shape body("M-96 -104Q-92 -30 -46 -14H46Q92 -30 96 -104Q60 -88 0 -88T-96 -104Z");
    c.fill(body, down({0xD9AE62, 0x7A5218}));
    c.texture(body, textures::grain, 7);
    c.stroke(body, 1.8, outline);
    metal(c, Shape("M-100 -108Q-60 -88 0 -88T100 -108L98 -94Q60 -76 0 -76T-98 -94Z"));
    metal(c, rect(-44, -14, 88, 12, 3));
    disc(c, 0, -46, 46, U'寶', redDisc);
    for (double side : {-1., 1.}) {
        // The narrower light stroke on top leaves 1 unit of the dark one on both sides as an
        // outline.
        c.stroke(circle(side * 100, -76, 13), 5, darkBrass);
        c.stroke(circle(side * 100, -76, 13), 3, brass);
    }
}
