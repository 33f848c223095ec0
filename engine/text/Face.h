#pragma once
#include <cstdint>

#include "engine/graphics/Pixels.h"

// The one typeface of the game, whatever font name is asked for.
namespace engine::face {

// 0 for characters that the face lacks; it then shows its own mark for them.
uint32_t glyphOf(char32_t character);
// How far the next character stands from this one, in parts of the font size.
float advanceOf(uint32_t glyph);

// White pixels of one glyph. Lengths in 1/64 pixel.
struct Shape {
    uint32_t glyph;
    int size;
    int growth;  // how far the strokes are thickened on each side
    int shift;   // to the right, less than a pixel
    friend bool operator==(const Shape&, const Shape&) = default;
};
struct Bitmap {
    Pixels pixels;          // empty for blanks
    int left = 0, top = 0;  // of the upper left corner from the pen's place on the baseline, y up
};
Bitmap draw(const Shape& shape);

}  // namespace engine::face
