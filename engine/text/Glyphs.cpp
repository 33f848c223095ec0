/*
 * Keeps one drawn glyph for each shape and counts its users. acquire() draws a missing one,
 * release() counts down, and idle entries are swept out together once there are too many. Every
 * acquire() needs exactly one release().
 */
#include "engine/text/Glyphs.h"

#include <unordered_map>

namespace engine::glyphs {
namespace {

// Beyond this number, glyphs that no text shows give their places back.
constexpr int mostUnused = 2000;

struct Hash {
    size_t operator()(const face::Shape& shape) const {
        size_t hash = shape.glyph;
        for (int part : {shape.size, shape.growth, shape.shift})
            hash = hash * 1000003 + static_cast<size_t>(part);
        return hash;
    }
};

struct Cache {
    std::unordered_map<face::Shape, Glyph, Hash> glyphs;
    // Entries without users; acquire() and release() keep it in step.
    int unused = 0;
};
Cache& cache() {
    static auto& cache = *new Cache;
    return cache;
}

}  // namespace

const Glyph* acquire(const face::Shape& shape) {
    auto& [all, unused] = cache();
    auto [found, fresh] = all.try_emplace(shape);
    Glyph& glyph = found->second;
    if (fresh) {
        face::Bitmap bitmap = face::draw(shape);
        glyph.shape = shape;
        glyph.left = bitmap.left;
        glyph.top = bitmap.top;
        if (bitmap.pixels.width > 0 && bitmap.pixels.height > 0) {
            glyph.place.emplace(std::move(bitmap.pixels), Place::Border::clear, 512,
                                [shape] { return face::draw(shape).pixels; });
        }
    } else if (glyph.users == 0) {
        --unused;
    }
    ++glyph.users;
    // Entries of an unordered_map don't move when it grows, so pointers handed out earlier stay
    // valid.
    return &glyph;
}

void release(const Glyph* glyph) {
    auto& [all, unused] = cache();
    if (--all.find(glyph->shape)->second.users > 0) return;
    if (++unused <= mostUnused) return;
    // The glyph just released goes too, so its pointer must not be used after this.
    std::erase_if(all, [](const auto& entry) { return entry.second.users == 0; });
    unused = 0;
}

}  // namespace engine::glyphs
