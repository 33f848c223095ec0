/*
 * Draws a picture, or a part of it, over the node's area; the full picture is kept beside the
 * part, so that each setPart() counts from the full one again.
 */
#include "engine/graphics/Sprite.h"

namespace engine {

void Sprite::setPicture(std::string_view name) { setPicture(pictures::get(name)); }

void Sprite::setPicture(Ref<Picture> picture) {
    whole_ = picture_ = std::move(picture);
    setSize(picture_ ? picture_->size : Size{});
}

void Sprite::setPart(const Rect& pixels) {
    if (!whole_) return;
    picture_ = pictures::part(whole_, pixels);
    setSize(picture_->size);
}

Paint Sprite::paint(float opacity) const {
    return {.tint = tint(), .opacity = opacity, .grey = grey_, .program = program_};
}

Transform Sprite::flipped(const Transform& toWorld) const {
    if (!flipX_ && !flipY_) return toWorld;
    Size size = Node::size();
    // Mirrors within the node's own area first: at width 40, x 0 lands at 40 and x 40 at 0.
    return toWorld *
           Transform{flipX_ ? -1.f : 1.f,       0, 0, flipY_ ? -1.f : 1.f, flipX_ ? size.width : 0.f,
                     flipY_ ? size.height : 0.f};
}

void Sprite::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    if (!picture_) return;
    Rect area{0, 0, Node::size().width, Node::size().height};
    canvas.picture(*picture_, area, flipped(toWorld), paint(opacity));
}

}  // namespace engine
