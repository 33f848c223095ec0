/*
 * Flips the state when a touch is released inside; the picture follows because drawing asks
 * normalSkin() each time.
 */
#include "engine/ui/CheckBox.h"

namespace engine {

Ref<CheckBox> CheckBox::create(std::string_view off, std::string_view on) {
    auto check = make<CheckBox>();
    check->setPicture(off);
    check->setCheckedPicture(on);
    return check;
}

void CheckBox::touchChanged(TouchEvent event, const Touch& touch) {
    // A handler may drop the last other reference to the box, and change_ is still needed after
    // the button's own handling.
    Ref<CheckBox> alive(this);
    bool tapped = event == TouchEvent::released;
    if (tapped) checked_ = !checked_;
    Button::touchChanged(event, touch);
    if (tapped) change_(this, checked_);
}

Ref<Widget> CheckBox::emptyClone() const { return make<CheckBox>(); }

void CheckBox::copyLook(const Widget& from) {
    Button::copyLook(from);
    auto& other = static_cast<const CheckBox&>(from);
    checkedSkin_ = other.checkedSkin_;
    checked_ = other.checked_;
}

}  // namespace engine
