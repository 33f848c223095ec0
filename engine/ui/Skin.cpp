#include "engine/ui/Skin.h"

namespace engine {

void Skin::load(std::string_view file) { picture_ = file.empty() ? nullptr : pictures::get(file); }

void Skin::draw(Canvas& canvas, const Rect& area, const Transform& toWorld, const Paint& paint) const {
    if (!picture_ || area.width <= 0 || area.height <= 0) return;
    // The placeholder of a missing picture has no borders that could be kept.
    if (borders_ == Borders{} || picture_->missing ||
        area == Rect{area.x, area.y, size().width, size().height}) {
        canvas.picture(*picture_, area, toWorld, paint);
        return;
    }
    Rect middle{borders_.left, borders_.top, size().width - borders_.left - borders_.right,
                size().height - borders_.top - borders_.bottom};
    canvas.nineSlice(*picture_, middle, area, toWorld, paint);
}

}  // namespace engine
