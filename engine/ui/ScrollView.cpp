/*
 * Moves its children by one offset, the inner position, which runs from lowest() to 0; as y counts
 * upward, the lowest y shows the top of the content. A finger goes through judge(), beginDrag(),
 * drag() and endDrag(), and released() then rolls on, springs back or rests. `motion_` tells
 * update() which movement to carry on, and place() sets the offset and tells the events. Handlers
 * may start another movement or let go of the view, hence the checks after them and the Ref that
 * keeps it alive.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float dragThreshold = 12;    // design units a finger may tremble
constexpr float friction = 3.5f;       // a rolling list loses speed by this factor e times a second
constexpr float edgeFriction = 25;     // the same beyond an end
constexpr float restingSpeed = 20;     // units a second
constexpr float springSeconds = 0.3f;  // back from beyond an end

float length(Vec2 v) { return std::hypot(v.x, v.y); }

}  // namespace

ScrollView::ScrollView() {
    setAnchor({0, 0});
    setTouchEnabled(true);
    setClipping(true);
}

Ref<ScrollView> ScrollView::create(Size size, ScrollDirection direction) {
    auto view = make<ScrollView>();
    view->setSize(size);
    view->setDirection(direction);
    return view;
}

// ---- The inner area

Size ScrollView::innerSize() const {
    Size view = Node::size();
    return {std::max(view.width, wantedInner_.width), std::max(view.height, wantedInner_.height)};
}

void ScrollView::setSize(Size size) { resize(size, wantedInner_); }

void ScrollView::setInnerSize(Size size) { resize(Node::size(), size); }

// Keeps the distance to the top: when the content of a view 100 high grows from 300 to 400, the
// lowest y goes from -200 to -300, and a list that stood at the top with -200 moves to -300. Both
// ends of a running glide shift along, so that it goes on without a jump.
void ScrollView::resize(Size view, Size wantedInner) {
    float topBefore = lowest().y;
    Node::setSize(view);
    wantedInner_ = wantedInner;
    Vec2 shift{0, lowest().y - topBefore};
    from_ = from_ + shift;
    target_ = clamped(target_ + shift);
    setChildrenOffset(clamped(innerPosition() + shift));
}

// Zero or less on both axes, since innerSize() is at least the view's size. clamped() relies on
// it, as clamp() needs its bounds in order.
Vec2 ScrollView::lowest() const {
    Size view = Node::size(), inner = innerSize();
    return {view.width - inner.width, view.height - inner.height};
}

Vec2 ScrollView::clamped(Vec2 position) const {
    Vec2 low = lowest();
    return {std::clamp(position.x, low.x, 0.f), std::clamp(position.y, low.y, 0.f)};
}

void ScrollView::setInnerPosition(Vec2 position) { scrollTo(position); }

void ScrollView::place(Vec2 position) {
    Vec2 before = innerPosition(), low = lowest();
    if (position == before) return;
    setChildrenOffset(position);
    Ref<ScrollView> alive(this);
    // A handler may scroll on or change the rows; what it did has told its own events.
    auto report = [&](bool happened, ScrollEvent event) {
        if (happened && innerPosition() == position) scroll_(this, event);
    };
    report(true, ScrollEvent::scrolling);
    // An end is told when it is reached, not while the list stays there, and not on an axis where
    // the content fits the view.
    report(low.y < 0 && position.y <= low.y && before.y > low.y, ScrollEvent::toTop);
    report(low.y < 0 && position.y >= 0 && before.y < 0, ScrollEvent::toBottom);
    report(low.x < 0 && position.x >= 0 && before.x < 0, ScrollEvent::toLeft);
    report(low.x < 0 && position.x <= low.x && before.x > low.x, ScrollEvent::toRight);
}

// ---- Scrolling by code

void ScrollView::scrollTo(Vec2 innerPosition, float seconds, bool slowing) {
    target_ = clamped(innerPosition);
    // Negated so that "not a number" also moves at once. The motion has to end before place(), or
    // this would stop one that a handler starts there.
    if (!(seconds > 0)) {
        setMotion(Motion::none);
        place(target_);
        return;
    }
    from_ = this->innerPosition();
    elapsed_ = 0;
    duration_ = seconds;
    slowing_ = slowing;
    setMotion(Motion::gliding);
}

void ScrollView::scrollToTop(float seconds, bool slowing) {
    scrollTo({innerPosition().x, lowest().y}, seconds, slowing);
}

void ScrollView::scrollToBottom(float seconds, bool slowing) {
    scrollTo({innerPosition().x, 0}, seconds, slowing);
}

void ScrollView::scrollToLeft(float seconds, bool slowing) {
    scrollTo({0, innerPosition().y}, seconds, slowing);
}

void ScrollView::scrollToRight(float seconds, bool slowing) {
    scrollTo({lowest().x, innerPosition().y}, seconds, slowing);
}

void ScrollView::scrollToPercent(float percent, float seconds, bool slowing) {
    float part = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 100.f) / 100;
    Vec2 low = lowest(), position = innerPosition();
    // Counts from the top: with a lowest y of -200, 25 percent is a y of -150. Sideways it counts
    // from the left, so a lowest x of -200 gives -50.
    if (direction_ != ScrollDirection::horizontal) position.y = low.y * (1 - part);
    if (direction_ != ScrollDirection::vertical) position.x = low.x * part;
    scrollTo(position, seconds, slowing);
}

// ---- Scrolling by finger

bool ScrollView::judge(const Touch& touch) {
    Vec2 way = touch.position - touch.start;
    if (length(way) < dragThreshold) return false;
    // Decided once for a touch, as soon as it has gone far enough; a refused one stays refused
    // until the next press.
    judged_ = true;
    Vec2 low = lowest();
    switch (direction_) {
        case ScrollDirection::none: return false;
        case ScrollDirection::vertical: return low.y < 0 && std::abs(way.y) >= std::abs(way.x);
        case ScrollDirection::horizontal: return low.x < 0 && std::abs(way.x) >= std::abs(way.y);
    }
    return false;
}

void ScrollView::beginTouch() {
    judged_ = false;
    // A press catches a rolling list, while a glide goes on until the finger drags.
    if (motion_ == Motion::rolling) setMotion(Motion::none);
}

void ScrollView::beginDrag(const Touch& touch) {
    holding_ = true;
    speed_ = draggedInFrame_ = {};
    // The way up to the threshold is not made up for, so that the list doesn't jump.
    Vec2 way = touch.position - touch.start;
    // judge() has seen to it that the length isn't zero. After 30 units the factor is 0.6, so the
    // list moves by the 18 units beyond the threshold.
    drag(touch.position - way * (1 - dragThreshold / length(way)), touch.position);
}

void ScrollView::drag(Vec2 from, Vec2 to) {
    setMotion(Motion::dragged);
    Vec2 way = toLocal(to) - toLocal(from);
    if (direction_ != ScrollDirection::horizontal) way.x = 0;
    if (direction_ != ScrollDirection::vertical) way.y = 0;
    draggedInFrame_ = draggedInFrame_ + way;
    Vec2 position = innerPosition() + way;
    if (!bounce_) {
        place(clamped(position));
        return;
    }
    Vec2 inside = clamped(innerPosition());
    // Once beyond an end, the list follows at 0.4 of the finger's way: 10 units pull it by 4.
    if (inside != innerPosition()) position = innerPosition() + way * 0.4f;
    place(position);
}

void ScrollView::endDrag() {
    holding_ = false;
    // Ended first, because released() may start the next motion.
    setMotion(Motion::none);
    released(speed_);
}

void ScrollView::released(Vec2 speed) {
    speed_ = speed;
    if (clamped(innerPosition()) != innerPosition())
        springBack();
    else if (length(speed) > restingSpeed)
        setMotion(Motion::rolling);
    else
        arrived();
}

void ScrollView::springBack() {
    Vec2 low = lowest(), position = innerPosition();
    // The way back starts before the events are told, so that a handler's own scrollTo() replaces
    // it instead of being overwritten.
    scrollTo(clamped(position), springSeconds);
    Ref<ScrollView> alive(this);
    if (position.y < low.y) scroll_(this, ScrollEvent::bounceTop);
    if (position.y > 0) scroll_(this, ScrollEvent::bounceBottom);
    if (position.x > 0) scroll_(this, ScrollEvent::bounceLeft);
    if (position.x < low.x) scroll_(this, ScrollEvent::bounceRight);
}

void ScrollView::touchChanged(TouchEvent event, const Touch& touch) {
    Ref<ScrollView> alive(this);
    bool over = event == TouchEvent::released || event == TouchEvent::cancelled;
    if (event == TouchEvent::pressed) holding_ = false;
    if (holding_) {
        if (over)
            endDrag();
        else if (event == TouchEvent::moved)
            drag(touch.previous, touch.position);
        return;
    }
    if (event == TouchEvent::pressed) beginTouch();
    if (event == TouchEvent::moved && !judged_ && judge(touch)) {
        // The widget's own press is cancelled when the drag begins, and nothing more of this touch
        // reaches Widget::touchChanged() while `holding_` is set.
        Widget::touchChanged(TouchEvent::cancelled, touch);
        beginDrag(touch);
        return;
    }
    Widget::touchChanged(event, touch);
}

bool ScrollView::touchBelow(Widget& child, TouchEvent event, const Touch& touch) {
    if (event == TouchEvent::pressed) beginTouch();
    if (event != TouchEvent::moved || judged_ || !judge(touch)) return false;
    Ref<ScrollView> alive(this);
    touch::take(&child, this);
    beginDrag(touch);
    return true;
}

// ---- Time

void ScrollView::setMotion(Motion motion) {
    if (motion_ == motion) return;
    motion_ = motion;
    if (motion == Motion::none)
        stopUpdate();
    else
        startUpdate();
}

void ScrollView::update(float seconds) {
    if (!(seconds > 0)) return;
    Ref<ScrollView> alive(this);
    switch (motion_) {
        case Motion::none: break;
        case Motion::dragged:
            // Mixes 0.3 of the old speed with 0.7 of this frame's: from rest, 10 units in 0.02
            // seconds give 350 a second. When the finger stops before it lifts, the speed falls
            // away with each update.
            speed_ = speed_ * 0.3f + draggedInFrame_ * (0.7f / seconds);
            draggedInFrame_ = {};
            break;
        case Motion::rolling: roll(seconds); break;
        case Motion::gliding: glide(seconds); break;
    }
}

void ScrollView::roll(float seconds) {
    bool outside = clamped(innerPosition()) != innerPosition();
    float loss = outside ? edgeFriction : friction;
    float kept = std::exp(-loss * seconds);
    // The way covered while the speed decays exponentially, so the length of the frames doesn't
    // change where the list ends up. From 700 a second it rolls about 194 units until it reaches
    // the resting speed.
    Vec2 position = innerPosition() + speed_ * ((1 - kept) / loss);
    speed_ = speed_ * kept;
    if (!bounce_ && clamped(position) != position) {
        position = clamped(position);
        speed_ = {};
    }
    place(position);
    // A handler called by place() may have started another motion, which must not be ended here.
    if (motion_ != Motion::rolling || length(speed_) > restingSpeed) return;
    setMotion(Motion::none);
    if (clamped(innerPosition()) != innerPosition())
        springBack();
    else
        arrived();
}

void ScrollView::glide(float seconds) {
    elapsed_ += seconds;
    float progress = std::min(elapsed_ / duration_, 1.f);
    bool last = progress >= 1;
    if (slowing_) progress = 1 - std::pow(1 - progress, 3.f);
    // Ended before place(), so that `motion_` shows afterwards whether a handler has started
    // something new; this glide then doesn't arrive. The last step takes the target itself,
    // without rounding.
    if (last) setMotion(Motion::none);
    place(last ? target_ : from_ + (target_ - from_) * progress);
    if (last && motion_ == Motion::none) arrived();
}

// ---- Lists

void ScrollView::layOut(int columns, Vec2 gap) {
    std::vector<Node*> shown;
    for (auto& child : children())
        if (child->isVisible() && child->isEnabled()) shown.push_back(child);

    size_t inLine = static_cast<size_t>(std::max(columns, 1));
    bool horizontal = direction_ == ScrollDirection::horizontal;
    // Lines run across the direction of scrolling: a cell's `along` counts down the list.
    auto along = [&](const Node* node) { return horizontal ? node->size().width : node->size().height; };
    auto across = [&](const Node* node) { return horizontal ? node->size().height : node->size().width; };
    float gapAlong = horizontal ? gap.x : gap.y, gapAcross = horizontal ? gap.y : gap.x;

    float cell = 0;
    std::vector<float> lines;
    for (size_t i = 0; i < shown.size(); ++i) {
        // The columns share the breadth of the broadest child, while each line is only as long as
        // its own longest one.
        cell = std::max(cell, across(shown[i]));
        if (i % inLine == 0) lines.push_back(0);
        lines.back() = std::max(lines.back(), along(shown[i]));
    }
    float total = lines.empty() ? 0 : gapAlong * static_cast<float>(lines.size() - 1);
    for (float line : lines) total += line;
    // Has to come before the children are placed, as their y is counted from innerSize().height.
    setInnerSize(horizontal ? Size{total, 0} : Size{0, total});

    float begin = 0;
    for (size_t i = 0; i < shown.size(); ++i) {
        float beside = static_cast<float>(i % inLine) * (cell + gapAcross);
        Size size = shown[i]->size();
        Vec2 upperLeft = horizontal ? Vec2{begin, beside} : Vec2{beside, begin};
        Vec2 anchor = shown[i]->anchor();
        // Turns a distance from the top into a y that counts upward: with an inner height of 300,
        // a child 40 high with anchor y 0.5 in the first line of a vertical list lies at 280.
        shown[i]->setPosition(upperLeft.x + anchor.x * size.width,
                              innerSize().height - upperLeft.y - (1 - anchor.y) * size.height);
        if (i % inLine == inLine - 1) begin += lines[i / inLine] + gapAlong;
    }
}

Ref<Widget> ScrollView::emptyClone() const { return make<ScrollView>(); }

void ScrollView::copyLook(const Widget& from) {
    Widget::copyLook(from);
    auto& other = static_cast<const ScrollView&>(from);
    resize(other.Node::size(), other.wantedInner_);
    direction_ = other.direction_;
    bounce_ = other.bounce_;
    // The motion isn't copied, so nothing would bring the copy back from beyond an end; it takes
    // the position within the ends.
    setChildrenOffset(other.clamped(other.innerPosition()));
}

void clip(Widget* widget, int z) {
    if (!widget) return;
    widget->setClipping(true);
    widget->setZ(z);
    if (auto* list = dynamic_cast<ScrollView*>(widget)) list->setBounce(false);
}

}  // namespace engine
