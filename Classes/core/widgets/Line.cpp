/*
 * Fits texts of unknown length into one line and sets labels side by side. The setLine() variants
 * and setShadowLine() find the label and its style and leave the cutting to shortened(). Both row
 * functions use setInRowFrom(), which takes a label's position as its left edge and keeps its
 * height.
 */
#include "core/widgets/Line.h"

#include <algorithm>

#include "core/GameApi.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace {

// Returns where the row ends.
float setInRowFrom(float x, Node* root, std::initializer_list<const char*> labels, float gap) {
    // Stays at x when no label has a width. A gap counts only once another label follows.
    float end = x;
    for (const char* name : labels) {
        Widget* label = widget(root, name);
        if (!label || label->size().width == 0) continue;
        label->setPosition(x, label->position().y);
        end = x + label->size().width;
        x = end + gap;
    }
    return end;
}

}  // namespace

std::string shortened(std::string_view text, TextStyle style, float room) {
    // Clears the limits of the style itself, so that room is the only one.
    style.width = style.widest = 0;
    constexpr size_t readable = 200;
    const std::string_view start = utf8::prefix(text, readable);
    // A text of more than 200 characters always ends with dots, and no more than its start is
    // measured.
    if (start.size() == text.size() && measure(text, style).width <= room) return std::string(text);
    size_t fits = 0, tooLong = utf8::length(start) + 1;
    // Halves the range between a length that fits and one that doesn't. If 5 of 8 characters fit
    // with the dots, it starts with 0 and 9, tries 4, 6 and 5, and stops at 5 and 6. Where not
    // even one fits, the dots stand alone.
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
    if (line) setLine(root, label, text, std::max(line->style().width, line->style().widest));
}

void setShadowLine(Widget* label, std::string_view text, float room) {
    auto line = dynamic_cast<Label*>(label);
    if (line) GameApi::setShadowLabelText(line, shortened(oneLine(text), line->style(), room));
}

void setInRow(Node* root, std::initializer_list<const char*> labels, float gap) {
    // The list must not be empty. An empty first label still tells where the row starts; a missing
    // one leaves all where they are.
    if (const Widget* first = widget(root, *labels.begin())) {
        setInRowFrom(first->position().x, root, labels, gap);
    }
}

void setInMiddle(Widget* root, std::initializer_list<const char*> labels, float gap) {
    // The first pass only measures. Labels of 80 and 40 with a gap of 10 end at 130, so in a root
    // of 300 the second pass starts at (300 - 130) / 2 = 85.
    const float width = setInRowFrom(0, root, labels, gap);
    setInRowFrom((root->size().width - width) / 2, root, labels, gap);
}
