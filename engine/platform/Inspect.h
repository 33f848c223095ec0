#pragma once
#include <string>
#include <string_view>

#include "engine/ui/Widget.h"

// The running scene by the names of its widgets, for scripts and tests.
namespace engine::inspect {

// "NAME", or "PANEL/NAME" for one below a panel. Of several, the topmost one that can be touched, else the
// topmost that is shown. None for hidden ones.
Node* find(std::string_view path);
// The part of it that can be seen, in design units.
Rect shownArea(const Node& node);
// Whether a touch at the middle of that part reaches it.
bool isTouchable(Node& node);
std::string text(const Node& node);
// One line a node: kind, name, place, text and the switches that are not as usual.
std::string tree(const Node& root);

}  // namespace engine::inspect
