/*
 * Turns words and digits into pictures whose size follows from the text: a recipe measures its
 * line or counts its characters, opens a Canvas with room for outline or frame, then draws from
 * the back to the front. Text, banner and stamp take the rest of the words as their line, after
 * size and colour have been read by name. The tiles and digits recipes instead lay characters out
 * in cells of equal width, so that a label can find a digit by its place in the strip.
 */
#include "Recipes.h"

#include "drawing/Carving.h"

using namespace colours;

namespace {

// Splits at a backslash followed by an n, the two characters as typed, not at a real line break.
// The copy is eaten from the front, two characters more than the line each time. Empty words still
// give one empty line, so the result has at least one entry and `lines.size() - 1` in textPicture
// can't wrap around.
std::vector<std::string> linesOf(std::string words) {
    std::vector<std::string> lines;
    for (size_t end; (end = words.find("\\n")) != words.npos; words.erase(0, end + 2)) {
        lines.push_back(words.substr(0, end));
    }
    lines.push_back(words);
    return lines;
}

Canvas textPicture(Words& words) {
    const double size = words.number("size");
    const Colour colour = colourOf(words);
    const std::vector<std::string> lines = linesOf(words.rest());
    // From size 34 up, letters stand apart by .08 of the size and get a thicker edge.
    const bool heading = size >= 34;
    const double halo = 2, spacing = heading ? size * .08 : 0, lineHeight = size * 1.7;
    double width = 0;
    for (const std::string& line : lines) width = std::max(width, textWidth(line, size, spacing));
    // The width leaves room for the halo and 1 more on both sides. With size 20, two lines stand
    // 34 apart and need a height of 34 + 26 = 60.
    Canvas c(width + 2 * halo + 2, lineHeight * double(lines.size() - 1) + size * 1.3);
    // A dark colour gets a light outline and a light one gets ink, so that the words stand out on
    // either ground.
    const bool dark = colour.r + colour.g + colour.b < 1.9;
    for (size_t i = 0; i < lines.size(); ++i) {
        // The text is centred on a point that is worked out anew for each line, half its width
        // from the left margin. So lines of different lengths all begin at 3.
        const double middle = halo + 1 + textWidth(lines[i], size, spacing) / 2;
        const Shape shape =
            text(lines[i], middle, size + lineHeight * double(i), size, Align::Centre, spacing);
        // The wide stroke must come first: it reaches 2 to both sides of the outline, and the fill
        // then covers its inner half.
        c.stroke(shape, 2 * halo, dark ? lightPaper : ink, dark ? .7 : .85);
        c.fill(shape, colour);
        c.stroke(shape, heading ? 1 : .4, colour);
    }
    return c;
}

// Words that appear for a moment: on a brush stroke that fades out to both sides.
Canvas banner(Words& words) {
    const double size = words.number("size");
    const std::string line = words.rest();
    const double width = textWidth(line, size, size * .2), height = size * 1.5;
    // The extra width is 1.5 times the size on each side, where the red can fade out beyond the
    // words. With size 40 and words 200 wide, the canvas is 320 by 60 and the two lines run from
    // 40 to 280.
    Canvas c(width + size * 3, height);
    const Colour red = 0x952A1D;
    c.fill(rect(0, 0, c.width(), height),
           across({red.fade(0), red.fade(.95), red, red.fade(.95), red.fade(0)}));
    c.stroke(path("M", size, 3, "H", c.width() - size, "M", size, height - 3, "H", c.width() - size), 1.4,
             0xF3C9A0, .6);
    write(c, line, c.width() / 2, height / 2 + size * .36, size, 0xFBEBCB, Align::Centre, 1, size * .2);
    return c;
}

// Pressed onto paper: a frame and its words in one colour.
Canvas stamp(Words& words) {
    const double size = words.number("size");
    const Colour colour = colourOf(words);
    const std::string line = words.rest();
    const double width = textWidth(line, size, size * .1), inset = size * .28;
    // The 12 are a margin of 6 on each side, outside the frame; the inset lies between the frame
    // and the words.
    Canvas c(width + 2 * inset + 12, size * 1.1 + 2 * inset + 12);
    const double w = c.width() - 12, h = c.height() - 12, frame = std::max(2.5, size * .07);
    const auto fading = c.faded(.94);
    // The spacing has to be the one that the width was measured with, or the words would not fit
    // their frame.
    c.carve(text(line, c.width() / 2, c.height() / 2 + size * .36, size, Align::Centre, size * .1),
            size * .035, colour, size * .012, .25);
    // A stroke lies half on each side of its path, so the path moves in by half the frame's
    // thickness and the outer edge stays 6 from the canvas's border.
    c.stroke(rect(6 + frame / 2, 6 + frame / 2, w - frame, h - frame, size * .12), frame, colour);
    return c;
}

// A strip of 0 to 9 in cells of one size, for labels that show digits; sign: a tile with + or -.
Canvas numberTiles(Words& words) {
    struct Look {
        Colour light, dark;
        double width, height, size;
    };
    // Skill cells are 30 by 40, the others 25 by 35; a label that shows the strip has to count in
    // the same cells.
    const Look look = choice<Look>(words.word("colour"), {{"loss", {0x5A3A30, 0x24110E, 25, 35, 31}},
                                                          {"skill", {0xC94C3A, 0x7E2119, 30, 40, 36}},
                                                          {"heal", {0x5F8C78, 0x2F5446, 25, 35, 31}}});
    const std::string glyphs = words.word("glyphs");
    const auto letters = characters(glyphs);
    Canvas c(double(letters.size()) * look.width, look.height);
    for (size_t i = 0; i < letters.size(); ++i) {
        // A tile is 1 narrower than its cell and starts .5 in, which leaves a gap of 1 between
        // neighbours.
        const double x = double(i) * look.width, w = look.width - 1, h = look.height - 1;
        // The dark tile shows below the lit face, which is 3 shorter, as a lower edge. The
        // character is centred on the face, not on the whole tile: in a cell 35 high its middle is
        // at 15.5.
        c.fill(rect(x + .5, 0, w, h, 5), look.dark);
        c.fill(rect(x + .5, 0, w, h - 3, 5), down({look.light, look.dark}));
        c.stroke(rect(x + 1.5, 1, w - 2, h - 5, 4), 1, 0xFBEBCB, .45);
        const double cx = x + look.width / 2, cy = (h - 3) / 2;
        // Signs are drawn as bars 14 long instead of being printed; a plus is the minus with an
        // upright bar across it.
        if (letters[i] == U'-' || letters[i] == U'+') {
            c.stroke(path("M", cx - 7, cy, "h14"), 4, 0xFFF4DC);
            if (letters[i] == U'+') c.stroke(path("M", cx, cy - 7, "v14"), 4, 0xFFF4DC);
        } else {
            printed(c, letters[i], cx, cy, look.size, 0xFFF4DC, .9);
        }
    }
    return c;
}

// Plain digits for labels that show numbers in pictures.
Canvas digitStrip(Words& words) {
    const double size = words.number("size");
    const Colour colour = colourOf(words);
    const auto letters = characters(words.word("glyphs"));
    // Rounded up so that each cell starts on a whole pixel: size 20 gives 12.4, so 13, and ten
    // digits are 130 wide.
    const double step = std::ceil(size * .62);
    Canvas c(step * double(letters.size()), std::ceil(size * 1.1));
    const bool dark = colour.r + colour.g + colour.b < 1.9;
    for (size_t i = 0; i < letters.size(); ++i) {
        // Outline and centre are given for a size of 1, so both are scaled before the glyph's
        // middle is moved to the middle of its cell. With size 20 the first two digits are centred
        // at 6.5 and 19.5.
        const Glyph& g = glyph(letters[i]);
        const Shape shape =
            g.outline.scaled(size, size).moved(step * (double(i) + .5) - g.centreX() * size, size * .91);
        c.stroke(shape, 3, dark ? lightPaper : ink, .8);
        c.fill(shape, colour);
        c.stroke(shape, .6, colour);
    }
    return c;
}

}  // namespace

const Recipes textRecipes = {
    {"text", textPicture},
    {"banner", banner},
    {"stamp", stamp},
    {"seal",
     [](Words& words) {
         const double size = words.number("size");
         const Colour colour = colourOf(words);
         const char32_t character = characterOf(words);
         Canvas c(size * 1.1, size * 1.1);
         const double middle = c.width() / 2;
         const Shape shape = centred(character, middle, middle, size * .9);
         const double thick = strokeFor(character, size);
         // The light ground is .09 of the size thicker than the character's own stroke, so a rim
         // of it remains when the colour is laid on top. A character whose stroke is 0 gets the
         // ground too, but is then filled without a stroke.
         c.carve(shape, thick + size * .09, lightPaper, size * .012, .2);
         c.fill(shape, colour);
         if (thick > 0) c.stroke(shape, thick, colour);
         return c;
     }},
    {"tiles", numberTiles},
    {"digits", digitStrip},
};
