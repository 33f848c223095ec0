/*
 * Stretches a picture over a widget's area, grown on each side by the outset; with borders set,
 * the picture goes out in nine slices whose rims keep their width.
 */
#include "engine/ui/Skin.h"

namespace engine {

void Skin::load(std::string_view file) { picture_ = file.empty() ? nullptr : pictures::get(file); }

Size Skin::size() const {
    if (!picture_) return {};
    return {picture_->size.width - 2 * outset_, picture_->size.height - 2 * outset_};
}

void Skin::draw(Canvas& canvas, const Rect& area, const Transform& toWorld, const Paint& paint) const {
    if (!picture_ || area.width <= 0 || area.height <= 0) return;
    Size whole = picture_->size;
    Rect outer{area.x - outset_, area.y - outset_, area.width + 2 * outset_, area.height + 2 * outset_};
    // The placeholder of a missing picture has no borders that could be kept.
    bool natural = outer.width == whole.width && outer.height == whole.height;
    if (borders_ == Borders{} || picture_->missing || natural) {
        canvas.picture(*picture_, outer, toWorld, paint);
        return;
    }
    const Rect& pixels = picture_->pixels;
    // Borders are in the picture's units, slices in pixels: a border of 10 on a picture 100 units
    // and 200 pixels wide becomes 20. The height uses the same scale.
    float perUnit = pixels.width / whole.width;
    Rect middle{borders_.left * perUnit, borders_.top * perUnit,
                pixels.width - (borders_.left + borders_.right) * perUnit,
                pixels.height - (borders_.top + borders_.bottom) * perUnit};
    canvas.nineSlice(*picture_, middle, outer, toWorld, paint);
}

}  // namespace engine
