#pragma once

#include "Colour.h"

typedef struct _cairo_surface cairo_surface_t;

// A repeating field of fine noise that lies over a surface: wood grain, paper fibres, blots.
// `x` and `y` are periods a unit; a small one with a large one gives long threads.
struct Texture {
    const char* name;
    double x, y;
    int octaves, seed;
    Colour colour;
    double strength, threshold, contrast;
};

namespace textures {
constexpr Texture grain{"grain", .012, .22, 3, 7, 0x5E3412, .42, .42, 2.2};
constexpr Texture uprightGrain{"uprightGrain", .2, .012, 3, 9, 0x5E3412, .36, .42, 2.2};
constexpr Texture mapBlots{"mapBlots", .004, .006, 3, 3, 0x8A6A3A, .34, .46, 2.6};
constexpr Texture mapFibres{"mapFibres", .03, .34, 2, 5, 0x7A5A30, .07, .45, 2.4};
constexpr Texture sheetBlots{"sheetBlots", .006, .008, 3, 8, 0x8A6A3A, .20, .47, 2.4};
constexpr Texture sheetFibres{"sheetFibres", .02, .5, 2, 5, 0x7A5A30, .08, .45, 2.4};
}  // namespace textures

// Between 0 and 1, around one half; repeats after `periodX` and `periodY` whole steps.
double noise(double x, double y, int octaves, int seed, int periodX, int periodY);

// The texture's opacity as a tile, drawn once for the whole run. One of its pixels covers pixelX x pixelY
// units.
struct TextureTile {
    cairo_surface_t* surface;
    double pixelX, pixelY;
};
const TextureTile& textureTile(const Texture& texture);
