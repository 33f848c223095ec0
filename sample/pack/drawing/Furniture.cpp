/*
 * Paints the parts of screens onto a Canvas in layers, from shadow and side through face and
 * texture to the lines on top, so the order of calls decides what covers what. Nothing is
 * remembered between calls: rank, state and flags choose colours and offsets each time. Both kinds
 * of button share one colour table, and the two scrolls are built round the same sheet, so a
 * change there shows in each of them.
 */
#include "Furniture.h"

using namespace colours;

namespace {

struct ButtonLook {
    Colour top, bottom, text, side, line;
};

ButtonLook lookOf(Rank rank, State state) {
    // Returns before rank is looked at, so both ranks look the same when disabled.
    if (state == State::Disabled) return {0xCFC2A2, 0xBFB08C, 0x85765C, 0xA39370, 0xE6DBBE};
    ButtonLook look = rank == Rank::Main ? ButtonLook{0xC94C3A, 0xA02E20, 0xFBEBCB, 0x5C1710, 0xF3C9A0}
                                         : ButtonLook{0xF1D6A5, 0xD6A868, ink, 0x7A5029, 0xFFF3D4};
    if (state == State::Pressed) {
        // The top takes its colour from the bottom as it was before pressing; swapping these two
        // lines would shade it twice.
        look.top = look.bottom.shade(-.12);
        look.bottom = look.bottom.shade(-.05);
    }
    return look;
}

}  // namespace

// For labels drawn by the caller: this colour, moved down by buttonSink, keeps a label in step
// with the face.
Colour buttonText(Rank rank, State state) { return lookOf(rank, state).text; }
double buttonSink(State state) { return state == State::Pressed ? 4 : 0; }

void button(Canvas& c, double x, double y, double width, double height, Rank rank, State state) {
    constexpr double r = 10;
    const ButtonLook look = lookOf(rank, state);
    if (state != State::Disabled) c.blurred(rect(x, y + 5, width, height, r), 3, shadow, .30);
    // Shadow and side are placed before y sinks, so they stay put. A pressed face moves down 4 and
    // covers the side exactly.
    c.fill(rect(x, y + 4, width, height, r), look.side);
    y += buttonSink(state);
    const Shape face = rect(x, y, width, height, r);
    c.fill(face, down({look.top, look.bottom}));
    if (rank == Rank::Plain && state != State::Disabled) c.texture(face, textures::grain);
    // Inset by 4 with a radius 4 smaller, the line keeps the same distance from the edge round the
    // corners.
    c.stroke(rect(x + 4, y + 4, width - 8, height - 8, r - 4), 1.2, look.line, .55);
}

void roundButton(Canvas& c, double x, double y, double diameter, std::string_view sign, Rank rank,
                 State state) {
    const ButtonLook look = lookOf(rank, state);
    const double r = diameter / 2;
    // Offsets grow with the diameter: at 64 the side lies 4.16 lower and a press sinks the face by
    // 4, at 128 it is 8.32 and 8.
    c.fill(circle(x, y + diameter * .065, r), look.side);
    y += buttonSink(state) * diameter / 64;
    c.fill(circle(x, y, r), down({look.top, look.bottom}));
    if (rank == Rank::Plain && state != State::Disabled) c.texture(circle(x, y, r), textures::grain);
    c.stroke(circle(x, y, r - diameter * .065), 1.2, look.line, .55);

    // The signs are drawn in radii from the middle: at a diameter of 64, .44 is about 14. A sign
    // that matches no name below is read as text and its first character printed, so sign must not
    // be empty.
    const auto place = c.at(x, y, r);
    if (sign == "plus")
        c.stroke(Shape("M-.44 0H.44M0 -.44V.44"), .18, look.text);
    else if (sign == "minus")
        c.stroke(Shape("M-.44 0H.44"), .18, look.text);
    else if (sign == "close")
        c.stroke(Shape("M-.34 -.34L.34 .34M.34 -.34L-.34 .34"), .16, look.text);
    else if (sign == "right")
        c.stroke(Shape("M-.2 -.43L.23 0L-.2 .43"), .16, look.text);
    else if (sign == "left")
        c.stroke(Shape("M.2 -.43L-.23 0L.2 .43"), .16, look.text);
    else if (sign == "up")
        c.stroke(Shape("M-.43 .2L0 -.23L.43 .2"), .16, look.text);
    else if (sign == "down")
        c.stroke(Shape("M-.43 -.2L0 .23L.43 -.2"), .16, look.text);
    else if (sign == "pause")
        c.stroke(Shape("M-.22 -.32V.32M.22 -.32V.32"), .2, look.text);
    else if (sign == "play")
        c.fill(Shape("M-.26 -.42L.46 0L-.26 .42Z"), look.text);
    else
        printed(c, characters(sign).front(), 0, 0, 1.06, look.text, .02);
}

// x is the middle of the board and y its top edge; the size is fixed at 62 by 94. The cord rises
// above y and needs room there.
void tablet(Canvas& c, double x, double y, std::string_view name, bool red, bool pressed, double cord) {
    constexpr double w = 62, h = 94, shoulder = 9, size = 28;
    // The top slopes from a flat piece 16 wide down to the shoulders. Lower-case path letters are
    // relative and round the two bottom corners by 7.
    const Shape board =
        path("M", x - w / 2, y + shoulder + 5, "Q", x - w / 2, y + shoulder, x - w / 2 + 5, y + shoulder - 1,
             "L", x - 8, y, "H", x + 8, "L", x + w / 2 - 5, y + shoulder - 1, "Q", x + w / 2, y + shoulder,
             x + w / 2, y + shoulder + 5, "V", y + h - 7, "q0 7 -7 7H", x - w / 2 + 7, "q-7 0 -7 -7Z");
    const auto letters = characters(name);
    c.blurred(board.moved(2, 7), 3, shadow, .45);
    c.fill(board.moved(0, 4), red ? 0x4E120C : 0x6B4220);
    Colour top = red ? 0xB93E2E : 0xF2D5A2, bottom = red ? 0x8E2A1E : 0xD7A868;
    if (pressed) top = top.shade(-.2), bottom = bottom.shade(-.14);
    c.fill(board, down({top, bottom}));
    // Taken from the first letter, so the same name gets the same grain on each drawing. An empty
    // name has no first letter and uses 0.
    c.texture(board, textures::uprightGrain, letters.empty() ? 0 : letters.front() % 83);
    c.stroke(board, 1.6, down({{0xFFF3D4, .9}, {0x5E391B, .5}}));
    // Drawn before the hole, which then covers the cord's lower end. A cord of 0 or less is left
    // out.
    if (cord > 0) c.stroke(path("M", x, y + 9, "V", y - cord), 3, deepVermilion);
    c.fill(circle(x, y + 10, 4), 0x2A1710);
    // Letters stand 33 apart, the first at y + 37.6 and the second at y + 70.6. A third would fall
    // at y + 103.6, below the foot at 94, so names have room for two.
    for (size_t i = 0; i < letters.size(); ++i)
        carved(c, letters[i], x, y + h * .40 + double(i) * (size + 5), size, red ? 0xF8E6C0 : ink,
               red ? 0x5A1710 : 0xFFEBC2);
}

void namePlate(Canvas& c, double x, double y, double width, double height) {
    // The same shape 3 lower leaves a dark rim showing under the plate.
    c.fill(rect(x, y + 3, width, height, 5), deepest);
    c.fill(rect(x, y, width, height, 5), down({0x4E2A22, 0x331813}));
    c.stroke(rect(x + 3, y + 3, width - 6, height - 6, 3), 1.1, gold, .65);
}

void lacquerBand(Canvas& c, double x, double y, double width, double height, double radius, bool line) {
    c.fill(rect(x, y + 3, width, height, radius), deepest, .6);
    c.fill(rect(x, y, width, height, radius), down({0x4B2820, 0x2E1511}));
    // The inner radius is held at 0, since a band with a radius below 2 would otherwise get a
    // negative one.
    if (line) c.stroke(rect(x + 3, y + 3, width - 6, height - 6, std::max(radius - 2, 0.)), 1.1, gold, .45);
}

void well(Canvas& c, double x, double y, double width, double height, double radius) {
    c.fill(rect(x, y, width, height, radius), 0x190C09);
    c.stroke(rect(x + .5, y + .5, width - 1, height - 1, radius), 1, 0xE9C790, .22);
}

void barFill(Canvas& c, double x, double y, double width, double height, Colour light, Colour dark) {
    c.fill(rect(x, y, width, height, height / 2), down({light, dark}));
    // The light streak stops 3 short of each end, so a bar has to be wider than 6 to show it.
    c.fill(rect(x + 3, y + 1.2, width - 6, 1.5, .7), 0xFFFFFF, .35);
}

void hollow(Canvas& c, double x, double y, double width, double height) {
    const Shape shape = rect(x, y, width, height, 8);
    c.fill(shape, down({0xDCCA9E, 0xF0E3C4}));
    c.stroke(shape, 2, 0x5A3F26);
    // A faint broad line under the upper edge acts as the shade of the rim and makes the field
    // look sunk.
    c.stroke(path("M", x + 8, y + 3.5, "H", x + width - 8), 3, 0x5A3F26, .30);
}

void checkBox(Canvas& c, double x, double y, double size, bool on) {
    const Shape box = rect(x, y, size, size, 8);
    c.fill(box, down({0xDCCA9E, 0xF0E3C4}));
    c.stroke(box, 2, 0x5A3F26);
    // The tick's points scale with the box but its thickness of 6 does not. At size 40 it runs
    // from (8, 20.8) through (16.8, 30.4) to (36, 3.2).
    if (on)
        c.stroke(path("M", x + size * .2, y + size * .52, "L", x + size * .42, y + size * .76, "L",
                      x + size * .9, y + size * .08),
                 6, vermilion);
}

void tab(Canvas& c, double x, double y, double width, double height, bool on) {
    // Only the right corners are rounded, by 9; the left edge stays straight. The height must be
    // at least 18 for both curves to fit.
    const Shape slip =
        path("M", x, y, "H", x + width - 9, "Q", x + width, y, x + width, y + 9, "V", y + height - 9, "Q",
             x + width, y + height, x + width - 9, y + height, "H", x, "Z");
    c.blurred(slip.moved(2, 4), 2, 0x3A281B, .35);
    c.fill(slip, on ? across({0x952A1D, 0xC24433}) : across({0xB59A66, 0xDCC794}));
    c.stroke(slip, 1.1, 0x5A3F26, .45);
}

void tipBand(Canvas& c, double x, double y, double width, double height) {
    const Colour dark = deepLacquer;
    c.fill(rect(x, y, width, height),
           across({dark.fade(0), dark.fade(.95), dark.fade(.96), dark.fade(.95), dark.fade(0)}));
    // The gold lines leave 18% free on each side, where the band fades out: at a width of 500 they
    // start at 90 and are 320 long.
    c.stroke(path("M", x + width * .18, y + 2, "h", width * .64, "M", x + width * .18, y + height - 2, "h",
                  width * .64),
             1.2, gold, .6);
}

// height includes the shadow: of 72, the bar itself gets the lower 64.
void statusBar(Canvas& c, double width, double height) {
    c.fill(rect(0, 0, width, 8), down({deepest.fade(0), deepest.fade(.45)}));
    c.fill(rect(0, 8, width, height - 8), down({0x4B2820, 0x27110E}));
    c.fill(rect(0, 8, width, 1.5), gold, .7);
    c.fill(rect(0, 12, width, 1), gold, .22);
}

void rail(Canvas& c, double x, double y, double width) {
    c.blurred(rect(x, y + 9, width, 5, 2), 3, shadow, .4);
    c.fill(rect(x, y, width, 11, 5.5), down({0x6B3A2E, 0x2E1511}));
    // With a radius of 9 on a rail 11 thick, the knob stands out 3.5 above and below, and 5 left
    // of x.
    c.fill(circle(x + 4, y + 5.5, 9), down({0xE9C790, 0xA9713C}));
}

void groupPanel(Canvas& c, double width, double height) {
    // The inset of 1 keeps the outer half of the 1.2 line inside the given size.
    const Shape shape = rect(1, 1, width - 2, height - 2, 8);
    c.fill(shape, 0xB99B62, .22);
    c.stroke(shape, 1.2, 0x8A6A3A, .55);
}

void listRow(Canvas& c, double width, double height, bool chosen) {
    if (chosen) {
        c.fill(rect(0, 0, width, height), across({vermilion.fade(.16), vermilion.fade(0)}));
        // The marker leaves 10 free above and below, so a chosen row must be higher than 20.
        c.fill(rect(0, 10, 5, height - 20, 2.5), vermilion);
    }
    c.fill(rect(0, height - 1.2, width, 1.2), 0x8A6A3A, .5);
}

void sheet(Canvas& c, double x, double y, double width, double height, double radius) {
    const Shape shape = rect(x, y, width, height, radius);
    c.fill(shape, glow({{0, 0xF6ECD5}, {.6, 0xEBDDBD}, {1, 0xD9C496}}, .5, .5, .75));
    c.texture(shape, textures::sheetBlots);
    c.texture(shape, textures::sheetFibres);
}

void roller(Canvas& c, double x, double y, double width, double height) {
    c.blurred(rect(x - width / 2 + 5, y + 8, width, height, 8), 6, deepest, .45);
    // The knobs come first because the barrel, starting 16 in, covers the inner 10 of their 26 and
    // leaves 16 showing at each end.
    for (double knob : {y, y + height - 26}) {
        const Shape end = rect(x - width * .32, knob, width * .64, 26, 6);
        c.fill(end, across({0x8A5A30, 0xF0D09B, 0x8A5A30}));
        c.stroke(end, 1.2, 0x3A281B);
    }
    c.fill(rect(x - width / 2, y + 16, width, height - 32, 6),
           across({0x2A1310, 0x7A4536, 0x3B1E19, 0x1E0E0B}));
    c.fill(rect(x - width / 2, y + 30, width, 3), gold, .75);
    c.fill(rect(x - width / 2, y + height - 33, width, 3), gold, .75);
}

void scroll(Canvas& c, double x, double y, double width, double height) {
    c.blurred(rect(x + 16, y + 24, width - 32, height - 36, 4), 10, deepest, .5);
    // The sheet reaches 12 under each roller, so no gap shows between them; the rollers must
    // therefore be drawn last. The shading is 26 wide, of which 14 stays visible beside the
    // roller.
    sheet(c, x + 16, y + 14, width - 32, height - 28);
    c.stroke(rect(x + 44, y + 24, width - 88, height - 48, 2), 1.2, 0x8A6A3A, .45);
    const Colour shade = 0x4A2E14;
    c.fill(rect(x + 16, y + 14, 26, height - 28), across({shade.fade(.45), shade.fade(0)}));
    c.fill(rect(x + width - 42, y + 14, 26, height - 28), across({shade.fade(0), shade.fade(.45)}));
    roller(c, x + 14, y, 28, height);
    roller(c, x + width - 14, y, 28, height);
}

void titleLines(Canvas& c, double x, double y, double room, double length) {
    // way mirrors one drawing to both sides, with the line running outwards. With x 300, room 200
    // and length 60, the left line goes from 200 to 140, the right one from 400 to 460.
    for (int way : {-1, 1}) {
        const double from = x + way * room / 2;
        c.stroke(path("M", from, y, "h", way * length), 1.6, ink, .45);
        c.fill(path("M", from, y - 6, "l", way * 6, "6l", way * -6, "6l", way * -6, "-6Z"), vermilion);
    }
}

void hangingScroll(Canvas& c, double x, double y, double width, double height, bool chosen) {
    c.blurred(rect(x - width / 2 + 6, y + 14, width, height, 4), 9, deepest, .4);
    sheet(c, x - width / 2, y, width, height);
    c.stroke(path("M", x - 44, y - 2, "L", x, y - 26, "L", x + 44, y - 2), 2.5, deepVermilion);
    // The lower rod is longer than the upper. The dark roller on each is 4 wider than the sheet
    // and covers the rod's middle, leaving ends of 11 above and 15 below.
    for (auto [top, length] : {std::pair(y - 4, width + 26), std::pair(y + height - 4, width + 34)}) {
        c.fill(rect(x - length / 2, top - 7, length, 18, 6), down({0xF0D09B, 0xA9713C, 0x6B4220}));
        c.fill(rect(x - width / 2 - 2, top - 9, width + 4, 22, 4), down({0x7A4536, 0x3B1E19, 0x1E0E0B}));
    }
    c.stroke(rect(x - width / 2 + 12, y + 22, width - 24, height - 44, 2), chosen ? 3.2 : 1.2,
             chosen ? vermilion : Colour(0x8A6A3A), chosen ? 1 : .5);
}
