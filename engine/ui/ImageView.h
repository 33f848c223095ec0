#pragma once
#include "engine/ui/Content.h"
#include "engine/ui/Skin.h"
#include "engine/ui/Widget.h"

namespace engine {

// A picture. Its size follows the picture at once, unless it is fixed.
class ImageView : public Widget, public HasPicture {
  public:
    static Ref<ImageView> create(std::string_view file = {});

    // Also undoes setPart and setGrey.
    void setPicture(std::string_view file) override;
    const Ref<Picture>& picture() const { return skin_.picture(); }

    void setFixedSize(Size size);  // the picture is stretched to it
    void setBorders(const Borders& borders) { skin_.setBorders(borders); }
    void setOutset(float distance);
    // Shows a part of the picture, counted from its upper left corner; cut to what the picture has.
    void setPart(const Rect& pixels);
    void setFlipped(bool x, bool y = false);
    bool isFlippedX() const { return flipX_; }
    bool isFlippedY() const { return flipY_; }
    void setGrey(bool grey) { grey_ = grey; }
    bool isGrey() const { return grey_; }

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    void fit();

    Skin skin_;
    bool fixed_ = false, flipX_ = false, flipY_ = false, grey_ = false;
};

}  // namespace engine
