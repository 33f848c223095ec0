/*
 * Offers a touch to the widgets above before the widget's own handlers hear of it, and copies
 * whole trees of widgets by way of emptyClone and copyLook.
 */
#include "engine/ui/Widget.h"

namespace engine {

void Widget::touchChanged(TouchEvent event, const Touch& touch) {
    // A handler may drop the last other reference to this widget, and click_ is still needed after
    // touch_ has run.
    Ref<Widget> self(this);
    touchStart_ = touch.start;
    touchPosition_ = touch.position;
    pressed_ = event == TouchEvent::pressed || event == TouchEvent::moved;
    for (Ref<Node> node = parent(); node; node = node->parent()) {
        auto* above = dynamic_cast<Widget*>(node.get());
        if (above && above->touchBelow(*this, event, touch)) return;
    }
    touch_(this, event);
    if (event == TouchEvent::released) click_(this);
}

Ref<Widget> Widget::clone() const {
    auto copy = emptyClone();
    copy->copyLook(*this);
    for (auto& child : children()) {
        // Children that are plain nodes are left out of the copy.
        if (auto* widget = dynamic_cast<const Widget*>(child.get()))
            copy->addChild(widget->clone(), widget->z());
    }
    return copy;
}

Ref<Widget> Widget::emptyClone() const { return make<Widget>(); }

void Widget::copyLook(const Widget& from) {
    copyNode(from);
    touchEnabled_ = from.touchEnabled_;
    bright_ = from.bright_;
}

}  // namespace engine
