/*
 * Turns PNG and JPEG data into RGBA pixels, and pixels or the current surface into a PNG.
 * decodePicture picks a decoder by the first bytes and clears the error text, which the decoders
 * rely on: a size refused by fits leaves its own reason there, and the library's message is used
 * only while the text is still empty. JPEG errors travel through a struct that the library's
 * callbacks and readJpeg share. When decoding fails, the pixels may already have been resized or
 * partly filled.
 */
#include "engine/graphics/Pixels.h"

#include <png.h>

#include <csetjmp>
#include <cstdio>  // jpeglib.h needs it

#include <jpeglib.h>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/graphics/Context.h"
#include "engine/graphics/Gl.h"

namespace engine {
namespace {

// Checked from the header before room for the pixels is made, so a picture takes at most 4096 *
// 4096 * 4 bytes, which is 64 MiB.
constexpr int largestSide = 4096;

bool fits(unsigned width, unsigned height, std::string& error) {
    if (width > 0 && height > 0 && width <= largestSide && height <= largestSide) return true;
    error = "its size is " + std::to_string(width) + " x " + std::to_string(height);
    return false;
}

bool decodePng(std::string_view data, Pixels& pixels, std::string& error) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    bool done = false;
    if (png_image_begin_read_from_memory(&image, data.data(), data.size()) &&
        fits(image.width, image.height, error)) {
        image.format = PNG_FORMAT_RGBA;
        pixels.width = static_cast<int>(image.width);
        pixels.height = static_cast<int>(image.height);
        pixels.rgba.resize(PNG_IMAGE_SIZE(image));
        done = png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr) != 0;
    }
    if (!done && error.empty()) error = image.message;
    // Needed when fits refuses the size, as png_image_finish_read, which would release the reading
    // state itself, is then not called.
    png_image_free(&image);
    return done;
}

// The library holds a pointer to the base only; the callbacks cast it back to reach these fields,
// so the object has to outlive the decompressor.
struct JpegErrors : jpeg_error_mgr {
    // Filled by setjmp in readJpeg and good for jumps only while that call is running.
    std::jmp_buf back;
    char text[JMSG_LENGTH_MAX] = "";
    bool damaged = false;
};

// The library requires that this handler doesn't return. The text is formatted before the jump,
// while the details of the error are still at hand.
void failJpeg(j_common_ptr jpeg) {
    auto* errors = static_cast<JpegErrors*>(jpeg->err);
    errors->format_message(jpeg, errors->text);
    std::longjmp(errors->back, 1);
}

// Only warnings come with level −1. A cut file is one of them: the library would fill the rest with grey.
void noteJpeg(j_common_ptr jpeg, int level) {
    auto* errors = static_cast<JpegErrors*>(jpeg->err);
    // The first warning wins: later ones, often consequences of it, don't overwrite its text.
    if (level >= 0 || errors->damaged) return;
    errors->damaged = true;
    errors->format_message(jpeg, errors->text);
}

// Nothing in here may need a destructor: errors jump out of it.
bool readJpeg(jpeg_decompress_struct& jpeg, JpegErrors& errors, std::string_view data, Pixels& pixels,
              std::string& error) {
    // Comes before the first library call because creating the decompressor can fail too. After a
    // jump from failJpeg, setjmp returns a second time, now with 1, and the function ends here.
    if (setjmp(errors.back)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(data.data()), data.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!fits(jpeg.image_width, jpeg.image_height, error)) return false;
    // Has to stand between reading the header, which sets a default colour space, and starting.
    // The fourth byte of each pixel is filled in as opaque.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    pixels.width = static_cast<int>(jpeg.output_width);
    pixels.height = static_cast<int>(jpeg.output_height);
    size_t stride = static_cast<size_t>(pixels.width) * 4;
    pixels.rgba.resize(stride * jpeg.output_height);
    // The library advances output_scanline, which also gives the place of the next row. noteJpeg
    // returns normally, unlike failJpeg, so the flag is what ends the loop after a warning.
    while (jpeg.output_scanline < jpeg.output_height && !errors.damaged) {
        JSAMPROW row = pixels.rgba.data() + stride * jpeg.output_scanline;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    return !errors.damaged;
}

bool decodeJpeg(std::string_view data, Pixels& pixels, std::string& error) {
    jpeg_decompress_struct jpeg = {};
    JpegErrors errors;
    // Fills in the whole table of default handlers, so the two replacements have to follow it.
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = failJpeg;
    errors.emit_message = noteJpeg;
    bool done = readJpeg(jpeg, errors, data, pixels, error);
    if (!done && error.empty()) error = errors.text;
    // Reached after success, refusal and jump alike, since readJpeg turns all of them into a
    // return value.
    jpeg_destroy_decompress(&jpeg);
    return done;
}

}  // namespace

bool decodePicture(std::string_view data, Pixels& pixels, std::string& error) {
    error.clear();
    if (data.starts_with("\x89PNG")) return decodePng(data, pixels, error);
    if (data.starts_with("\xff\xd8")) return decodeJpeg(data, pixels, error);
    error = data.empty() ? "it is empty" : "it is neither PNG nor JPEG";
    return false;
}

std::string encodePng(const Pixels& pixels) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // Starts at the library's upper bound for the compressed size; the call then puts the true
    // size in its place, and the string is cut to it. A failure gives an empty string, which
    // writePng takes as its sign to stop.
    std::string data(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = data.size();
    if (!png_image_write_to_memory(&image, data.data(), &size, 0, pixels.rgba.data(), 0, nullptr)) size = 0;
    data.resize(size);
    return data;
}

bool writePng(const std::string& path, const Pixels& pixels) {
    std::string data = encodePng(pixels);
    if (data.empty()) {
        LOG_ERROR("%s: no picture to write", path.c_str());
        return false;
    }
    return files::writeFile(path, data);
}

Pixels readFrame() {
    Pixels frame;
    frame.width = context::frameWidth;
    frame.height = context::frameHeight;
    size_t stride = static_cast<size_t>(frame.width) * 4;
    std::vector<uint8_t> upsideDown(stride * static_cast<size_t>(frame.height));
    gl.PixelStorei(GL_PACK_ALIGNMENT, 1);
    gl.ReadPixels(0, 0, frame.width, frame.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    frame.rgba.reserve(upsideDown.size());
    // OpenGL delivers the bottom row first, Pixels keeps the top row first: with a height of 3,
    // rows 2, 1, 0 are appended in that order.
    for (int y = frame.height - 1; y >= 0; --y) {
        auto row = upsideDown.begin() + static_cast<ptrdiff_t>(stride * static_cast<size_t>(y));
        frame.rgba.insert(frame.rgba.end(), row, row + static_cast<ptrdiff_t>(stride));
    }
    // What the surface holds as alpha has no meaning to a picture of the screen.
    for (size_t i = 3; i < frame.rgba.size(); i += 4) frame.rgba[i] = 255;
    return frame;
}

}  // namespace engine
