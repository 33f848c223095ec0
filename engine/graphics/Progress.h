#pragma once
#include "engine/graphics/ProgressTarget.h"
#include "engine/graphics/Sprite.h"

namespace engine {

// A picture of which only a part shows: a bar that fills up, or a sector that sweeps round.
class Progress : public Sprite, public ProgressTarget {
  public:
    enum class Kind {
        fromLeft,
        fromRight,
        fromBottom,
        clockwise,         // from twelve o'clock
        counterClockwise,  // the same, reversed
    };
    Progress(std::string_view picture, Kind kind) : Sprite(picture), kind_(kind) {}
    Progress(Ref<Picture> picture, Kind kind) : Sprite(std::move(picture)), kind_(kind) {}
    static Ref<Progress> create(std::string_view picture, Kind kind) { return make<Progress>(picture, kind); }

    void setKind(Kind kind) { kind_ = kind; }
    void setPercent(float percent) override;
    float percent() const override { return percent_; }

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

  private:
    Kind kind_;
    float percent_ = 0;
};

}  // namespace engine
