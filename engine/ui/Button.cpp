/*
 * Draws one of three skins with a title in the middle and turns touches into a pressed or a normal
 * face. look() works out the face at each call from the forced look, the brightness and whether a
 * finger is held inside. refresh() hands what depends on the face, the title's color and the
 * children's offset, to the objects that keep it, so a change to one of these inputs has to be
 * followed by refresh().
 */
#include "engine/ui/Button.h"

namespace engine {

Button::Button() {
    setTouchEnabled(true);
    textStyle_.size = 28;
    textStyle_.align = Align::centre;
    refresh();
}

Ref<Button> Button::create(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    auto button = make<Button>();
    button->setPicture(normal);
    button->setPressedPicture(pressed);
    button->setDisabledPicture(disabled);
    return button;
}

void Button::setPicture(std::string_view normal) {
    normal_.load(normal);
    // The other two pictures have no say in the size; they are drawn into the rectangle that the
    // normal one gives.
    if (!fixed_) setSize(normal_.size());
}

void Button::setBorders(const Borders& borders) {
    for (Skin* skin : {&normal_, &pressed_, &disabled_}) skin->setBorders(borders);
}

void Button::setOutset(float distance) {
    for (Skin* skin : {&normal_, &pressed_, &disabled_}) skin->setOutset(distance);
    if (!fixed_) setSize(normal_.size());
}

void Button::setFixedSize(Size size) {
    fixed_ = true;
    setSize(size);
}

void Button::setLook(Look look) {
    look_ = look;
    refresh();
}

Button::Look Button::look() const {
    // A forced look wins even over a button that is not bright. It changes the face alone: held_
    // goes on following the finger underneath.
    if (look_ != Look::automatic) return look_;
    if (!isBright()) return Look::disabled;
    return held_ ? Look::pressed : Look::normal;
}

void Button::setBright(bool bright) {
    Widget::setBright(bright);
    refresh();
}

void Button::setSink(float distance) {
    sink_ = distance;
    refresh();
}

void Button::setTextStyle(const TextStyle& style) {
    textStyle_ = style;
    refresh();
}

void Button::setPressedTextColor(Color color) {
    pressedTextColor_ = color;
    refresh();
}

void Button::setDisabledTextColor(Color color) {
    disabledTextColor_ = color;
    refresh();
}

void Button::refresh() {
    Look now = look();
    // With a sink of 4 the children move to y = -4 while pressed and back to 0 afterwards. The
    // color below is put into a copy, so textStyle_ keeps the one for the normal face.
    setChildrenOffset({0, now == Look::pressed ? -sink_ : 0});
    TextStyle style = textStyle_;
    if (now == Look::pressed) style.color = pressedTextColor_.value_or(style.color);
    if (now == Look::disabled) style.color = disabledTextColor_.value_or(style.color);
    title_.setStyle(style);
}

bool Button::contains(Vec2 worldPoint) const {
    Vec2 point = toLocal(worldPoint);
    Size size = Node::size();
    // A reach of 10 around a button of 40 by 30 gives a rectangle from (-10, -10) that measures 60
    // by 50.
    return Rect{-reach_, -reach_, size.width + 2 * reach_, size.height + 2 * reach_}.contains(point);
}

void Button::touchChanged(TouchEvent event, const Touch& touch) {
    // Worked out anew for each event: a finger that slides off shows the normal face, one that
    // comes back the pressed face, and the end of the touch clears it.
    held_ = (event == TouchEvent::pressed || event == TouchEvent::moved) && contains(touch.position);
    refresh();
    Widget::touchChanged(event, touch);
}

void Button::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Size size = Node::size();
    Paint paint{.tint = tint(), .opacity = opacity};
    // Asked through the virtual method, so that a derived class can put another picture in place
    // of the normal one.
    const Skin* skin = &normalSkin();
    Look now = look();
    if (now == Look::pressed && pressed_) skin = &pressed_;
    if (now == Look::disabled) {
        if (disabled_)
            skin = &disabled_;
        else
            paint.grey = true;
    }
    skin->draw(canvas, {0, 0, size.width, size.height}, toWorld, paint);

    if (title_.text().empty()) return;
    // Grey stands in for a missing disabled picture only; the title shows its state through its
    // color.
    paint.grey = false;
    Size text = title_.size();
    // A title 80 wide on a button 200 wide starts at x = 60, before textOffset_. The children's
    // offset is added so that the title sinks with them.
    Transform place{1,
                    0,
                    0,
                    1,
                    (size.width - text.width) / 2 + textOffset_.x,
                    (size.height - text.height) / 2 + textOffset_.y + childrenOffset().y};
    title_.draw(canvas, toWorld * place, paint);
}

Ref<Widget> Button::emptyClone() const { return make<Button>(); }

void Button::copyLook(const Widget& from) {
    Widget::copyLook(from);
    auto& other = static_cast<const Button&>(from);
    normal_ = other.normal_;
    pressed_ = other.pressed_;
    disabled_ = other.disabled_;
    title_ = other.title_;
    textStyle_ = other.textStyle_;
    pressedTextColor_ = other.pressedTextColor_;
    disabledTextColor_ = other.disabledTextColor_;
    textOffset_ = other.textOffset_;
    look_ = other.look_;
    sink_ = other.sink_;
    reach_ = other.reach_;
    fixed_ = other.fixed_;
    // held_ is not copied, so the face is worked out from the copy's own touch state.
    refresh();
}

}  // namespace engine
