/*
 * Draws pictures by name: each entry of the table at the end pairs a name with a function that
 * reads its measures and choices from a Words, opens a Canvas to match, draws on it and returns
 * it. Pieces that are more than a few shapes, such as buildings, chests and scenes, come from the
 * drawing headers, so that the code here settles size, position and state. What `at` and `faded`
 * return is kept in a local, because the shift or fading has to last while the drawing below it
 * runs.
 */
#include "Recipes.h"

#include "drawing/Chest.h"
#include "drawing/Country.h"
#include "drawing/Scenes.h"
#include "drawing/Strokes.h"

using namespace colours;

namespace {

Canvas buildingPicture(Words& words) {
    const std::string kind = words.word("kind"), tiles = words.word("tiles", "slate");
    const State state = stateOf(words);
    const double scale = words.number("scale", 1);
    // A tower needs 190 units of height, other kinds 150. At scale 2 a tower gets 400 by 380, and
    // its origin lies at (200, 280): in the middle, 100 above the lower edge.
    Canvas c(200 * scale, (kind == "tower" ? 190 : 150) * scale);
    const auto fading = c.faded(state == State::Disabled ? .45 : 1);
    const auto place = c.at(c.width() / 2, c.height() - 50 * scale, scale);
    building(c, 0, 0, kind, tiles, state == State::Pressed);
    return c;
}

// A wash of ink in a quality's colour, to stand behind a piece.
Canvas halo(Words& words) {
    const double diameter = words.number("diameter");
    // The number is cut to an int and used as an index as it is, so it has to be one that the
    // table of qualities holds.
    const Colour colour = quality[int(words.number("quality"))];
    Canvas c(diameter, diameter);
    const double r = diameter / 2;
    c.fill(circle(r, r, r), glow({{0, colour.fade(.75)}, {.6, colour.fade(.6)}, {1, colour.fade(0)}}));
    // Two rings inside the glow, the inner one thicker: with a diameter of 100 they have radii of
    // 37 and 41 and are 4 and 1.5 wide.
    for (double ring : {.74, .82})
        c.stroke(circle(r, r, r * ring), ring < .8 ? 4 : 1.5, colour.shade(-.2), .55);
    return c;
}

// Flies to the right.
Canvas missile(Words& words) {
    const std::string kind = words.word("kind");
    const double length = words.number("length");
    if (kind == "fire") {
        Canvas fire(length, length);
        // A quarter turn about the lower left corner lays a square of this length exactly over the
        // canvas again. Turned about the upper left corner, it would land above the canvas.
        const auto place = fire.at(0, length, 1, -90);
        fire.draw(brushStroke("flame", length, 0xC2432E), 0, 0);
        return fire;
    }
    // What is neither fire nor stone becomes an arrow on a strip 14 high, with its shaft at height
    // 7. A stone gets a square, and y then serves as its radius too.
    Canvas c(length, kind == "stone" ? length : 14);
    const double y = c.height() / 2;
    if (kind == "stone") {
        c.fill(circle(y, y, y - 1.5), glow({{0, 0x8C8371}, {1, 0x2A201A}}, .4, .35, .7));
        c.stroke(circle(y, y, y - 1.5), 1.2, 0x160B08);
        return c;
    }
    // The shaft ends at length - 8, one past the notch in the head at length - 9, so no gap shows
    // between them. With a length of 60 it runs from 4 to 52, under a head from 48 to 60.
    c.stroke(path("M4", " ", y, "H", length - 8), 2.4, 0x5E391B);
    c.fill(
        path("M", length - 12, y - 4.5, "L", length, y, "L", length - 12, y + 4.5, "L", length - 9, y, "Z"),
        ink);
    // The same feather twice, mirrored at the shaft: the outer edges lie at 2 and 12, inside the
    // strip's height of 14.
    for (int side : {-1, 1})
        c.fill(path("M1 ", y + side * 5, "L10 ", y, "L16 ", y, "L8 ", y + side * 5, "Z"), vermilion);
    return c;
}

}  // namespace

const Recipes sceneRecipes = {
    {"building", buildingPicture},
    {"pagoda-floor",
     [](Words& words) {
         const double width = words.number("width"), height = words.number("height");
         Canvas c(width, height);
         pagodaFloor(c, words.word("tiles"));
         return c;
     }},
    {"chest",
     [](Words& words) {
         Canvas c(140, 132);
         treasureChest(c, 70, 120, choice<bool>(words.word("lid"), {{"open", true}, {"closed", false}}));
         return c;
     }},
    {"bowl",
     [](Words&) {
         Canvas c(240, 190);
         treasureBowl(c, 120, 176);
         return c;
     }},
    {"scene", [](Words& words) { return drawScene(words.word("scene")); }},
    {"excerpt",  // of a scene: its name, where the excerpt begins, its size
     [](Words& words) {
         const Canvas whole = drawScene(words.word("scene"));
         const double x = words.number("x"), y = words.number("y"), width = words.number("width");
         Canvas part(width, words.number("height"));
         // Shifting the whole scene by (-x, -y) brings its point (x, y) to the corner of the part,
         // whose own size cuts off the rest. With x 300 and y 120, the scene's point (300, 120)
         // lands at (0, 0).
         part.draw(whole, -x, -y);
         return part;
     }},
    {"battlefield", [](Words& words) { return drawBattlefield(int(words.number("number"))); }},
    {"cloud",
     [](Words& words) {
         const double scale = words.number("scale");
         Canvas c(184 * scale, 60 * scale);
         cloud(c, 90 * scale, 30 * scale, scale);
         return c;
     }},
    {"branch",
     [](Words&) {
         Canvas c(360, 140);
         blossomBranch(c);
         return c;
     }},
    {"leaf",
     [](Words& words) {
         // Kinds 0 and 1 get the red leaf, 2 and above the yellow one; the outline and the vein
         // are the same for both.
         const bool first = words.number("kind") < 2;
         Canvas c(56, 40);
         const Shape leaf("M4 24Q16 4 52 8Q44 32 20 34Q10 34 4 24Z");
         c.fill(leaf, first ? down({0xD9604A, 0x9C2A1D}) : down({0xE3B765, 0xA8722A}));
         c.stroke(Shape("M4 24Q24 20 52 8"), 2, 0x5A2A18, .6);
         return c;
     }},
    {"plinth",
     [](Words&) {
         Canvas c(180, 96);
         plinth(c, 88, 36, 7);
         return c;
     }},
    {"ring",
     [](Words&) {
         // Round the whole base, which hides what lies below it.
         Canvas c(206, 106);
         // The order matters: the ink, 5 wide, goes first, and the lighter line, 3 wide, covers
         // its middle, which leaves 1 of ink on either side.
         for (const auto& [width, colour] : {std::pair{5, ink}, {3, Colour(0xF0C35A)}}) {
             c.stroke(ellipse(103, 53, 98, 46), width, colour);
         }
         return c;
     }},
    {"halo", halo},
    {"missile", missile},
    // Turns behind something precious.
    {"rays",
     [](Words& words) {
         const double size = words.number("size"), r = size / 2;
         const Colour colour = colourOf(words);
         Canvas c(size, size);
         const auto place = c.at(r, r);
         constexpr int rays = 12;
         for (int i = 0; i < rays; ++i) {
             // Each ray is turned from the upright by its own angle, 0, 30, 60 and so on. The turn
             // ends with the round of the loop, so the angles don't add up.
             const auto turned = c.at(0, 0, 1, i * 360. / rays);
             // A ray starts at the centre and widens to .26 of the radius at its outer end, where
             // its colour has faded to nothing.
             c.fill(path("M0 0L", -r * .13, -r, "H", r * .13, "Z"),
                    down({colour.fade(0), colour.fade(.14), colour.fade(.5)}));
         }
         // Comes after the rays, so that its bright middle covers the point where they meet.
         c.fill(circle(0, 0, r), glow({{0, colour.fade(.9)}, {.5, colour.fade(.3)}, {1, colour.fade(0)}}));
         return c;
     }},
    // Light on paper, without an edge.
    {"wash",
     [](Words& words) {
         const double size = words.number("size");
         const Colour colour = colourOf(words);
         Canvas c(size, size);
         // The colour reaches nothing just at the radius, which is half the canvas, so neither the
         // circle nor the canvas shows a border.
         c.fill(circle(size / 2, size / 2, size / 2),
                glow({{0, colour.fade(.95)}, {.55, colour.fade(.7)}, {1, colour.fade(0)}}));
         return c;
     }},
    {"brush",
     [](Words& words) {
         const double size = words.number("size");
         const std::string kind = words.word("kind");
         return brushStroke(kind, size, colourOf(words));
     }},
};
