/*
 * Draws characters, lines of text and round game pieces on a Canvas, choosing the manner by size
 * and by how crowded a glyph is. A piece is built from back to front: shadow, side of the disc,
 * face with grain and rim, then ring and character. Large pieces go through carved(), which may
 * shape the edges with Canvas::carve; small ones use plain fills and strokes.
 */
#include "Carving.h"

#include <algorithm>

namespace {
constexpr double dense = 12.5, tooDense = 14;  // edges; beyond that the knife would close the gaps
}

double strokeFor(char32_t character, double size) {
    // The share of the size falls from .030 at 9.3 edges to 0 at 16.8. With 12.3 edges and size
    // 100 it is .030 - .012 = .018, so 1.8.
    return size * std::clamp(.030 - (glyph(character).edges - 9.3) * .004, 0., .030);
}

void carved(Canvas& c, char32_t character, double x, double y, double size, Colour colour, Colour edge) {
    const double thicken = strokeFor(character, size);
    // The light copy sits lower and is drawn first, so a rim of it shows under the character: 2.2
    // at size 100, and at least .8 so that it survives at small sizes.
    const Shape below = centred(character, x, y + std::max(.8, size * .022), size, 1.05);
    c.fill(below, edge, .65);
    c.stroke(below, thicken, edge, .65);
    const Shape shape = centred(character, x, y, size, 1.05);
    // Smaller or denser characters get a plain fill and stroke instead of the rounded, rough
    // edges.
    if (size >= 56 && glyph(character).edges < tooDense)
        c.carve(shape, thicken, colour, size * .012, .10);
    else
        c.fill(shape, colour), c.stroke(shape, thicken, colour);
}

void printed(Canvas& c, char32_t character, double x, double y, double size, Colour colour, double thicken,
             double stretch) {
    const Shape shape = centred(character, x, y, size, stretch);
    c.fill(shape, colour);
    if (thicken > 0) c.stroke(shape, thicken, colour);
}

void write(Canvas& c, std::string_view line, double x, double y, double size, Colour colour, Align align,
           double thicken, double spacing) {
    const Shape shape = text(line, x, y, size, align, spacing);
    c.fill(shape, colour);
    if (thicken > 0) c.stroke(shape, thicken, colour);
}

void pieceShadow(Canvas& c, double x, double y, double diameter) {
    const double r = diameter / 2;
    c.blurred(ellipse(x + diameter * .03, y + r * .80 + diameter * .085, r * .98, r * .40), diameter * .045,
              colours::shadow, .42);
}

void pieceBody(Canvas& c, double x, double y, double diameter, Side side, double shift, bool shadow) {
    const bool own = side == Side::Own;
    const double r = diameter / 2;
    if (shadow) pieceShadow(c, x, y, diameter);
    // The same disc, lower by .085 of the diameter, shows under the face as the side of the wood:
    // 8.5 at diameter 100.
    c.fill(circle(x, y + diameter * .085, r), own ? down({0xA9713C, 0x5E391B}) : down({0x7A6443, 0x3B2C1C}));
    const Shape face = circle(x, y, r);
    c.fill(face, own ? glow({{0, 0xF8DFB0}, {.55, 0xE8BE82}, {1, 0xC98F4E}}, .42, .32, .75)
                     : glow({{0, 0xF1E5C8}, {.55, 0xD2BE94}, {1, 0x9C835C}}, .42, .32, .75));
    c.texture(circle(x, y, r - .5), textures::grain, shift);
    // With half its width of .9 on either side, the rim ends exactly at the edge of the face.
    c.stroke(circle(x, y, r - .9), 1.8, down({{0xFFF0CF, .9}, {0xFFF0CF, 0}, {0x5E391B, .35}}));
}

void pieceCharacter(Canvas& c, double x, double y, double diameter, char32_t character, Side side) {
    const bool own = side == Side::Own;
    const double r = diameter / 2;
    const Colour colour = own ? 0xA3281B : 0x2A201A;
    // At 72 the character is .60 * 72 = 43 high at most, so carved() still fills it plainly; its
    // carving starts at a diameter of about 93.
    if (diameter >= 72) {
        const double ring = r * .84, width = std::max(1.6, diameter * .022);
        c.stroke(circle(x, y + width * .55, ring), width, 0xFFEBC2, .55);
        c.stroke(circle(x, y, ring), width, colour);
        carved(c, character, x, y, diameter * (glyph(character).edges < dense ? .60 : .565), colour);
        return;
    }
    c.stroke(circle(x, y, r * .90), 1.5, colour, .6);
    // Without the heavy ring there is room for a larger character, .66 of the diameter.
    const double size = diameter * .66;
    const Shape shape = centred(character, x, y + std::max(.8, size * .022), size, 1.05);
    c.fill(shape, 0xFFEBC2, .65);
    printed(c, character, x, y, size, own ? Colour(0x8E1B10) : colour, diameter * .016, 1.05);
}

void piece(Canvas& c, double x, double y, double diameter, char32_t character, Side side, bool shadow) {
    // The remainder gives a character the same grain wherever it is drawn, while different
    // characters mostly differ.
    pieceBody(c, x, y, diameter, side, character % 97, shadow);
    pieceCharacter(c, x, y, diameter, character, side);
}
