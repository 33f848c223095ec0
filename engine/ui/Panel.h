#pragma once
#include <optional>

#include "engine/ui/Widget.h"

namespace engine {

// Holds other widgets; anchor (0, 0). May be filled with a colour, whose own alpha doesn't reach the
// children, and may clip.
class Panel : public Widget {
  public:
    Panel();
    static Ref<Panel> create(Size size = {});

    void setFill(Color color) { fill_ = color; }
    std::optional<Color> fill() const { return fill_; }

  protected:
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    std::optional<Color> fill_;
};

}  // namespace engine
