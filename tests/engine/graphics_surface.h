/*
 * Gives tests a small offscreen surface to paint on and read back, plus helpers that compare
 * colours and make plain ones. A test paints through draw() or through the public canvas, and at()
 * then reads the frame back and picks out one pixel.
 */
#pragma once
#include <functional>
#include <ostream>
#include <string>
#include <vector>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/graphics/Texture.h"

namespace engine {

inline void PrintTo(const Color& c, std::ostream* out) {
    *out << "(" << int{c.r} << " " << int{c.g} << " " << int{c.b} << " " << int{c.a} << ")";
}

// A small surface on which one pixel is one unit.
class Surface {
  public:
    explicit Surface(int width = 100, int height = 100, float scale = 1)
        : offscreen_(width, height), frame_{float(width), float(height)}, scale_(scale) {}

    // The view shrinks as the scale grows: with scale 2, a surface of 100 pixels shows 50 units.
    void draw(const std::function<void(Canvas&)>& code) {
        canvas.begin(frame_, {0, 0, frame_.width / scale_, frame_.height / scale_});
        code(canvas);
        canvas.end();
    }
    Pixels pixels() const { return readFrame(); }
    // y up, as everywhere but in files.
    Color at(int x, int y) const {
        Pixels frame = readFrame();
        // Rows are stored from the top, so y 0 is the last one.
        const uint8_t* p = frame.rgba.data() + ((frame.height - 1 - y) * frame.width + x) * 4;
        return {p[0], p[1], p[2], p[3]};
    }

  private:
    OffscreenSurface offscreen_;
    Size frame_;
    float scale_;

  public:
    // Declared after offscreen_, so it is built after the surface and destroyed before it.
    Canvas canvas;
};

// Alpha is not compared.
inline bool near(Color a, Color b, int tolerance = 2) {
    return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance &&
           std::abs(a.b - b.b) <= tolerance;
}

inline Pixels plainPixels(int width, int height, Color color) {
    Pixels pixels{width, height, {}};
    for (int i = 0; i < width * height; ++i) {
        pixels.rgba.insert(pixels.rgba.end(), {color.r, color.g, color.b, color.a});
    }
    return pixels;
}

inline Ref<Picture> plainPicture(int width, int height, Color color) {
    return pictures::fromPixels(width, height, plainPixels(width, height, color).rgba.data());
}

}  // namespace engine
