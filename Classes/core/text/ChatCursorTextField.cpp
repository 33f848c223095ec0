/*
 * Cuts typed text to what a field may still take before the edit box gets it. insertText asks the
 * virtual accepted for the part that may go in, and passes on nothing when that is empty. The two
 * fields differ only in this rule. Lengths are counted in characters of UTF-8, not in bytes.
 */
#include "core/text/ChatCursorTextField.h"

#include <algorithm>

#include "core/Quality.h"
#include "engine/base/Utf8.h"

using namespace engine;

void ChatCursorTextField::prepare(std::string_view placeholder, std::string_view fontName, float fontSize,
                                  Size area) {
    setSize(area);
    setMargin(0);
    setTextStyle({.size = fontSize, .color = inkColor, .font = std::string(fontName)});
    setPlaceholder(placeholder);
    setPlaceholderColor(placeholderColor);
}

Ref<ChatCursorTextField> ChatCursorTextField::textFieldWithPlaceHolder(std::string_view placeholder,
                                                                       std::string_view fontName,
                                                                       float fontSize, Size area) {
    auto field = make<ChatCursorTextField>();
    field->prepare(placeholder, fontName, fontSize, area);
    return field;
}

int ChatCursorTextField::getCharCount() const { return static_cast<int>(utf8::length(text())); }

size_t ChatCursorTextField::room() const {
    // Kept from going below 0, as a negative number would turn into a huge size_t and lift the
    // limit.
    return static_cast<size_t>(std::max(maximum_ - getCharCount(), 0));
}

void ChatCursorTextField::insertText(std::string_view typed) {
    // Only a return on its own is dropped here; line breaks within a phrase are left to accepted.
    if (typed == "\n") return;
    if (std::string_view taken = accepted(typed); !taken.empty()) EditBox::insertText(taken);
}

std::string_view ChatCursorTextField::accepted(std::string_view typed) const {
    // With a maximum of 5 and 3 characters present, the first 2 of the phrase go in.
    return maximum_ > 0 ? utf8::prefix(typed, room()) : typed;
}

Ref<ChattingCursorLeftTextField> ChattingCursorLeftTextField::textFieldWithPlaceHolder(
    std::string_view placeholder, std::string_view fontName, float fontSize, Size area) {
    auto field = make<ChattingCursorLeftTextField>();
    field->prepare(placeholder, fontName, fontSize, area);
    return field;
}

std::string_view ChattingCursorLeftTextField::accepted(std::string_view typed) const {
    // "ab\ncd" gives "ab". Without a line break find returns npos, and substr keeps the whole
    // phrase.
    return utf8::prefix(typed.substr(0, typed.find('\n')), room());
}
