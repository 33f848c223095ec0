#pragma once
#include <optional>
#include <vector>

#include "Canvas.h"

// A picture in at most 256 colours, a third as large on disk.
struct Indexed {
    struct Colour {
        uint8_t r, g, b, a;
    };
    std::vector<Colour> palette;
    std::vector<uint8_t> indices;  // one for each pixel
};

// Nothing when that could be seen.
std::optional<Indexed> withPalette(const Canvas::Pixels& pixels);
