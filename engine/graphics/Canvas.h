#pragma once
#include <memory>
#include <span>

#include "engine/base/Geometry.h"
#include "engine/graphics/Picture.h"

namespace engine {

class Program;  // a shader program of one's own, see graphics/Program.h

struct Paint {
    Color tint;
    float opacity = 1;
    bool grey = false;
    bool additive = false;
    Program* program = nullptr;
};

// What nodes draw with. Collects quads and hands them to the graphics card in as few calls as the order of
// drawing allows; a frame equal to the last one uploads nothing.
class Canvas {
  public:
    Canvas();
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // Clears the surface. The visible area, in design units, fills the frame, which is in pixels. Keep one
    // canvas for all frames: it remembers what is on the card already.
    void begin(Size frame, const Rect& visibleArea);
    // With onlyChanges a frame that equals the last one isn't drawn; the answer is then false.
    bool end(bool onlyChanges = false);
    const Rect& visibleArea() const;
    float pixelsPerUnit() const;

    // The picture stretched to `area` of the local space.
    void picture(const Picture& picture, const Rect& area, const Transform& toWorld, const Paint& paint = {});
    // Corners keep their size, in pixels of the picture; `insets` is the middle part, from the upper left.
    void nineSlice(const Picture& picture, const Rect& insets, const Rect& area, const Transform& toWorld,
                   const Paint& paint = {});
    void fill(const Rect& area, const Transform& toWorld, Color color, float opacity = 1);
    // Free triangles: positions in local space, texture coordinates 0 to 1 within the picture, y down.
    struct Corner {
        Vec2 position, texture;
    };
    void triangles(const Picture& picture, std::span<const Corner> corners, const Transform& toWorld,
                   const Paint& paint = {});

    // For what is no picture, such as characters: a rectangle of a texture, in texels.
    // Nothing shines through its `solid` part; what that hides isn't painted.
    void texels(Texture& texture, const Rect& pixels, const Rect& area, const Transform& toWorld,
                const Paint& paint = {}, const Rect& solid = {});

    // Nested clips intersect. Upright clips cost no extra drawing call.
    void pushClip(const Rect& area, const Transform& toWorld);
    void popClip();

    // Of the last finished frame.
    int drawCalls() const;
    int uploads() const;
    float layers() const;  // painted area, in screens

  private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
