#include "core/text/ChatCursorTextField.h"

#include "core/text/FieldColors.h"
#include "engine/base/Utf8.h"

using namespace engine;

void ChatCursorTextField::prepare(std::string_view placeholder, std::string_view fontName, float fontSize,
                                  Size area) {
    setSize(area);
    setMargin(0);
    setTextStyle({.size = fontSize, .color = fieldInk, .font = std::string(fontName)});
    setPlaceholder(placeholder);
    setPlaceholderColor(fieldPlaceholder);
}

Ref<ChatCursorTextField> ChatCursorTextField::textFieldWithPlaceHolder(std::string_view placeholder,
                                                                       std::string_view fontName,
                                                                       float fontSize, Size area) {
    auto field = make<ChatCursorTextField>();
    field->prepare(placeholder, fontName, fontSize, area);
    return field;
}

int ChatCursorTextField::getCharCount() const { return static_cast<int>(utf8::length(text())); }

void ChatCursorTextField::insertText(std::string_view typed) {
    if (typed == "\n") return;
    if (std::string_view taken = accepted(typed); !taken.empty()) EditBox::insertText(taken);
}

std::string_view ChatCursorTextField::accepted(std::string_view typed) const {
    return maximum_ > 0 && getCharCount() >= maximum_ ? "" : typed;
}

Ref<ChattingCursorLeftTextField> ChattingCursorLeftTextField::textFieldWithPlaceHolder(
    std::string_view placeholder, std::string_view fontName, float fontSize, Size area) {
    auto field = make<ChattingCursorLeftTextField>();
    field->prepare(placeholder, fontName, fontSize, area);
    return field;
}

std::string_view ChattingCursorLeftTextField::accepted(std::string_view typed) const {
    size_t taken = 0;
    for (const std::string& character : utf8::split(typed)) {
        size_t end = taken + character.size();
        if (character == "\n" || static_cast<int>(end) + getCharCount() > maximum_) break;
        taken = end;
    }
    return typed.substr(0, taken);
}
