#pragma once
#include "engine/text/Text.h"
#include "engine/ui/Content.h"
#include "engine/ui/Widget.h"

namespace engine {

// A text. Its size is right at once after every change. The tint multiplies the text's own colour.
class Label : public Widget, public HasText {
  public:
    static Ref<Label> create(std::string_view text = {}, float size = 20, Color color = {});

    void setText(std::string_view text) override;
    const std::string& text() const override { return block_.text(); }

    void setStyle(const TextStyle& style);
    const TextStyle& style() const { return block_.style(); }
    // One line of the style each.
    void setFont(std::string_view name);
    void setFontSize(float size);
    void setColor(Color color);
    void setOutline(float width, Color color = {0, 0, 0, 255});
    // Wraps at the width; 0 doesn't wrap. Height 0: as high as the text.
    void setArea(float width, float height = 0);

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    TextBlock block_;
};

}  // namespace engine
