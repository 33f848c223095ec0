#pragma once
#include "engine/text/Text.h"
#include "engine/ui/Content.h"
#include "engine/ui/Keyboard.h"
#include "engine/ui/Widget.h"

// Several lines to type into, in a box of fixed size. It breaks the lines itself. What goes past the box or
// the maximum is dropped.
class CursorTextField : public engine::Widget, public engine::HasText, public engine::KeyboardField {
  public:
    // With `typing` off the text only comes from code. The maximum counts bytes, without line breaks.
    static engine::Ref<CursorTextField> initCursorTextField(std::string_view placeholder,
                                                            std::string_view fontName, float fontSize,
                                                            engine::Size box, bool typing, int maxLength);

    void setText(std::string_view text) override;  // as if typed: after what is there
    void clearText();
    void countCharacters() { countsCharacters_ = true; }  // instead of bytes
    std::string getText() const;  // as it was written: without the breaks that the box has made
    const std::string& text() const override { return shown_.text(); }

    bool openIME() { return engine::keyboard::open(this); }
    void closeIME();
    bool getIMEOpen() const { return engine::keyboard::field() == this; }

    bool mayAttach() override { return typing_; }
    void attached() override;
    void detached() override;
    void insertText(std::string_view typed) override { setText(typed); }
    void deleteCharacter() override;
    engine::Rect keyboardArea() const override { return worldBounds(); }

  protected:
    void entered() override;
    void closed() override;
    void update(float seconds) override;
    void draw(engine::Canvas& canvas, const engine::Transform& toWorld, float opacity) override;

  private:
    bool insert(std::string& text, const std::string& character);
    size_t length(std::string_view text) const;
    bool hasRoomForLine(std::string_view text) const;

    engine::TextBlock shown_, placeholder_;
    float lineHeight_ = 0, blink_ = 0;
    size_t maxLength_ = 0;
    bool countsCharacters_ = false;
    std::vector<size_t> ownBreaks_;  // where they stand in the text
    bool typing_ = true;
};
