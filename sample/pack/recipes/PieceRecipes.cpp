/*
 * Draws pieces, items, cells and marks for the picture lists. A recipe reads its words, makes a
 * canvas with room for side and shadow, and passes on the centre or corner that fits this room, so
 * a canvas size and the position beside it must change together. Where two words feed one call,
 * the first is put into a local beforehand: words are taken in order, and C++ doesn't fix the
 * order in which arguments are evaluated.
 */
#include "Recipes.h"

#include "drawing/Wares.h"

using namespace colours;

namespace {

Canvas generalPiece(Words& words) {
    const double diameter = words.number("diameter");
    const char32_t character = faceOf(words);
    const Side side = sideOf(words);
    Canvas c(diameter * 1.16, diameter * 1.3);
    // For a diameter of 100 the canvas is 116 by 130 and the disc reaches from 6 to 106 in height,
    // which leaves 24 below it for side and shadow.
    piece(c, c.width() / 2, diameter * .56, diameter, character, side);
    return c;
}

// Screens cut 10 off the edges of a head, so nothing stands there.
Canvas head(Words& words) {
    const char32_t character = faceOf(words);
    Canvas c(104, 104);
    // A diameter of 76 around 52,48 puts the disc at 14 to 90 across and 10 to 86 down, within the
    // 10 to 94 that remain after the cut.
    piece(c, 52, 48, 76, character, sideOf(words));
    return c;
}

Canvas itemPicture(Words& words) {
    // Tables name the kind by number: equipment, gem, material, and four kinds that are used up.
    const Ware kind = choice<Ware>(words.word("kind"), {{"plaque", Ware::Plaque},
                                                        {"seal", Ware::Seal},
                                                        {"coin", Ware::Coin},
                                                        {"1", Ware::Plaque},
                                                        {"2", Ware::Seal},
                                                        {"3", Ware::Seal},
                                                        {"4", Ware::Coin},
                                                        {"5", Ware::Coin},
                                                        {"6", Ware::Coin}});
    Canvas c(88, 88);
    // ware measures its offsets for a size of 74, so here they apply unscaled. The centre lies 2
    // above that of the canvas, as the shadow falls downwards and needs the room there.
    ware(c, 44, 42, 74, kind, thingOf(words.rest()));
    return c;
}

Canvas cellPicture(Words& words) {
    const double size = words.number("size");
    const std::string kind = words.word("quality");
    // The 3 left below the square is just what cell and soulCell need, whose shadow lies 3 lower
    // than the frame.
    Canvas c(size + 6, size + 6);
    if (kind == "empty" || kind == "locked")
        emptyCell(c, 3, 3, size, kind == "locked");
    else if (kind == "soul")
        soulCell(c, 3, 3, size);
    else
        cell(c, 3, 3, size, std::stoi(kind));
    return c;
}

// As many marks as a general has ranks.
Canvas marks(Words& words) {
    const int count = int(words.number("count"));
    Canvas c(count * 20 + 2, 22);
    for (int i = 0; i < count; ++i) {
        // A diamond is 16 wide in a step of 20: the first runs from 3 to 19, the second from 23 to
        // 39, and three need a canvas of 62.
        const Shape mark = path("M", 11 + i * 20, 2, "l8 9l-8 9l-8 -9Z");
        c.fill(mark, down({0xE8604A, 0xA02E20}));
        c.stroke(mark, 1.4, 0xF3D287);
    }
    return c;
}

// Where gear of a kind goes, while there is none.
Canvas ghost(Words& words) {
    const char32_t character = characterOf(words);
    Canvas c(88, 88);
    printed(c, character, 44, 44, 50, 0x6A5746, .6);
    Canvas faint(88, 88);
    // The finished picture is faded as a whole, so strokes that overlap don't show through one
    // another. fading has to live until draw is done.
    const auto fading = faint.faded(.4);
    faint.draw(c, 0, 0);
    return faint;
}

Canvas discPicture(Words& words) {
    const double diameter = words.number("diameter");
    const char32_t character = characterOf(words);
    // choice returns by value; binding the result to a const reference keeps it alive to the end
    // of the function.
    const DiscColours& look =
        choice<DiscColours>(words.word("colour", "wood"),
                            {{"wood", woodDisc}, {"jade", jadeDisc}, {"red", redDisc}, {"dark", darkDisc}});
    Canvas c(diameter + 4, diameter + 4);
    disc(c, c.width() / 2, c.height() / 2 - .5, diameter, character, look);
    return c;
}

}  // namespace

const Recipes pieceRecipes = {
    {"piece", generalPiece},
    {"head", head},
    {"soldier",
     [](Words& words) {
         const char32_t character = troopOf(words);
         Canvas c(50, 54);
         piece(c, 25, 24, 44, character, sideOf(words));
         return c;
     }},
    // The parts of a piece that moves: the disc, its shadow, the character.
    {"disc-body",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d + 4, d * 1.09 + 4);
         pieceBody(c, c.width() / 2, d / 2 + 2, d, sideOf(words), 5, false);
         return c;
     }},
    {"disc-shadow",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d * 1.24, d * .7);
         // For a diameter of 100 the ellipse leaves 13 free at either side and 15 above and below,
         // room for a blur of 4.5.
         c.blurred(ellipse(c.width() / 2, c.height() / 2, d * .49, d * .20), d * .045, shadow, .42);
         return c;
     }},
    {"disc-face",
     [](Words& words) {
         const double d = words.number("diameter");
         const char32_t character = faceOf(words);
         Canvas c(d + 4, d + 4);
         // The centre is the same as in disc-body, d / 2 + 2 from the left and the top, so the two
         // fit when their top left corners are laid together.
         pieceCharacter(c, c.width() / 2, d / 2 + 2, d, character, sideOf(words));
         return c;
     }},
    {"flag",
     [](Words& words) {
         const char32_t character = troopOf(words);
         const bool own = sideOf(words) == Side::Own;
         Canvas c(38, 34);
         const Shape cloth("M2 3Q14 -1 22 4Q28 7 36 4L29 17L36 30Q26 33 20 29Q12 26 2 30Z");
         c.fill(cloth, own ? down({0xC94C3A, 0x8A251A}) : down({0x5A4A3E, 0x2A201A}));
         c.stroke(cloth, 1.2, own ? Colour(0x5C1710) : Colour(0x160B08), .9);
         printed(c, character, 15.5, 16.5, 21, 0xF8E3BF, .5);
         return c;
     }},
    {"pole",
     [](Words& words) {
         const double height = words.number("height");
         Canvas c(8, height);
         c.fill(rect(2.5, 3, 3, height - 3, 1.5), across({0x8A5A30, 0x4A2C16}));
         c.fill(circle(4, 3.5, 3), 0xCFA550);
         return c;
     }},
    {"item", itemPicture},
    {"cell", cellPicture},
    {"ghost", ghost},
    {"disc", discPicture},
    {"coin",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d + 4, d + 4);
         coin(c, c.width() / 2, c.height() / 2 - 1, d);
         return c;
     }},
    {"ingot",
     [](Words& words) {
         const double d = words.number("size");
         Canvas c(d + 4, d + 4);
         ingot(c, c.width() / 2, c.height() / 2 - 1, d);
         return c;
     }},
    {"skill",
     [](Words& words) {
         const double d = words.number("diameter");
         const char32_t character = characterOf(words);
         Canvas c(d + 4, d + 12);
         skillSeal(c, c.width() / 2, d / 2 + 2, character, d / 2);
         return c;
     }},
    {"dot",
     [](Words&) {
         Canvas c(26, 26);
         redDot(c, 13, 12.5);
         return c;
     }},
    {"chosen",
     [](Words& words) {
         const double size = words.number("size");
         Canvas c(size + 20, size + 20);
         // The ring lies 6 outside the square and half its line adds 3, so 1 of the 10 stays free.
         chosenRing(c, 10, 10, size);
         return c;
     }},
    {"marks", marks},
};
