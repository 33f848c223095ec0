#include "engine/ui/CheckBox.h"

namespace engine {

Ref<CheckBox> CheckBox::create(std::string_view box, std::string_view mark) {
    auto check = make<CheckBox>();
    check->setPicture(box);
    check->setMark(mark);
    return check;
}

void CheckBox::touchChanged(TouchEvent event, const Touch& touch) {
    Ref<CheckBox> alive(this);
    bool tapped = event == TouchEvent::released;
    if (tapped) checked_ = !checked_;
    Button::touchChanged(event, touch);
    if (tapped) change_(this, checked_);
}

void CheckBox::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Button::draw(canvas, toWorld, opacity);
    if (!checked_) return;
    Size box = Node::size(), mark = mark_.size();
    mark_.draw(canvas,
               {(box.width - mark.width) / 2, (box.height - mark.height) / 2, mark.width, mark.height},
               toWorld, {.tint = tint(), .opacity = opacity, .grey = !isBright()});
}

Ref<Widget> CheckBox::emptyClone() const { return make<CheckBox>(); }

void CheckBox::copyLook(const Widget& from) {
    Button::copyLook(from);
    auto& other = static_cast<const CheckBox&>(from);
    mark_ = other.mark_;
    checked_ = other.checked_;
}

}  // namespace engine
