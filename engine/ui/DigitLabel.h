#pragma once
#include "engine/ui/Content.h"
#include "engine/ui/Skin.h"
#include "engine/ui/Widget.h"

namespace engine {

// Text from a strip of equally wide glyphs. A character that the strip doesn't have leaves a gap.
class DigitLabel : public Widget, public HasText, public HasPicture {
  public:
    static Ref<DigitLabel> create(std::string_view file, std::string_view characters = "0123456789");

    void setText(std::string_view text) override;
    const std::string& text() const override { return text_; }
    void setPicture(std::string_view strip) override;
    void setCharacters(std::string_view characters);  // of the strip, from left to right

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    void cut();
    void fit();

    Ref<Picture> strip_;
    std::vector<Ref<Picture>> glyphs_;
    std::u32string characters_ = U"0123456789";
    std::string text_;
    std::vector<int> shown_;  // glyph of each character, -1 a gap
    Size cell_;
};

}  // namespace engine
