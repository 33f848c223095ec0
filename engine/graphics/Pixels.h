#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A picture in memory: red, green, blue, alpha, not premultiplied, the top row first.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
};

// PNG or JPEG, told apart by content. False with the reason in `error` when the data is cut, damaged or
// larger than any texture.
bool decodePicture(std::string_view data, Pixels& pixels, std::string& error);

std::string encodePng(const Pixels& pixels);
// False with a log line when it can't be written.
bool writePng(const std::string& path, const Pixels& pixels);

// What stands on the current surface, as large as the last frame drawn.
Pixels readFrame();

}  // namespace engine
