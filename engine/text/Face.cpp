/*
 * Turns characters into glyph numbers, advances and white pixels with FreeType. The typeface is
 * opened by the first call that needs it and stays open. Without one, glyphOf() gives 0,
 * advanceOf() gives 1 and draw() an empty bitmap, so callers can go on as usual. draw() sets the
 * size on the shared face anew each time, while advanceOf() reads unscaled values and doesn't
 * depend on it.
 */
#include "engine/text/Face.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::face {
namespace {

std::vector<std::string> candidates() {
    std::vector<std::string> paths{"/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
                                   "/usr/share/fonts/wqy-microhei/wqy-microhei.ttc",
                                   "/usr/share/fonts/wenquanyi/wqy-microhei/wqy-microhei.ttc"};
    // The game's own typeface goes in front, so that the others are only tried when it is absent
    // or fails.
    if (std::string own = files::fullPath("fonts/game.ttc"); !own.empty()) paths.insert(paths.begin(), own);
    return paths;
}

// Open until the process ends.
struct Library {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;

    Library() {
        if (FT_Init_FreeType(&library) || FT_Stroker_New(library, &stroker)) return;
        for (const std::string& path : candidates()) {
            if (std::error_code none; !std::filesystem::exists(path, none)) continue;
            int error = FT_New_Face(library, path.c_str(), 0, &face);
            // glyphOf() passes Unicode code points, so a face without such a table is given up for
            // the next one.
            if (!error) error = FT_Select_Charmap(face, FT_ENCODING_UNICODE);
            if (!error) return;
            LOG_ERROR("The typeface %s can't be used: FreeType error %d", path.c_str(), error);
            FT_Done_Face(face);
            // Null again, so that after a failure of the last candidate the functions below see
            // that there is no face.
            face = nullptr;
        }
        LOG_ERROR("No typeface: neither fonts/game.ttc nor the package fonts-wqy-microhei is there");
    }
};
Library& open() {
    static auto& library = *new Library;
    return library;
}

// Adds the coverage of `bitmap` to white pixels that reach from (left, top) to the lower right.
void blend(Bitmap& to, FT_BitmapGlyph from) {
    const FT_Bitmap& bitmap = from->bitmap;
    for (int y = 0; y < static_cast<int>(bitmap.rows); ++y) {
        const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        // Tops are measured upwards and rows run downwards: a glyph with top 18 in a bitmap with
        // top 20 starts at row 2.
        int line = to.top - from->top + y;
        uint8_t* target = to.pixels.rgba.data() + (line * to.pixels.width + from->left - to.left) * 4;
        for (unsigned x = 0; x < bitmap.width; ++x, target += 4) {
            // Layers add up without passing 255: 128 over 128 gives 128 + 127 * 128 / 255 = 191.
            // All four channels get the value, which makes white multiplied by its alpha.
            int coverage = target[3] + (255 - target[3]) * row[x] / 255;
            std::fill_n(target, 4, static_cast<uint8_t>(coverage));
        }
    }
}

}  // namespace

uint32_t glyphOf(char32_t character) {
    FT_Face face = open().face;
    return face ? FT_Get_Char_Index(face, character) : 0;
}

float advanceOf(uint32_t glyph) {
    FT_Face face = open().face;
    FT_Fixed advance;
    // The unscaled advance is in font units: 500 with 1000 units an em gives 0.5, which is 10 at
    // font size 20.
    if (!face || FT_Get_Advance(face, glyph, FT_LOAD_NO_SCALE, &advance)) return 1;
    return static_cast<float>(advance) / static_cast<float>(face->units_per_EM);
}

Bitmap draw(const Shape& shape) {
    Bitmap result;
    Library& ft = open();
    if (!ft.face) return result;
    // At 72 dpi a point is a pixel, so the size passes unchanged as 1/64 pixels: 1280 is 20
    // pixels.
    FT_Set_Char_Size(ft.face, shape.size, shape.size, 72, 72);
    if (FT_Load_Glyph(ft.face, shape.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return result;
    FT_Glyph outline;
    // From here on the glyph is a copy of our own, which each way out has to free.
    if (FT_Get_Glyph(ft.face->glyph, &outline)) return result;

    // A damaged typeface may have glyphs larger than all memory.
    constexpr FT_Pos largestSide = 4096;
    FT_BBox box;
    FT_Glyph_Get_CBox(outline, FT_GLYPH_BBOX_PIXELS, &box);
    if (box.xMax - box.xMin > largestSide || box.yMax - box.yMin > largestSide) {
        FT_Done_Glyph(outline);
        return result;
    }

    // The thickened glyph is the plain one with a line along all its edges.
    FT_Vector shift{shape.shift, 0};
    FT_Glyph layers[2] = {};
    int count = 0;
    if (shape.growth > 0) {
        FT_Stroker_Set(ft.stroker, shape.growth, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // The stroker puts a new glyph into the slot and leaves the outline alive. When it fails,
        // count stays 0 and the plain glyph takes this slot.
        layers[count] = outline;
        if (!FT_Glyph_Stroke(&layers[count], ft.stroker, 0)) ++count;
    }
    layers[count++] = outline;
    int left = 0, right = 0, top = 0, bottom = 0;
    for (int i = 0; i < count; ++i) {
        // On success the outline is freed and its bitmap takes its place; on failure it is still
        // there and has to be freed here.
        if (FT_Glyph_To_Bitmap(&layers[i], FT_RENDER_MODE_NORMAL, &shift, true)) {
            FT_Done_Glyph(layers[i]);
            layers[i] = nullptr;
            continue;
        }
        auto* glyph = reinterpret_cast<FT_BitmapGlyph>(layers[i]);
        if (glyph->bitmap.width == 0) continue;
        // Layers without width are passed over above, so equal sides mean that none has counted
        // yet.
        bool first = left == right;
        int glyphRight = glyph->left + static_cast<int>(glyph->bitmap.width);
        int glyphBottom = glyph->top - static_cast<int>(glyph->bitmap.rows);
        left = first ? glyph->left : std::min(left, glyph->left);
        right = first ? glyphRight : std::max(right, glyphRight);
        top = first ? glyph->top : std::max(top, glyph->top);
        bottom = first ? glyphBottom : std::min(bottom, glyphBottom);
    }
    result.left = left;
    result.top = top;
    result.pixels.width = right - left;
    result.pixels.height = top - bottom;
    result.pixels.rgba.resize(static_cast<size_t>(result.pixels.width * result.pixels.height) * 4);
    for (FT_Glyph layer : layers) {
        if (!layer) continue;
        blend(result, reinterpret_cast<FT_BitmapGlyph>(layer));
        FT_Done_Glyph(layer);
    }
    return result;
}

}  // namespace engine::face
