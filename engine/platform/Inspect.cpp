/*
 * Finds nodes of the running scene by name and describes them as text. find() walks the scene in
 * drawing order and lets later matches replace earlier ones, so the topmost remains; isTouchable()
 * tells which of them a touch reaches, at the middle of what shownArea() leaves. tree() goes its
 * own way: it writes out the given node and everything below it, hidden nodes too.
 */
#include "engine/platform/Inspect.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <typeinfo>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/DigitLabel.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Label.h"

namespace engine::inspect {
namespace {

bool isShown(const Node& node) { return node.isVisible() && node.isEnabled(); }

// Each later match in drawing order overwrites the results. A hidden or disabled node ends the
// search for its whole subtree.
void search(Node& node, std::string_view path, Node*& touchable, Node*& shown) {
    if (!isShown(node)) return;
    size_t slash = path.find('/');
    if (node.name() == path.substr(0, slash)) {
        if (slash == std::string_view::npos) {
            shown = &node;
            if (isTouchable(node)) touchable = &node;
        } else {
            // The rest of the path may match at any depth below this node, not only among its
            // children.
            for (Node* child : node.childrenInDrawingOrder())
                search(*child, path.substr(slash + 1), touchable, shown);
        }
    }
    // The full path is tried further down too, whether or not this node matched: panels of the
    // same name may be nested.
    for (Node* child : node.childrenInDrawingOrder()) search(*child, path, touchable, shown);
}

std::string kind(const Node& node) {
    int status = 0;
    char* name = abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, &status);
    std::string result = status == 0 ? name : typeid(node).name();
    // The demangled name comes from malloc; on failure it is null, which free() accepts.
    std::free(name);
    constexpr std::string_view prefix = "engine::";
    return result.starts_with(prefix) ? result.substr(prefix.size()) : result;
}

void line(const Node& node, int depth, std::string& out) {
    Rect area = node.worldBounds();
    char place[96];
    std::snprintf(place, sizeof place, " %.0f,%.0f %.0fx%.0f", static_cast<double>(area.x),
                  static_cast<double>(area.y), static_cast<double>(area.width),
                  static_cast<double>(area.height));
    out.append(static_cast<size_t>(depth) * 2, ' ').append(kind(node));
    if (!node.name().empty()) out.append(" ").append(node.name());
    out.append(place);
    if (std::string words = text(node); !words.empty()) out.append(" \"").append(words).append("\"");
    if (!node.isVisible()) out.append(" hidden");
    if (!node.isEnabled()) out.append(" off");
    if (node.opacity() != 255) out.append(" opacity ").append(std::to_string(node.opacity()));
    if (auto widget = dynamic_cast<const Widget*>(&node)) {
        if (widget->isTouchEnabled()) out.append(" touch");
        if (!widget->isBright()) out.append(" dim");
    }
    out.append("\n");
    for (Node* child : node.childrenInDrawingOrder()) line(*child, depth + 1, out);
}

}  // namespace

Node* find(std::string_view path) {
    Node *touchable = nullptr, *shown = nullptr;
    if (Scene* scene = director::runningScene()) search(*scene, path, touchable, shown);
    return touchable ? touchable : shown;
}

Rect shownArea(const Node& node) {
    Rect area = node.worldBounds().intersection(director::visibleArea());
    // Starts at the parent: the node's own clipping does not count against itself.
    for (const Node* above = node.parent(); above; above = above->parent()) {
        if (above->isClipping()) area = area.intersection(above->worldBounds());
    }
    return area;
}

bool isTouchable(Node& node) {
    Rect area = shownArea(node);
    if (area.width <= 0 || area.height <= 0) return false;
    // A node from 100 to 150, cut off left of 120, is tried at 135. When something else receives
    // the touch there, even a child, the answer is false.
    return touch::receiverAt({area.x + area.width / 2, area.y + area.height / 2}) == &node;
}

std::string text(const Node& node) {
    if (auto label = dynamic_cast<const Label*>(&node)) return label->text();
    if (auto digits = dynamic_cast<const DigitLabel*>(&node)) return digits->text();
    // A password as its dots: what scripts print ends up in files.
    if (auto box = dynamic_cast<const EditBox*>(&node)) return box->shownText();
    return "";
}

std::string tree(const Node& root) {
    std::string out;
    line(root, 0, out);
    return out;
}

}  // namespace engine::inspect
