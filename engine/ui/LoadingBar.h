#pragma once
#include "engine/graphics/ProgressTarget.h"
#include "engine/ui/Content.h"
#include "engine/ui/Skin.h"
#include "engine/ui/Widget.h"

namespace engine {

// A bar that fills from the left, 0 to 100. Whatever number comes in is clamped; "not a number" is 0.
class LoadingBar : public Widget, public ProgressTarget, public HasPicture {
  public:
    static Ref<LoadingBar> create(std::string_view file = {});

    void setPercent(float percent) override;
    float percent() const override { return percent_; }

    // The filling. With borders its ends keep their shape; without, it is uncovered from the left.
    void setPicture(std::string_view file) override;
    void setBorders(const Borders& borders);
    // What lies below the filling. The bar takes the track's size, without a track the filling's, unless it
    // is fixed.
    void setTrack(std::string_view file);
    void setInset(float distance) { inset_ = distance; }  // of the filling from the track's edge
    void setTrackBorders(const Borders& borders) { track_.setBorders(borders); }
    void setFixedSize(Size size);

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    void fit();

    Skin filling_, track_;
    Borders borders_;
    float inset_ = 0;
    float percent_ = 100;
    bool fixed_ = false;
};

}  // namespace engine
