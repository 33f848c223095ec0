/*
 * Writes a pixel buffer to disk as PNG or JPEG. Both savers open their file through one helper,
 * which also makes the folder, then hand libpng or libjpeg the picture row by row from the top;
 * the file closes itself when the saver returns. PNG pixels go out as one palette index each where
 * withPalette delivers a palette, otherwise as four RGBA bytes. The JPEG keeps no alpha.
 */
#include "Canvas.h"
#include "Palette.h"

#include <png.h>
#include <zlib.h>

#include <cstdio>
// jpeglib.h needs stdio before it.
#include <jpeglib.h>

#include <memory>
#include <stdexcept>

namespace {

using File = std::unique_ptr<FILE, int (*)(FILE*)>;

File openFile(const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
    // unique_ptr skips its deleter on null, so a failed fopen reaches the throw without an fclose.
    File file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file) throw std::runtime_error("cannot write " + path.string());
    return file;
}

}  // namespace

void savePng(const Canvas::Pixels& pixels, const std::filesystem::path& path) {
    File file = openFile(path);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_init_io(png, file.get());
    png_set_compression_level(png, 9);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);  // little larger, decoded much faster
    const std::optional<Indexed> indexed = withPalette(pixels);
    png_set_IHDR(png, info, png_uint_32(pixels.width), png_uint_32(pixels.height), 8,
                 indexed ? PNG_COLOR_TYPE_PALETTE : PNG_COLOR_TYPE_RGB_ALPHA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    if (indexed) {
        std::vector<png_color> colours;
        std::vector<png_byte> alphas;
        for (const auto& [r, g, b, a] : indexed->palette) colours.push_back({r, g, b}), alphas.push_back(a);
        // Both tables must be set before png_write_info, which writes them; alpha i belongs to
        // colour i.
        png_set_PLTE(png, info, colours.data(), int(colours.size()));
        png_set_tRNS(png, info, alphas.data(), int(alphas.size()), nullptr);
    }
    png_write_info(png, info);
    const uint8_t* rows = indexed ? indexed->indices.data() : pixels.rgba.data();
    const size_t rowBytes = size_t(pixels.width) * (indexed ? 1 : 4);
    for (int y = 0; y < pixels.height; ++y) png_write_row(png, rows + size_t(y) * rowBytes);
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
}

void saveJpeg(const Canvas::Pixels& pixels, const std::filesystem::path& path) {
    File file = openFile(path);
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file.get());
    jpeg.image_width = JDIMENSION(pixels.width);
    jpeg.image_height = JDIMENSION(pixels.height);
    jpeg.input_components = 4;
    // The fourth byte of each pixel is skipped, so see-through pixels come out in their bare
    // colour.
    jpeg.in_color_space = JCS_EXT_RGBX;
    // Reads the input colour space and resets quality and sampling, so it has to stand between
    // them.
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 92, TRUE);
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1;  // thin red lines stay sharp
    jpeg_start_compress(&jpeg, TRUE);
    // jpeg_write_scanlines moves next_scanline on; the loop needs no counter of its own.
    while (jpeg.next_scanline < jpeg.image_height) {
        auto* row = const_cast<JSAMPROW>(&pixels.rgba[size_t(jpeg.next_scanline) * pixels.width * 4]);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
}
