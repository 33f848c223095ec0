/*
 * Tells whether a touch at a position could land on a widget, by checking the widget and then each
 * node above it for visibility, enabling and clipping.
 */
#include "engine/ui/Widget.h"

namespace engine::touch {

bool reaches(const Widget& widget, Vec2 position) {
    if (!widget.isTouchEnabled() || !widget.contains(position)) return false;
    for (const Node* node = &widget; node; node = node->parent()) {
        if (!node->isVisible() || !node->isEnabled()) return false;
        if (node != &widget && node->isClipping() && !node->contains(position)) return false;
    }
    return true;
}

}  // namespace engine::touch
