/*
 * Draws a rectangle of the panel's size in its fill colour, or nothing without one.
 */
#include "engine/ui/Panel.h"

#include "engine/graphics/Canvas.h"

namespace engine {

Panel::Panel() { setAnchor({0, 0}); }

Ref<Panel> Panel::create(Size size) {
    auto panel = make<Panel>();
    panel->setSize(size);
    return panel;
}

void Panel::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    if (!fill_) return;
    Color color = *fill_;
    // The alpha moves into the opacity instead: alpha 51 at opacity 0.5 fills with 0.1.
    color.a = 255;
    canvas.fill({0, 0, Node::size().width, Node::size().height}, toWorld, color, opacity * fill_->a / 255.f);
}

Ref<Widget> Panel::emptyClone() const { return make<Panel>(); }

void Panel::copyLook(const Widget& from) {
    Widget::copyLook(from);
    fill_ = static_cast<const Panel&>(from).fill_;
}

}  // namespace engine
