/*
 * Builds repeating gradient noise and turns it into opacity tiles, cached by texture name.
 * textureTile finds a slot and has draw fill it on first use; draw asks noise for every pixel, and
 * noise sums octaves of lattice. The periods go down the whole chain, because the tile's edges
 * meet only if each octave wraps at them. The surfaces belong to the static map, so callers must
 * not destroy them.
 */
#include "Noise.h"

#include <cairo.h>

#include <array>
#include <cmath>
#include <map>
#include <mutex>
#include <numbers>
#include <string>

namespace {

unsigned scramble(unsigned v) {
    v = (v ^ (v >> 16)) * 0x7FEB352Du;
    v = (v ^ (v >> 15)) * 0x846CA68Bu;
    return v ^ (v >> 16);
}

struct Direction {
    float x, y;
};

const std::array<Direction, 256>& directions() {
    static const auto table = [] {
        std::array<Direction, 256> all;
        for (int i = 0; i < 256; ++i) {
            const double angle = i * 2 * std::numbers::pi / 256;
            all[i] = {static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))};
        }
        return all;
    }();
    return table;
}

// Each corner of the cell contributes the offset from it projected on its own direction, and the
// four are blended. On a whole-number point the result is 0, so noise gives .5 there.
double lattice(double x, double y, unsigned seed, int periodX, int periodY) {
    const int x0 = static_cast<int>(std::floor(x)), y0 = static_cast<int>(std::floor(y));
    const double fx = x - x0, fy = y - y0;
    auto corner = [&](int dx, int dy) {
        // With a period of 12, the corner after 11 is corner 0 again, which closes the seam. This
        // needs coordinates of zero or more, as draw passes.
        const unsigned cx = (x0 + dx) % periodX, cy = (y0 + dy) % periodY;
        const Direction& d = directions()[scramble(cx * 7919u + cy * 104729u + seed * 1299709u) & 255];
        return d.x * (fx - dx) + d.y * (fy - dy);
    };
    auto smooth = [](double t) { return t * t * (3 - 2 * t); };
    const double sx = smooth(fx), sy = smooth(fy);
    const double top = corner(0, 0) * (1 - sx) + corner(1, 0) * sx;
    const double bottom = corner(0, 1) * (1 - sx) + corner(1, 1) * sx;
    return top * (1 - sy) + bottom * sy;
}

// Fine threads need every pixel of the doubled picture; blots are smooth and come from a small tile.
TextureTile draw(const Texture& texture) {
    constexpr int pixels = 1024;
    auto pixelSize = [](double frequency) { return frequency > .1 ? .5 : frequency > .01 ? 1. : 2.; };
    const double pixelX = pixelSize(texture.x), pixelY = pixelSize(texture.y);
    // Whole cells must fit the tile. For grain, .012 * 1024 * 1 = 12.288 becomes 12 and .22 * 1024
    // * .5 = 112.64 becomes 113. At least 1, since lattice takes a remainder by it.
    const int periodX = std::max(1, static_cast<int>(std::lround(texture.x * pixels * pixelX)));
    const int periodY = std::max(1, static_cast<int>(std::lround(texture.y * pixels * pixelY)));

    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, pixels, pixels);
    const int stride = cairo_image_surface_get_stride(surface);
    unsigned char* data = cairo_image_surface_get_data(surface);
    for (int y = 0; y < pixels; ++y)
        for (int x = 0; x < pixels; ++x) {
            const double n = noise(double(x) * periodX / pixels, double(y) * periodY / pixels,
                                   texture.octaves, texture.seed, periodX, periodY);
            const double alpha =
                std::clamp(texture.contrast * (n - texture.threshold), 0., 1.) * texture.strength;
            data[y * stride + x] = static_cast<unsigned char>(std::lround(alpha * 255));
        }
    cairo_surface_mark_dirty(surface);
    return {surface, pixelX, pixelY};
}

}  // namespace

double noise(double x, double y, int octaves, int seed, int periodX, int periodY) {
    double sum = 0, weight = 1;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * lattice(x, y, seed + i * 31, periodX, periodY);
        // The periods double with the coordinates, so every octave still repeats over the same
        // tile.
        x *= 2, y *= 2, periodX *= 2, periodY *= 2, weight /= 2;
    }
    return (sum + 1) / 2;
}

const TextureTile& textureTile(const Texture& texture) {
    struct Slot {
        std::once_flag once;
        TextureTile tile{};
        ~Slot() { cairo_surface_destroy(tile.surface); }
    };
    static std::mutex mutex;
    static std::map<std::string, Slot> slots;
    Slot* slot;
    {
        std::lock_guard lock(mutex);
        // Map nodes stay where they are when others are added, so the pointer outlives the lock.
        slot = &slots[texture.name];
    }
    // Drawing happens outside the mutex, so a slow tile holds up only those who want the same one.
    // If draw throws, the next caller tries again.
    std::call_once(slot->once, [&] { slot->tile = draw(texture); });
    return slot->tile;
}
