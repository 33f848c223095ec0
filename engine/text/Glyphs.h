#pragma once
#include <optional>

#include "engine/graphics/Texture.h"
#include "engine/text/Face.h"

// Drawn glyphs on the shared pages, each kept while a text shows it and for a while after.
namespace engine::glyphs {

struct Glyph {
    face::Shape shape;
    int left, top;
    std::optional<Place> place;  // none for blanks
    int users = 0;
};

const Glyph* acquire(const face::Shape& shape);
void release(const Glyph* glyph);

}  // namespace engine::glyphs
