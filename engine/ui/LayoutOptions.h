#pragma once
#include <span>
#include <string_view>

#include "engine/ui/LayoutPiece.h"

namespace engine {

// What may stand in a layout file beside a widget's place, size and children (docs/layouts.md).
struct LayoutOption {
    enum class Type {
        number,
        flag,
        color,
        text,     // as it stands: texts may be formats
        picture,  // its name, in which %d becomes the number within a family
        pair,     // [1, 2], or one number for both
        rect,     // [x, y, width, height]
        around,   // [left, top, right, bottom], [beside, above and below], or one number for all
        anchor,   // [0.5, 1], or "top"
        word,     // one of `words`; the argument's first number says which
    };

    std::string_view name;
    unsigned kinds;  // a bit for each WidgetKind
    Type type;
    // One of the two: what it does to a widget, or to the style of its text.
    void (*apply)(Widget&, const LayoutArgument&);
    void (*style)(TextStyle&, const LayoutArgument&) = nullptr;
    std::span<const std::string_view> words = {};

    bool fits(WidgetKind kind) const { return kinds >> static_cast<unsigned>(kind) & 1; }
};

std::span<const LayoutOption> layoutOptions();

// The option that a text written straight after a widget's place means; "" for panels and lists.
std::string_view mainOption(WidgetKind kind);

inline constexpr std::string_view widgetKindNames[] = {"panel", "button", "image", "label", "digits",
                                                       "bar",   "scroll", "page",  "edit",  "check"};

}  // namespace engine
