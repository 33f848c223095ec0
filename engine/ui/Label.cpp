#include "engine/ui/Label.h"

namespace engine {

Ref<Label> Label::create(std::string_view text, float size, Color color) {
    auto label = make<Label>();
    TextStyle style;
    style.size = size;
    style.color = color;
    label->setStyle(style);
    label->setText(text);
    return label;
}

void Label::setText(std::string_view text) {
    if (block_.setText(text)) setSize(block_.size());
}

void Label::setStyle(const TextStyle& style) {
    if (block_.setStyle(style)) setSize(block_.size());
}

void Label::setFont(std::string_view name) {
    TextStyle changed = style();
    changed.font = name;
    setStyle(changed);
}

void Label::setFontSize(float size) {
    TextStyle changed = style();
    changed.size = size;
    setStyle(changed);
}

void Label::setColor(Color color) {
    TextStyle changed = style();
    changed.color = color;
    setStyle(changed);
}

void Label::setOutline(float width, Color color) {
    TextStyle changed = style();
    changed.outline = width;
    changed.outlineColor = color;
    setStyle(changed);
}

void Label::setArea(float width, float height) {
    TextStyle changed = style();
    changed.width = width;
    changed.height = height;
    setStyle(changed);
}

void Label::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    block_.draw(canvas, toWorld, {.tint = tint(), .opacity = opacity, .grey = !isBright()});
}

Ref<Widget> Label::emptyClone() const { return make<Label>(); }

void Label::copyLook(const Widget& from) {
    Widget::copyLook(from);
    block_ = static_cast<const Label&>(from).block_;
}

}  // namespace engine
