/*
 * Walks the running scene in drawing order and holds what its labels and buttons should show
 * against the pixels of a picture of it. Text is judged by its height and its contrast with the
 * ground, buttons by the room around their middle. Findings are gathered first and joined at the
 * end, since a panel or image that is drawn later can cover a widget and take its finding back.
 * Places come from the live widgets, so the picture must show the scene as it stands now.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/platform/Inspect.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

// What a player can't read or hit on the picture of the running scene: a line for each widget.
namespace legible {

// Relative luminance as WCAG defines it, from 0 for black to 1 for white. Each channel is made
// linear before it is weighted; alpha plays no part.
inline double luminance(engine::Color color) {
    auto part = [](uint8_t value) {
        const double share = value / 255.0;
        return share <= 0.03928 ? share / 12.92 : std::pow((share + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * part(color.r) + 0.7152 * part(color.g) + 0.0722 * part(color.b);
}

inline double contrast(engine::Color one, engine::Color other) {
    const double a = luminance(one) + 0.05, b = luminance(other) + 0.05;
    return a > b ? a / b : b / a;
}

class Inspection {
  public:
    explicit Inspection(const engine::Pixels& picture) : picture_(picture) {
        walk(engine::director::runningScene(), engine::director::visibleArea());
    }
    std::string lines() const {
        std::string all;
        for (const Finding& finding : findings_) all += finding.line + "\n";
        return all;
    }

  private:
    struct Finding {
        const engine::Node* node;
        engine::Rect area;
        std::string line;
    };
    // The climb starts at the node itself, so a node counts as below itself.
    static bool isBelow(const engine::Node& node, const engine::Node* above) {
        const engine::Node* each = &node;
        while (each && each != above) each = each->parent();
        return each;
    }

    void walk(engine::Node* node, engine::Rect seen) {
        // Returning here leaves out the children too, even those that are visible by themselves.
        if (!node || !node->isVisible() || !node->isEnabled() || node->opacity() < 128) return;
        const engine::Rect area = node->worldBounds();
        if (dynamic_cast<engine::Panel*>(node) || dynamic_cast<engine::ImageView*>(node)) {
            // What lies below can't be read, and isn't meant to be.
            std::erase_if(findings_, [&](const Finding& finding) {
                // A finding goes when more than a quarter of its area is covered: over 1000 of a
                // text of 100 by 40. An image or panel inside the very widget that was found
                // wanting doesn't cover it.
                const engine::Rect hidden = finding.area.intersection(area);
                return !isBelow(*node, finding.node) &&
                       hidden.width * hidden.height > finding.area.width * finding.area.height / 4;
            });
        }
        // `seen` is a copy, so the narrower view holds for this node and its children but not for
        // its siblings.
        if (node->isClipping()) seen = seen.intersection(area);
        if (auto label = dynamic_cast<engine::Label*>(node)) {
            text(*node, label->text(), label->style(), seen.intersection(area), true);
        } else if (auto button = dynamic_cast<engine::Button*>(node)) {
            text(*node, button->text(), button->textStyle(), seen.intersection(area), button->isBright());
            // A button of which half the width or less is in view, as at the edge of a scrolled
            // list, isn't measured.
            if (button->isTouchEnabled() && seen.intersection(area).width > area.width / 2) finger(*button);
        }
        for (engine::Node* child : node->childrenInDrawingOrder()) walk(child, seen);
    }

    void text(engine::Node& node, const std::string& words, const engine::TextStyle& style, engine::Rect area,
              bool bright) {
        if (words.find_first_not_of(" \n") == std::string::npos || area.width < 4 || area.height < 4) return;
        const engine::Transform toWorld = node.worldTransform();
        // The scale of the node counts: a style of 20 under a transform whose c and d have length
        // 1.5 is 30 high.
        const double size = style.size * std::hypot(toWorld.c, toWorld.d);
        const engine::Color tint = node.tint();
        // The tint darkens the text as it is drawn: 200 under a tint of 128 becomes 100.
        const auto times = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>(a * b / 255); };
        const engine::Color color{times(style.color.r, tint.r), times(style.color.g, tint.g),
                                  times(style.color.b, tint.b), 255};
        const Ground ground = groundOf(area, color);
        if (!ground.showsText) return;  // something lies above it
        double difference = contrast(color, ground.color);
        // An outline can stand in for the ground, so the better of the two contrasts counts.
        if (style.outline > 0) difference = std::max(difference, contrast(color, style.outlineColor));
        // Large text gets by with a contrast of 3, other text needs 4.5; bold counts as large from
        // 26 instead of 32.
        const bool large = size >= 32 || (size >= 26 && style.bold > 0);
        if (size < 19.5) tell(node, "\"" + words.substr(0, 30) + "\" is " + round(size) + " high");
        // A button that is off has a colour of its own, which its style doesn't tell.
        if (bright && difference < (large ? 3 : 4.5)) {
            tell(node, "\"" + words.substr(0, 30) + "\" has a contrast of " + round(difference));
        }
    }

    // Large enough for a finger, or as large as its neighbours let it be.
    void finger(engine::Button& button) {
        const engine::Rect area = button.worldBounds();
        const engine::Vec2 middle{area.x + area.width / 2, area.y + area.height / 2};
        if (!engine::inspect::isTouchable(button)) return;
        for (const engine::Vec2 side : {engine::Vec2{1, 0}, engine::Vec2{0, 1}}) {
            // The button should reach 35.5 to both sides of its middle, first across, then up and
            // down. One 60 wide reaches only 30, and is excused if either point outside it belongs
            // to a neighbour or lies beyond the parent.
            const engine::Vec2 low = middle - side * 35.5f, high = middle + side * 35.5f;
            if (button.contains(low) && button.contains(high)) continue;
            if (isTaken(button, low) || isTaken(button, high)) continue;
            // Leaves at the first direction that fails, so a button is told of once at most.
            return tell(button, "is hard to hit");
        }
    }
    static bool isTaken(engine::Widget& button, engine::Vec2 place) {
        engine::Node* parent = button.parent();
        if (!parent || !parent->contains(place)) return true;  // the edge of a panel is no room
        return std::ranges::any_of(parent->children(), [&](const auto& other) {
            auto widget = dynamic_cast<engine::Widget*>(other.get());
            return widget && widget != &button && widget->isTouchEnabled() && widget->isVisible() &&
                   widget->contains(place);
        });
    }

    struct Ground {
        engine::Color color;
        bool showsText = false;
    };
    // The commonest colour that isn't the text's own.
    Ground groundOf(engine::Rect area, engine::Color text) const {
        const engine::Rect all = engine::director::visibleArea();
        // One scale, taken from the widths, serves both directions.
        const float scale = static_cast<float>(picture_.width) / all.width;
        std::map<int, int> count;
        Ground ground;
        auto at = [&](float x, float size) {
            return std::clamp(static_cast<int>(x), 0, static_cast<int>(size) - 1);
        };
        const int left = at((area.x - all.x) * scale, static_cast<float>(picture_.width));
        const int right = at((area.right() - all.x) * scale, static_cast<float>(picture_.width));
        // World heights grow upwards, rows of the picture downwards, hence the subtraction from
        // the top: at scale 1, an area whose top is 20 below the top of the view starts at row 20.
        const int upper = at((all.top() - area.top()) * scale, static_cast<float>(picture_.height));
        const int lower = at((all.top() - area.y) * scale, static_cast<float>(picture_.height));
        for (int y = upper; y <= lower; ++y) {
            for (int x = left; x <= right; ++x) {
                const uint8_t* pixel = &picture_.rgba[static_cast<size_t>(y * picture_.width + x) * 4];
                const int distance =
                    std::abs(pixel[0] - text.r) + std::abs(pixel[1] - text.g) + std::abs(pixel[2] - text.b);
                // Pixels at a distance of 24 to 60 count neither as text nor as ground, which
                // keeps the blended edges of letters out of both.
                if (distance < 24) ground.showsText = true;
                // Four bits of each channel make the key, so that close shades are counted
                // together: 0x12, 0x34, 0x56 become 0x135.
                if (distance > 60) ++count[(pixel[0] >> 4 << 8) | (pixel[1] >> 4 << 4) | pixel[2] >> 4];
            }
        }
        // Without an entry there is no maximum to take below.
        if (count.empty()) return ground;
        const int most = std::ranges::max_element(count, {}, [](auto& entry) { return entry.second; })->first;
        // Gives back the middle of the sixteen shades that share a key: 3 becomes 3 * 16 + 8 = 56.
        auto part = [&](int shift) { return static_cast<uint8_t>((most >> shift & 15) * 16 + 8); };
        ground.color = {part(8), part(4), part(0), 255};
        return ground;
    }

    // Cuts after one decimal instead of rounding, so a contrast of 4.49 is told as 4.4 and not as
    // the 4.5 that would have passed.
    static std::string round(double value) {
        const std::string text = std::to_string(value);
        return text.substr(0, text.find('.') + 2);
    }
    void tell(engine::Node& node, const std::string& what) {
        std::string path = node.name();
        // Ancestors without a name are left out of the path.
        for (engine::Node* above = node.parent(); above; above = above->parent()) {
            if (!above->name().empty()) path = above->name() + "/" + path;
        }
        findings_.push_back({&node, node.worldBounds(), path + " " + what});
    }

    const engine::Pixels& picture_;
    std::vector<Finding> findings_;
};

inline std::string shortcomings(const engine::Pixels& picture) { return Inspection(picture).lines(); }

}  // namespace legible
