#include "Canvas.h"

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
    png_set_compression_level(png, 6);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);  // little larger, decoded much faster
    png_set_IHDR(png, info, png_uint_32(pixels.width), png_uint_32(pixels.height), 8,
                 PNG_COLOR_TYPE_RGB_ALPHA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    for (int y = 0; y < pixels.height; ++y) png_write_row(png, &pixels.rgba[size_t(y) * pixels.width * 4]);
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
    jpeg.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 92, TRUE);
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1;  // thin red lines stay sharp
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        auto* row = const_cast<JSAMPROW>(&pixels.rgba[size_t(jpeg.next_scanline) * pixels.width * 4]);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
}
