#pragma once
#include <string_view>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Picture.h"

namespace engine {

// Widths of the four borders that keep their size when a picture is stretched.
struct Borders {
    float left = 0, top = 0, right = 0, bottom = 0;
    friend bool operator==(const Borders&, const Borders&) = default;
};

// A picture as widgets wear it: stretched as a whole, or in nine parts.
class Skin {
  public:
    void load(std::string_view file);  // "" takes the picture away
    void setPicture(Ref<Picture> picture) { picture_ = std::move(picture); }
    void setBorders(const Borders& borders) { borders_ = borders; }
    // How far the picture stands out around its widget, for shadows and rims.
    void setOutset(float distance) { outset_ = distance; }
    const Ref<Picture>& picture() const { return picture_; }
    explicit operator bool() const { return static_cast<bool>(picture_); }
    Size size() const;  // without the outset

    void draw(Canvas& canvas, const Rect& area, const Transform& toWorld, const Paint& paint) const;

  private:
    Ref<Picture> picture_;
    Borders borders_;
    float outset_ = 0;
};

}  // namespace engine
