#include "core/widgets/Line.h"

#include "core/GameApi.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Label.h"

using namespace engine;

std::string shortened(std::string_view text, TextStyle style, float room) {
    style.width = 0;
    constexpr size_t readable = 200;
    const std::string_view start = utf8::prefix(text, readable);
    if (start.size() == text.size() && measure(text, style).width <= room) return std::string(text);
    size_t fits = 0, tooLong = utf8::length(start) + 1;
    while (tooLong - fits > 1) {
        const size_t middle = (fits + tooLong) / 2;
        const std::string shorter = std::string(utf8::prefix(start, middle)) + "…";
        (measure(shorter, style).width <= room ? fits : tooLong) = middle;
    }
    return std::string(utf8::prefix(start, fits)) + "…";
}

void setLine(Node* root, std::string_view label, std::string_view text, float room) {
    if (auto line = dynamic_cast<Label*>(widget(root, label))) {
        line->setText(shortened(oneLine(text), line->style(), room));
    }
}

void setLine(Node* root, std::string_view label, std::string_view text) {
    const auto line = dynamic_cast<Label*>(widget(root, label));
    if (line) setLine(root, label, text, line->style().width);
}

void setShadowLine(Widget* label, std::string_view text, float room) {
    auto line = dynamic_cast<Label*>(label);
    if (line) GameApi::setShadowLabelText(line, shortened(oneLine(text), line->style(), room));
}
