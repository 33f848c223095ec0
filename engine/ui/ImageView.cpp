/*
 * Draws one skin over the whole widget, mirrored or grey if asked. Changes of picture, part or
 * outset go through fit(), which adopts the skin's size until a fixed size is set.
 */
#include "engine/ui/ImageView.h"

namespace engine {

Ref<ImageView> ImageView::create(std::string_view file) {
    auto image = make<ImageView>();
    image->setPicture(file);
    return image;
}

void ImageView::setPicture(std::string_view file) {
    skin_.load(file);
    grey_ = false;
    fit();
}

void ImageView::setFixedSize(Size size) {
    fixed_ = true;
    setSize(size);
}

void ImageView::setOutset(float distance) {
    skin_.setOutset(distance);
    fit();
}

void ImageView::setPart(const Rect& pixels) {
    if (!picture()) return;
    // Cuts from the picture held now, so a second call takes a part of the first part;
    // setPicture() brings back the whole.
    skin_.setPicture(pictures::part(picture(), pixels));
    fit();
}

void ImageView::setFlipped(bool x, bool y) {
    flipX_ = x;
    flipY_ = y;
}

void ImageView::fit() {
    if (!fixed_) setSize(skin_.size());
}

void ImageView::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    Size size = Node::size();
    // Mirroring alone would put the picture on the far side of the origin, so it is shifted back
    // by the size: at a width of 100, x = 30 lands on 70.
    Transform flip{flipX_ ? -1.f : 1.f,     0, 0, flipY_ ? -1.f : 1.f, flipX_ ? size.width : 0,
                   flipY_ ? size.height : 0};
    skin_.draw(canvas, {0, 0, size.width, size.height}, toWorld * flip,
               {.tint = tint(), .opacity = opacity, .grey = grey_ || !isBright()});
}

Ref<Widget> ImageView::emptyClone() const { return make<ImageView>(); }

void ImageView::copyLook(const Widget& from) {
    Widget::copyLook(from);
    auto& other = static_cast<const ImageView&>(from);
    skin_ = other.skin_;
    fixed_ = other.fixed_;
    flipX_ = other.flipX_;
    flipY_ = other.flipY_;
    grey_ = other.grey_;
}

}  // namespace engine
