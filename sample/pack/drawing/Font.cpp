/*
 * Turns characters of one FreeType face into outlines of size 1 and sets them singly or as lines
 * of text. loadFont has to succeed first, because load reads the shared face. glyph loads a
 * character on its first use and keeps it; centred, text and textWidth scale what it returns.
 */
#include "Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_BBOX_H

#include <cmath>
#include <map>
#include <mutex>
#include <stdexcept>
#include <string>

namespace {

// Held by glyph during lookup and loading: it guards the cache and also the face, whose one glyph
// slot is overwritten by each FT_Load_Char.
std::mutex mutex;
FT_Face face = nullptr;

Glyph load(char32_t character) {
    // FreeType loads glyph 0 without an error for an unmapped character, hence the second test.
    // Unscaled loading leaves coordinates in font units.
    if (FT_Load_Char(face, character, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Char_Index(face, character) == 0)
        throw std::runtime_error("the font has no character " + std::to_string(unsigned(character)));
    FT_Outline& outline = face->glyph->outline;
    const double em = face->units_per_EM;

    struct Drawing {
        Shape shape;
        double em;
        bool open = false;
    } drawing{{}, em};
    FT_Outline_Funcs calls{};
    // FreeType reports no end of a contour, so each move closes the one before and the last is
    // closed after decomposing. Fonts count y upwards, hence the minus: with 1000 units per em,
    // (500, 700) becomes (.5, -.7).
    calls.move_to = [](const FT_Vector* to, void* user) {
        auto& d = *static_cast<Drawing*>(user);
        if (d.open) d.shape.close();
        d.open = true;
        d.shape.move(to->x / d.em, -to->y / d.em);
        return 0;
    };
    calls.line_to = [](const FT_Vector* to, void* user) {
        auto& d = *static_cast<Drawing*>(user);
        d.shape.line(to->x / d.em, -to->y / d.em);
        return 0;
    };
    calls.conic_to = [](const FT_Vector* control, const FT_Vector* to, void* user) {
        auto& d = *static_cast<Drawing*>(user);
        d.shape.quad(control->x / d.em, -control->y / d.em, to->x / d.em, -to->y / d.em);
        return 0;
    };
    calls.cubic_to = [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* user) {
        auto& d = *static_cast<Drawing*>(user);
        d.shape.curve(a->x / d.em, -a->y / d.em, b->x / d.em, -b->y / d.em, to->x / d.em, -to->y / d.em);
        return 0;
    };
    FT_Outline_Decompose(&outline, &calls, &drawing);
    if (drawing.open) drawing.shape.close();

    FT_BBox box;
    FT_Outline_Get_BBox(&outline, &box);
    // Each step counts by its straight distance from the last point, even on a curve. Close adds
    // nothing, as FreeType has already drawn back to the start.
    double edges = 0, x = 0, y = 0;
    for (const Shape::Step& step : drawing.shape.steps()) {
        if (step.op == Shape::Op::Close) continue;
        if (step.op != Shape::Op::Move) edges += std::hypot(step.x - x, step.y - y);
        x = step.x, y = step.y;
    }
    return {std::move(drawing.shape),
            box.xMin / em,
            -box.yMax / em,
            box.xMax / em,
            -box.yMin / em,
            face->glyph->metrics.horiAdvance / em,
            edges};
}

}  // namespace

void loadFont(const char* file) {
    FT_Library library;
    if (FT_Init_FreeType(&library) != 0 || FT_New_Face(library, file, 0, &face) != 0)
        throw std::runtime_error(std::string("cannot read the font ") + file);
}

// The reference stays good after the lock is released, because a map never moves its elements. If
// load throws, nothing is stored.
const Glyph& glyph(char32_t character) {
    static std::map<char32_t, Glyph> known;
    std::lock_guard lock(mutex);
    const auto found = known.find(character);
    return found != known.end() ? found->second : known.emplace(character, load(character)).first->second;
}

std::vector<char32_t> characters(std::string_view utf8) {
    std::vector<char32_t> result;
    for (size_t i = 0; i < utf8.size();) {
        const unsigned char first = utf8[i];
        const int more = first < 0x80 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
        // The mask keeps the payload bits of the first byte. E4 B8 AD: more is 2, the mask 0x0F,
        // and 4, 0x38, 0x2D join to 0x4E2D. Bytes cut off at the end are left out of the value.
        char32_t value = more == 0 ? first : first & (0x3F >> more);
        for (int k = 1; k <= more && i + k < utf8.size(); ++k) value = value << 6 | (utf8[i + k] & 0x3F);
        result.push_back(value);
        i += more + 1;
    }
    return result;
}

Shape centred(char32_t character, double x, double y, double size, double stretch) {
    const Glyph& g = glyph(character);
    // The ink's middle goes to the origin before scaling, so stretch widens it evenly to both
    // sides.
    return g.outline.moved(-g.centreX(), -g.centreY()).scaled(size * stretch, size).moved(x, y);
}

Shape text(std::string_view utf8, double x, double y, double size, Align align, double spacing) {
    if (align != Align::Left) x -= textWidth(utf8, size, spacing) * (align == Align::Centre ? .5 : 1);
    Shape line;
    for (char32_t character : characters(utf8)) {
        const Glyph& g = glyph(character);
        line.add(g.outline.scaled(size, size).moved(x, y));
        x += g.advance * size + spacing;
    }
    return line;
}

double textWidth(std::string_view utf8, double size, double spacing) {
    double width = 0;
    for (char32_t character : characters(utf8)) width += glyph(character).advance * size + spacing;
    // No spacing follows the last character: three advances of 1 at size 20 and spacing 4 give 3 *
    // 24 - 4 = 68.
    return width > 0 ? width - spacing : 0;
}
