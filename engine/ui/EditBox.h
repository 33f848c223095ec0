/*
 * Declares a text field that is a widget and a receiver of keyboard input at once. The real text
 * and the text on show are kept apart, which lets a password appear as dots while text() still
 * gives what was typed. Whether the keyboard is open is not stored here but asked of the keyboard.
 */
#pragma once
#include "engine/text/Text.h"
#include "engine/ui/Content.h"
#include "engine/ui/Keyboard.h"
#include "engine/ui/Skin.h"
#include "engine/ui/Widget.h"

namespace engine {

// `opened` and `closed` come from attached() and detached(). `returned` is told before the box
// closes its keyboard, and `inserted` only if the text really changed.
enum class EditEvent { opened, inserted, deleted, returned, closed };

// One line that the player types. It takes touches at priority -128, above every UI layer; a touch elsewhere
// closes the keyboard and goes on.
class EditBox : public Widget, public HasText, public HasPicture, public KeyboardField {
  public:
    EditBox();
    static Ref<EditBox> create(Size size = {}, std::string_view background = {});

    // Cut to the limit; tells nobody.
    void setText(std::string_view text) override;
    const std::string& text() const override { return text_; }
    const std::string& shownText() const { return shown_.text(); }  // dots for a password
    void setPicture(std::string_view background) override { background_.load(background); }
    void setBorders(const Borders& borders) { background_.setBorders(borders); }
    void setPlaceholder(std::string_view text) { placeholder_.setText(text); }
    const std::string& placeholder() const { return placeholder_.text(); }
    void setPlaceholderColor(Color color);
    void setTextStyle(const TextStyle& style);
    const TextStyle& textStyle() const { return shown_.style(); }
    void setMargin(float margin) { margin_ = margin; }  // between the background's ends and the text
    void setLimit(int characters);                      // 0: none
    void setKind(KeyboardKind kind);

    bool openIME() { return keyboard::open(this); }
    void closeIME();
    // Compares with the field that the keyboard serves now, so there is no flag here that could
    // fall out of step.
    bool getIMEOpen() const { return keyboard::field() == this; }

    // After each change.
    void onEdit(Handler<EditBox*, EditEvent> handler) { edit_ = std::move(handler); }
    template <class T, class Code>
    void onEdit(T* owner, Code code) {
        // Wraps the owner and its code in a handler and replaces the earlier one, as the overload
        // above does.
        onEdit(Handler<EditBox*, EditEvent>(owner, code));
    }

    void attached() override;
    void detached() override;
    // A lone "\n" counts as the return key and never enters the text.
    void insertText(std::string_view text) override;
    void deleteCharacter() override;
    KeyboardKind keyboardKind() const override { return kind_; }
    Rect keyboardArea() const override { return worldBounds(); }

  protected:
    void entered() override;
    void left() override;
    void closed() override;
    void update(float seconds) override;
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    // Rebuilds shown_ from text_ and kind_; needed after a change to either.
    void show();

    Handler<EditBox*, EditEvent> edit_;
    Skin background_;
    TextBlock shown_, placeholder_;
    // The real text in UTF-8, within the limit if there is one; shown_ holds the same or one dot
    // per character.
    std::string text_;
    // blink_ is the time in seconds within the cursor's cycle, from 0 up to but not including 1.
    float margin_ = 16, blink_ = 0;
    // Counted in characters, not bytes.
    int limit_ = 0;
    KeyboardKind kind_ = KeyboardKind::text;
};

}  // namespace engine
