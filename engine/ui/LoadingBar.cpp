/*
 * Draws a track and above it as much of the filling as the percentage asks for. Loading either
 * picture calls fit(), which gives the bar a picture's size until setFixedSize() ends that. draw()
 * then stretches the filling between its borders or clips it.
 */
#include "engine/ui/LoadingBar.h"

#include <algorithm>
#include <cmath>

namespace engine {

Ref<LoadingBar> LoadingBar::create(std::string_view file) {
    auto bar = make<LoadingBar>();
    bar->setPicture(file);
    return bar;
}

void LoadingBar::setPercent(float percent) {
    // clamp() would let "not a number" through, as comparisons with it are false.
    percent_ = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 100.f);
}

void LoadingBar::setPicture(std::string_view file) {
    filling_.load(file);
    fit();
}

void LoadingBar::setBorders(const Borders& borders) {
    borders_ = borders;
    filling_.setBorders(borders);
}

void LoadingBar::setTrack(std::string_view file) {
    track_.load(file);
    fit();
}

void LoadingBar::setFixedSize(Size size) {
    fixed_ = true;
    setSize(size);
}

void LoadingBar::fit() {
    if (!fixed_) setSize(track_ ? track_.size() : filling_.size());
}

void LoadingBar::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Size size = Node::size();
    Paint paint{.tint = tint(), .opacity = opacity, .grey = !isBright()};
    track_.draw(canvas, {0, 0, size.width, size.height}, toWorld, paint);

    float inset = track_ ? inset_ : 0;
    Rect whole{inset, inset, size.width - 2 * inset, size.height - 2 * inset};
    Rect filled = whole;
    filled.width *= percent_ / 100;
    if (filled.width <= 0 || !filling_) return;
    bool keepsEnds = borders_.left + borders_.right > 0;
    if (keepsEnds && filled.width >= borders_.left + borders_.right) {
        filling_.draw(canvas, filled, toWorld, paint);
        return;
    }
    // Too narrow for both ends, so they are drawn at their full width and clipped: with borders of
    // 10 and 10 and a filled width of 5, a picture 20 wide shows its left 5 units.
    if (keepsEnds) whole.width = borders_.left + borders_.right;
    canvas.pushClip(filled, toWorld);
    filling_.draw(canvas, whole, toWorld, paint);
    canvas.popClip();
}

Ref<Widget> LoadingBar::emptyClone() const { return make<LoadingBar>(); }

void LoadingBar::copyLook(const Widget& from) {
    Widget::copyLook(from);
    auto& other = static_cast<const LoadingBar&>(from);
    filling_ = other.filling_;
    track_ = other.track_;
    borders_ = other.borders_;
    inset_ = other.inset_;
    percent_ = other.percent_;
    fixed_ = other.fixed_;
}

}  // namespace engine
