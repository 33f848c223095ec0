#pragma once

#include "Shape.h"

#include <string_view>
#include <vector>

// The packaged face, as outlines.
struct Glyph {
    Shape outline;  // for a size of 1, origin on the base line, y down
    double left = 0, top = 0, right = 0, bottom = 0, advance = 0;
    double edges = 0;  // the length of the outline: 5 for a few strokes, 15 for very many

    double centreX() const { return (left + right) / 2; }
    double centreY() const { return (top + bottom) / 2; }
};

enum class Align { Left, Centre, Right };

void loadFont(const char* file);
const Glyph& glyph(char32_t character);
std::vector<char32_t> characters(std::string_view utf8);

// The middle of the ink lies on x, y.
Shape centred(char32_t character, double x, double y, double size, double stretch = 1);
// A line of text on its base line.
Shape text(std::string_view utf8, double x, double y, double size, Align align = Align::Left,
           double spacing = 0);
double textWidth(std::string_view utf8, double size, double spacing = 0);
