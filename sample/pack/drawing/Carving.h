#pragma once

#include "Canvas.h"
#include "Font.h"

// What the look is made of: carved characters and the chess pieces that carry them.

enum class Side { Own, Other };

// Strokes get thinner for characters that have many of them.
double strokeFor(char32_t character, double size);

// A single character cut into wood or bronze: a light lower edge, then the colour.
void carved(Canvas& c, char32_t character, double x, double y, double size, Colour colour,
            Colour edge = 0xFFEBC2);
// Printed, not carved: seals, discs, tabs.
void printed(Canvas& c, char32_t character, double x, double y, double size, Colour colour,
             double thicken = 0, double stretch = 1);
void write(Canvas& c, std::string_view line, double x, double y, double size, Colour colour,
           Align align = Align::Left, double thicken = 0, double spacing = 0);

// x, y: the middle of the face.
void piece(Canvas& c, double x, double y, double diameter, char32_t character, Side side = Side::Own,
           bool shadow = true);
// The wooden disc alone, for figures whose character sits on a part of its own.
void pieceBody(Canvas& c, double x, double y, double diameter, Side side, double shift, bool shadow);
void pieceCharacter(Canvas& c, double x, double y, double diameter, char32_t character, Side side);
void pieceShadow(Canvas& c, double x, double y, double diameter);
