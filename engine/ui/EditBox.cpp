/*
 * Lets the player edit one line and draws it with a blinking cursor. A touch released inside opens
 * the keyboard, which then reaches the box through attached(), insertText(), deleteCharacter() and
 * detached(). Typing and deleting go through setText(), which cuts the text to the limit and has
 * show() rebuild what is drawn; the handler is told afterwards.
 */
#include "engine/ui/EditBox.h"

#include <cmath>

#include "engine/base/Utf8.h"

namespace engine {

namespace {

constexpr int touchPriority = -128;
constexpr float blinkSeconds = 0.5f;
constexpr float cursorWidth = 2;

// What a field of this kind takes of a typed text; the return key is told apart before.
std::string accepted(std::string_view typed, KeyboardKind kind, bool atStart) {
    std::string result;
    while (!typed.empty()) {
        char32_t character = utf8::next(typed);
        // Control characters and delete (0x7F) are dropped. A number field is stricter: "-1a.5"
        // typed into an empty one leaves "-1.5", and a minus counts only as the very first
        // character.
        bool fits = character >= ' ' && character != 0x7F;
        if (kind == KeyboardKind::number)
            fits = (character >= '0' && character <= '9') || character == '.' ||
                   (character == '-' && atStart && result.empty());
        if (fits) utf8::append(result, character);
    }
    return result;
}

}  // namespace

EditBox::EditBox() {
    setTouchEnabled(true);
    TextStyle style;
    style.size = 28;
    setTextStyle(style);
}

Ref<EditBox> EditBox::create(Size size, std::string_view background) {
    auto box = make<EditBox>();
    box->setSize(size);
    box->setPicture(background);
    return box;
}

// ---- Text

void EditBox::setText(std::string_view text) {
    text_ = limit_ > 0 ? utf8::prefix(text, static_cast<size_t>(limit_)) : text;
    show();
}

void EditBox::setLimit(int characters) {
    limit_ = characters;
    // Passes a copy, because setText() assigns to text_ and its argument would otherwise point
    // into that same string.
    setText(std::string(text_));
}

void EditBox::setKind(KeyboardKind kind) {
    kind_ = kind;
    show();
}

void EditBox::setTextStyle(const TextStyle& style) {
    shown_.setStyle(style);
    TextStyle fainter = style;
    // The placeholder follows the font and size but keeps its own color.
    fainter.color = placeholder_.style().color;
    placeholder_.setStyle(fainter);
}

void EditBox::setPlaceholderColor(Color color) {
    TextStyle style = placeholder_.style();
    style.color = color;
    placeholder_.setStyle(style);
}

void EditBox::show() {
    if (kind_ != KeyboardKind::password) {
        shown_.setText(text_);
        return;
    }
    std::string dots;
    // One dot for each character, not for each byte.
    for (size_t i = utf8::length(text_); i > 0; --i) dots += "●";
    shown_.setText(dots);
}

// ---- Keyboard

void EditBox::attached() {
    // Starts the cursor in the visible half of its cycle; typing and deleting do the same.
    blink_ = 0;
    startUpdate();
    edit_(this, EditEvent::opened);
}

void EditBox::detached() {
    stopUpdate();
    edit_(this, EditEvent::closed);
}

void EditBox::closeIME() {
    // Without this test a touch outside this box would close the keyboard of another field.
    if (getIMEOpen()) keyboard::close();
}

void EditBox::insertText(std::string_view text) {
    if (text == "\n") {
        // The handler may drop the box or open another field. The reference covers the first; in
        // the second case closeIME() finds that the keyboard is no longer this box's and leaves it
        // open.
        Ref<EditBox> alive(this);
        edit_(this, EditEvent::returned);
        closeIME();
        return;
    }
    std::string before = text_;
    setText(text_ + accepted(text, kind_, text_.empty()));
    blink_ = 0;
    // Input that the kind or the limit refused entirely changes nothing and is not reported.
    if (text_ != before) edit_(this, EditEvent::inserted);
}

void EditBox::deleteCharacter() {
    if (text_.empty()) return;
    setText(std::string(utf8::withoutLast(text_)));
    blink_ = 0;
    edit_(this, EditEvent::deleted);
}

// ---- Touch

void EditBox::entered() {
    Widget::entered();
    touch::Listener listener;
    listener.swallow = true;
    listener.began = [this](const Touch& touch) {
        // This listener is asked ahead of widgets with larger priorities, so it has to check that
        // no other widget would take the touch there. Returning false lets the touch go on to
        // them.
        if (touch::receiverAt(touch.position) != this) {
            closeIME();
            return false;
        }
        touchChanged(TouchEvent::pressed, touch);
        return true;
    };
    listener.moved = [this](const Touch& touch) { touchChanged(TouchEvent::moved, touch); };
    listener.ended = [this](const Touch& touch) {
        Ref<EditBox> alive(this);
        bool inside = contains(touch.position);
        touchChanged(inside ? TouchEvent::released : TouchEvent::cancelled, touch);
        // The release may have made a handler take the box out of the scene or drop it, hence the
        // reference above and the test here.
        if (inside && isRunning()) openIME();
    };
    listener.cancelled = [this](const Touch& touch) { touchChanged(TouchEvent::cancelled, touch); };
    touch::listen(this, touchPriority, std::move(listener));
}

void EditBox::left() {
    // The listener's functions hold a bare `this`, so they must not outlast the box's stay in the
    // scene; entered() sets them up again.
    touch::stopListening(this);
    Widget::left();
}

void EditBox::closed() {
    forget();
    Widget::closed();
}

// ---- Look

void EditBox::update(float seconds) { blink_ = std::fmod(blink_ + seconds, 2 * blinkSeconds); }

void EditBox::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Size size = Node::size();
    Paint paint{.tint = tint(), .opacity = opacity, .grey = !isBright()};
    background_.draw(canvas, {0, 0, size.width, size.height}, toWorld, paint);

    Rect area{margin_, 0, size.width - 2 * margin_, size.height};
    const TextBlock& text = text_.empty() ? placeholder_ : shown_;
    Size written = text.size();
    // The end of a long text stays in view while somebody types.
    float tooLong =
        getIMEOpen() && !text_.empty() ? std::max(0.f, written.width + cursorWidth - area.width) : 0;
    canvas.pushClip(area, toWorld);
    // In a box 200 wide with margins of 16 the area is 168 wide. A text of 190 is then 24 too long
    // and starts at x = -8, so the cursor covers 182 to 184, just inside the clip.
    Transform place{1, 0, 0, 1, area.x - tooLong, (size.height - written.height) / 2};
    text.draw(canvas, toWorld * place, paint);
    if (getIMEOpen() && blink_ < blinkSeconds) {
        // `written` measures the placeholder when there is no text, so the cursor then stands at
        // the start.
        float x = area.x - tooLong + (text_.empty() ? 0 : written.width);
        float height = shown_.style().size * 1.2f;
        canvas.fill({x, (size.height - height) / 2, cursorWidth, height}, toWorld, shown_.style().color,
                    opacity);
    }
    canvas.popClip();
}

Ref<Widget> EditBox::emptyClone() const { return make<EditBox>(); }

// The handler and the open keyboard stay with the original.
void EditBox::copyLook(const Widget& from) {
    Widget::copyLook(from);
    auto& other = static_cast<const EditBox&>(from);
    background_ = other.background_;
    shown_ = other.shown_;
    placeholder_ = other.placeholder_;
    text_ = other.text_;
    margin_ = other.margin_;
    limit_ = other.limit_;
    kind_ = other.kind_;
}

}  // namespace engine
