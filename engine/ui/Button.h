#pragma once
#include <optional>

#include "engine/text/Text.h"
#include "engine/ui/Content.h"
#include "engine/ui/Skin.h"
#include "engine/ui/Widget.h"

namespace engine {

// Pictures for its three states and a title in the middle. Its size follows the normal picture, unless it
// is fixed. A state without a picture of its own: pressed looks like normal, disabled is grey.
class Button : public Widget, public HasText, public HasPicture {
  public:
    enum class Look { automatic, normal, pressed, disabled };

    Button();
    static Ref<Button> create(std::string_view normal = {}, std::string_view pressed = {},
                              std::string_view disabled = {});

    void setPicture(std::string_view normal) override;
    void setPressedPicture(std::string_view file) { pressed_.load(file); }
    void setDisabledPicture(std::string_view file) { disabled_.load(file); }
    // Of all three pictures.
    void setBorders(const Borders& borders);
    void setOutset(float distance);
    void setFixedSize(Size size);

    // Shows one state whatever the finger does; automatic goes back to what is.
    void setLook(Look look);
    Look look() const;  // what shows now

    void setText(std::string_view title) override { title_.setText(title); }
    const std::string& text() const override { return title_.text(); }
    void setTextStyle(const TextStyle& style);
    const TextStyle& textStyle() const { return textStyle_; }
    // In these states the title's color is another one.
    void setPressedTextColor(Color color);
    void setDisabledTextColor(Color color);
    void setTextOffset(Vec2 offset) { textOffset_ = offset; }  // from the middle
    // How far the title and the children go down with a pressed face.
    void setSink(float distance);
    // Small pictures take touches this far around them.
    void setReach(float distance) { reach_ = distance; }

    void setBright(bool bright) override;
    bool contains(Vec2 worldPoint) const override;
    void touchChanged(TouchEvent event, const Touch& touch) override;

  protected:
    virtual const Skin& normalSkin() const { return normal_; }
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    void refresh();

    Skin normal_, pressed_, disabled_;
    TextBlock title_;
    TextStyle textStyle_;
    std::optional<Color> pressedTextColor_, disabledTextColor_;
    Vec2 textOffset_;
    Look look_ = Look::automatic;
    float sink_ = 0, reach_ = 0;
    bool fixed_ = false, held_ = false;
};

}  // namespace engine
