#pragma once
#include <string_view>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Program.h"
#include "engine/scene/Node.h"

namespace engine {

// A node that shows a picture. Its size follows the picture at once, also when the picture is missing.
class Sprite : public Node {
  public:
    Sprite() = default;
    explicit Sprite(std::string_view picture) { setPicture(picture); }
    explicit Sprite(Ref<Picture> picture) { setPicture(std::move(picture)); }
    static Ref<Sprite> create(std::string_view picture) { return make<Sprite>(picture); }
    static Ref<Sprite> create(Ref<Picture> picture) { return make<Sprite>(std::move(picture)); }

    void setPicture(std::string_view name);
    void setPicture(Ref<Picture> picture);
    const Ref<Picture>& picture() const { return picture_; }
    // Shows only a part, in pixels from the upper left corner; what lies outside the picture is cut off.
    void setPart(const Rect& pixels);

    void setFlipped(bool x, bool y = false) { flipX_ = x, flipY_ = y; }
    bool isFlippedX() const { return flipX_; }
    bool isFlippedY() const { return flipY_; }

    void setGrey(bool grey) { grey_ = grey; }
    bool isGrey() const { return grey_; }
    void setProgram(Ref<Program> program) { program_ = std::move(program); }

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Paint paint(float opacity) const;
    Transform flipped(const Transform& toWorld) const;

  private:
    Ref<Picture> whole_, picture_;
    Ref<Program> program_;
    bool flipX_ = false, flipY_ = false, grey_ = false;
};

}  // namespace engine
