#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/Text.h"
#include "engine/ui/Widget.h"

// A parsed layout: what stays in memory between two builds of the same file.
namespace engine {

enum class WidgetKind { panel, button, image, label, digits, bar, scroll, page, edit, check };

// One value of an option, read and checked.
struct LayoutArgument {
    std::array<float, 4> numbers{};
    Color color;
    std::string text;
    std::string picture;
};

// A number of design units plus a share of the parent's width or height.
struct LayoutLength {
    float units = 0, share = 0;
    float of(float parent) const { return units + share * parent; }
};

struct LayoutPiece {
    struct Setting {
        void (*apply)(Widget&, const LayoutArgument&);
        LayoutArgument argument;
    };

    WidgetKind kind = WidgetKind::panel;
    std::string name;
    LayoutLength x, y, width, height;
    bool sized = false;
    int z = 0, tag = -1;
    TextStyle textStyle;
    std::string text;
    std::vector<Setting> settings;
    std::vector<LayoutPiece> children;
};

// Reads a file with all styles and included files. None, with a log line, when anything in it is wrong.
std::unique_ptr<LayoutPiece> parseLayout(std::string_view file);

Ref<Widget> buildLayout(const LayoutPiece& piece, Size parent);

}  // namespace engine
