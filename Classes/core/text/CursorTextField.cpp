/*
 * Takes text one character at a time, wraps it at the width of the box and draws it with a
 * blinking cursor behind the last character. Typed text and text from code go the same way,
 * through setText() to insert(), which checks the maximum, the width and the room for lines. The
 * breaks that wrapping adds stand in the shown text, and ownBreaks_ keeps their byte offsets so
 * that getText() and deleteCharacter() can take them out again. Text and offsets must therefore
 * change together.
 */
#include "core/text/CursorTextField.h"

#include <algorithm>
#include <cmath>

#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/graphics/Canvas.h"
#include "engine/touch/Touch.h"

using namespace engine;

namespace {

constexpr int touchPriority = -128;
// blink_ runs from 0 to twice this time and the cursor shows in the first half, so an edit that
// sets it to 0 shows the cursor at once.
constexpr float blinkSeconds = 0.5f;

// Without a break rfind() gives npos, and npos + 1 is 0, so the whole text is the last line.
std::string_view lastLine(std::string_view text) { return text.substr(text.rfind('\n') + 1); }

// Forms whose fields the keyboard would cover.
void moveForms(float y) {
    for (const char* form : {"NewFeedBackLayer", "NewConversionLayer", "NewEmailLayer"}) {
        if (Node* open = GamePlayer::GetPlayer()->GetRegisterLayer(form)) open->setPosition(0, y);
    }
}

}  // namespace

Ref<CursorTextField> CursorTextField::initCursorTextField(std::string_view placeholder,
                                                          std::string_view fontName, float fontSize, Size box,
                                                          bool typing, int maxLength) {
    auto field = make<CursorTextField>();
    TextStyle style{.size = fontSize, .color = inkColor, .font = std::string(fontName)};
    field->lineHeight_ = measure("a", style).height;
    field->shown_.setStyle(style);
    style.color = placeholderColor;
    // Only the placeholder wraps by its style; shown_ has its breaks in the text.
    style.width = box.width;
    field->placeholder_ = TextBlock(placeholder, style);
    field->setSize(box);
    field->setTouchEnabled(true);
    field->typing_ = typing;
    // A negative maximum becomes 0, which lets nothing in, instead of a huge unsigned number.
    field->maxLength_ = static_cast<size_t>(std::max(0, maxLength));
    return field;
}

// ---- Text

void CursorTextField::setText(std::string_view added) {
    std::string text = shown_.text();
    for (const std::string& character : utf8::split(added)) {
        if (!insert(text, character)) break;
    }
    shown_.setText(text);
    blink_ = 0;
}

std::string CursorTextField::getText() const {
    std::string written = text();
    // From the last to the first, because erasing a break shifts the offsets behind it.
    for (size_t i = ownBreaks_.size(); i-- > 0;) written.erase(ownBreaks_[i], 1);
    return written;
}

size_t CursorTextField::length(std::string_view text) const {
    return countsCharacters_ ? utf8::length(text) : text.size();
}

// False when nothing more fits.
bool CursorTextField::insert(std::string& text, const std::string& character) {
    const bool isControl = static_cast<unsigned char>(character[0]) < ' ' || character[0] == 0x7F;
    if (isControl && character != "\n") return true;  // tabs and the like of what was pasted
    const size_t written = length(text) - static_cast<size_t>(std::ranges::count(text, '\n'));
    if (written + length(character) > maxLength_) return false;
    // A typed break without room is dropped, yet what follows it may still go in.
    if (character == "\n") {
        if (hasRoomForLine(text)) text += character;
        return true;
    }
    if (measure(std::string(lastLine(text)) + character, shown_.style()).width > size().width) {
        if (!hasRoomForLine(text)) return false;
        // Noted before the break is added, so it is the offset of the break itself: after "abcd"
        // it is 4.
        ownBreaks_.push_back(text.size());
        text += "\n";
    }
    text += character;
    return true;
}

bool CursorTextField::hasRoomForLine(std::string_view text) const {
    auto lines = static_cast<float>(std::count(text.begin(), text.end(), '\n') + 1);
    // The line to come must fit too: with lines of 24 in a box of 72, two lines leave room for a
    // third (3 * 24 = 72), three leave none.
    return (lines + 1) * lineHeight_ <= size().height;
}

void CursorTextField::clearText() {
    shown_.setText("");
    ownBreaks_.clear();
}

void CursorTextField::deleteCharacter() {
    std::string text(utf8::withoutLast(shown_.text()));
    // With "abcd", a break of the box at 4 and then "e", deleting the "e" leaves 5 bytes; 4 + 1 is
    // 5, so the break goes as well.
    if (!ownBreaks_.empty() && ownBreaks_.back() + 1 == text.size()) {
        text.pop_back();  // nothing is left of the line that it began
        ownBreaks_.pop_back();
    }
    shown_.setText(text);
    blink_ = 0;
}

// ---- Keyboard and touch

void CursorTextField::closeIME() {
    // Another field may have the keyboard by now, and that one keeps it.
    if (getIMEOpen()) keyboard::close();
}

void CursorTextField::attached() {
    LOG_DEBUG("openopenopenopen");
    moveForms(100);
    blink_ = 0;
    startUpdate();
}

void CursorTextField::detached() {
    LOG_DEBUG("closeclosecloseclose");
    moveForms(0);
    stopUpdate();
}

void CursorTextField::entered() {
    Widget::entered();
    // Sees every touch and takes none away, so that a tap elsewhere closes the keyboard and does its own
    // work. The close waits for a frame, because it may move the form from under the finger.
    touch::Listener listener;
    listener.began = [](const Touch&) { return true; };
    listener.ended = [this](const Touch& touch) {
        if (touch::receiverAt(touch.position) == this) {
            openIME();
        } else {
            after("close", 0, [this] { closeIME(); });
        }
    };
    listener.cancelled = listener.ended;
    touch::listen(this, touchPriority, std::move(listener));
}

void CursorTextField::closed() {
    closeIME();
    Widget::closed();
}

// ---- Look

void CursorTextField::update(float seconds) { blink_ = std::fmod(blink_ + seconds, 2 * blinkSeconds); }

void CursorTextField::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    const TextBlock& block = text().empty() ? placeholder_ : shown_;
    Paint paint{.opacity = opacity};
    float top = Node::size().height;
    block.draw(canvas, toWorld * Transform{1, 0, 0, 1, 0, top - block.size().height}, paint);
    if (!getIMEOpen() || blink_ >= blinkSeconds) return;
    // Heights count from the bottom: in a box of 72 with lines of 24 the cursor of the second line
    // stands at 72 - 48 = 24.
    auto line = static_cast<float>(std::ranges::count(text(), '\n') + 1);
    float x = measure(lastLine(text()), shown_.style()).width;
    canvas.fill({x, top - line * lineHeight_, 2, lineHeight_}, toWorld, shown_.style().color, opacity);
}
