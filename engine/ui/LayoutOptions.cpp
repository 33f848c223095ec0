#include "engine/ui/LayoutOptions.h"

#include "engine/ui/CheckBox.h"
#include "engine/ui/DigitLabel.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/LoadingBar.h"
#include "engine/ui/PageView.h"
#include "engine/ui/Panel.h"

namespace engine {

namespace {

using Argument = LayoutArgument;
using Type = LayoutOption::Type;

constexpr unsigned bit(WidgetKind kind) { return 1u << static_cast<unsigned>(kind); }
constexpr unsigned panel = bit(WidgetKind::panel), button = bit(WidgetKind::button),
                   image = bit(WidgetKind::image), label = bit(WidgetKind::label),
                   digits = bit(WidgetKind::digits), bar = bit(WidgetKind::bar),
                   scroll = bit(WidgetKind::scroll), page = bit(WidgetKind::page),
                   edit = bit(WidgetKind::edit), check = bit(WidgetKind::check);
constexpr unsigned buttons = button | check;
constexpr unsigned written = label | buttons | edit;
constexpr unsigned all = ~0u;

template <class T>
T& as(Widget& widget) {
    return static_cast<T&>(widget);
}

Borders borders(const Argument& a) { return {a.numbers[0], a.numbers[1], a.numbers[2], a.numbers[3]}; }
bool flag(const Argument& a) { return a.numbers[0] != 0; }
int whole(const Argument& a) { return static_cast<int>(a.numbers[0]); }

constexpr std::string_view flips[] = {"x", "y", "xy"};
constexpr std::string_view directions[] = {"none", "vertical", "horizontal"};
constexpr std::string_view aligns[] = {"left", "centre", "right"};
constexpr std::string_view verticalAligns[] = {"top", "centre", "bottom"};
constexpr std::string_view keyboards[] = {"text", "password", "number"};

// They take effect in this order: what a picture or a text style decides stands before what builds on it.
const LayoutOption options[] = {
    // Every widget
    {"anchor", all, Type::anchor,
     [](Widget& w, const Argument& a) {
         w.setAnchor({a.numbers[0], a.numbers[1]});
     }},
    {"scale", all, Type::pair, [](Widget& w, const Argument& a) { w.setScale(a.numbers[0], a.numbers[1]); }},
    {"rotation", all, Type::number, [](Widget& w, const Argument& a) { w.setRotation(a.numbers[0]); }},
    {"hidden", all, Type::flag, [](Widget& w, const Argument& a) { w.setVisible(!flag(a)); }},
    {"off", all, Type::flag, [](Widget& w, const Argument& a) { w.setEnabled(!flag(a)); }},
    {"touch", all, Type::flag, [](Widget& w, const Argument& a) { w.setTouchEnabled(flag(a)); }},
    {"dim", all, Type::flag, [](Widget& w, const Argument& a) { w.setBright(!flag(a)); }},
    {"clip", all, Type::flag, [](Widget& w, const Argument& a) { w.setClipping(flag(a)); }},
    {"opacity", all, Type::number, [](Widget& w, const Argument& a) { w.setOpacity(whole(a)); }},
    {"tint", all, Type::color, [](Widget& w, const Argument& a) { w.setTint(a.color); }},

    // Pictures
    {"fill", panel, Type::color, [](Widget& w, const Argument& a) { as<Panel>(w).setFill(a.color); }},
    {"picture", image, Type::picture,
     [](Widget& w, const Argument& a) { as<ImageView>(w).setPicture(a.picture); }},
    {"picture", buttons, Type::picture,
     [](Widget& w, const Argument& a) { as<Button>(w).setPicture(a.picture); }},
    {"picture", bar, Type::picture,
     [](Widget& w, const Argument& a) { as<LoadingBar>(w).setPicture(a.picture); }},
    {"picture", edit, Type::picture,
     [](Widget& w, const Argument& a) { as<EditBox>(w).setPicture(a.picture); }},
    {"pressed", buttons, Type::picture,
     [](Widget& w, const Argument& a) { as<Button>(w).setPressedPicture(a.picture); }},
    {"disabled", buttons, Type::picture,
     [](Widget& w, const Argument& a) { as<Button>(w).setDisabledPicture(a.picture); }},
    {"checked", check, Type::picture,
     [](Widget& w, const Argument& a) { as<CheckBox>(w).setCheckedPicture(a.picture); }},
    {"slice", image, Type::around,
     [](Widget& w, const Argument& a) { as<ImageView>(w).setBorders(borders(a)); }},
    {"slice", buttons, Type::around,
     [](Widget& w, const Argument& a) { as<Button>(w).setBorders(borders(a)); }},
    {"slice", bar, Type::around,
     [](Widget& w, const Argument& a) { as<LoadingBar>(w).setBorders(borders(a)); }},
    {"slice", edit, Type::around,
     [](Widget& w, const Argument& a) { as<EditBox>(w).setBorders(borders(a)); }},
    {"outset", image, Type::number,
     [](Widget& w, const Argument& a) { as<ImageView>(w).setOutset(a.numbers[0]); }},
    {"outset", buttons, Type::number,
     [](Widget& w, const Argument& a) { as<Button>(w).setOutset(a.numbers[0]); }},
    {"part", image, Type::rect,
     [](Widget& w, const Argument& a) {
         as<ImageView>(w).setPart({a.numbers[0], a.numbers[1], a.numbers[2], a.numbers[3]});
     }},
    {"flip", image, Type::word,
     [](Widget& w, const Argument& a) { as<ImageView>(w).setFlipped(a.numbers[0] != 1, a.numbers[0] != 0); },
     nullptr, flips},
    {"grey", image, Type::flag, [](Widget& w, const Argument& a) { as<ImageView>(w).setGrey(flag(a)); }},

    // Texts
    {"font", written, Type::number, nullptr, [](TextStyle& s, const Argument& a) { s.size = a.numbers[0]; }},
    {"color", written, Type::color, nullptr, [](TextStyle& s, const Argument& a) { s.color = a.color; }},
    {"bold", written, Type::number, nullptr, [](TextStyle& s, const Argument& a) { s.bold = a.numbers[0]; }},
    {"outline", written, Type::number, nullptr,
     [](TextStyle& s, const Argument& a) { s.outline = a.numbers[0]; }},
    {"outlineColor", written, Type::color, nullptr,
     [](TextStyle& s, const Argument& a) { s.outlineColor = a.color; }},
    {"lineHeight", label | buttons, Type::number, nullptr,
     [](TextStyle& s, const Argument& a) { s.lineHeight = a.numbers[0]; }},
    {"widest", label | buttons, Type::number, nullptr,
     [](TextStyle& s, const Argument& a) { s.widest = a.numbers[0]; }},
    {"sums", label, Type::flag, nullptr, [](TextStyle& s, const Argument& a) { s.sums = flag(a); }},
    {"align", label, Type::word, nullptr,
     [](TextStyle& s, const Argument& a) { s.align = static_cast<Align>(whole(a)); }, aligns},
    {"valign", label, Type::word, nullptr,
     [](TextStyle& s, const Argument& a) { s.verticalAlign = static_cast<VerticalAlign>(whole(a)); },
     verticalAligns},

    // Buttons and checks
    {"pressedColor", buttons, Type::color,
     [](Widget& w, const Argument& a) { as<Button>(w).setPressedTextColor(a.color); }},
    {"disabledColor", buttons, Type::color,
     [](Widget& w, const Argument& a) { as<Button>(w).setDisabledTextColor(a.color); }},
    {"shift", buttons, Type::pair,
     [](Widget& w, const Argument& a) {
         as<Button>(w).setTextOffset({a.numbers[0], a.numbers[1]});
     }},
    {"sink", buttons, Type::number,
     [](Widget& w, const Argument& a) { as<Button>(w).setSink(a.numbers[0]); }},
    {"reach", buttons, Type::number,
     [](Widget& w, const Argument& a) { as<Button>(w).setReach(a.numbers[0]); }},
    {"on", check, Type::flag, [](Widget& w, const Argument& a) { as<CheckBox>(w).setChecked(flag(a)); }},

    // Digits and bars
    {"picture", digits, Type::picture,
     [](Widget& w, const Argument& a) { as<DigitLabel>(w).setPicture(a.picture); }},
    {"characters", digits, Type::text,
     [](Widget& w, const Argument& a) { as<DigitLabel>(w).setCharacters(a.text); }},
    {"track", bar, Type::picture,
     [](Widget& w, const Argument& a) { as<LoadingBar>(w).setTrack(a.picture); }},
    {"inset", bar, Type::number,
     [](Widget& w, const Argument& a) { as<LoadingBar>(w).setInset(a.numbers[0]); }},
    {"trackSlice", bar, Type::around,
     [](Widget& w, const Argument& a) { as<LoadingBar>(w).setTrackBorders(borders(a)); }},
    {"percent", bar, Type::number,
     [](Widget& w, const Argument& a) { as<LoadingBar>(w).setPercent(a.numbers[0]); }},

    // Lists
    {"direction", scroll, Type::word,
     [](Widget& w,
        const Argument& a) { as<ScrollView>(w).setDirection(static_cast<ScrollDirection>(whole(a))); },
     nullptr, directions},
    {"bounce", scroll | page, Type::flag,
     [](Widget& w, const Argument& a) { as<ScrollView>(w).setBounce(flag(a)); }},
    {"inner", scroll, Type::pair,
     [](Widget& w, const Argument& a) { as<ScrollView>(w).setInnerSize({a.numbers[0], a.numbers[1]}); }},

    // Edit boxes
    {"placeholder", edit, Type::text,
     [](Widget& w, const Argument& a) { as<EditBox>(w).setPlaceholder(a.text); }},
    {"placeholderColor", edit, Type::color,
     [](Widget& w, const Argument& a) { as<EditBox>(w).setPlaceholderColor(a.color); }},
    {"margin", edit, Type::number,
     [](Widget& w, const Argument& a) { as<EditBox>(w).setMargin(a.numbers[0]); }},
    {"limit", edit, Type::number, [](Widget& w, const Argument& a) { as<EditBox>(w).setLimit(whole(a)); }},
    {"keyboard", edit, Type::word,
     [](Widget& w, const Argument& a) { as<EditBox>(w).setKind(static_cast<KeyboardKind>(whole(a))); },
     nullptr, keyboards},
};

}  // namespace

std::span<const LayoutOption> layoutOptions() { return options; }

std::string_view mainOption(WidgetKind kind) {
    switch (kind) {
        case WidgetKind::image: return "picture";
        case WidgetKind::label:
        case WidgetKind::button:
        case WidgetKind::digits:
        case WidgetKind::check: return "text";
        case WidgetKind::edit: return "placeholder";
        case WidgetKind::bar: return "percent";
        case WidgetKind::panel:
        case WidgetKind::scroll:
        case WidgetKind::page: return "";
    }
    return "";
}

}  // namespace engine
