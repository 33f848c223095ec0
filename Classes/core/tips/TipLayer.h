#pragma once
#include "core/Screen.h"

// A tip that explains what was touched. Its caller adds it and places it like any node: only the panel moves,
// while the unseen background around it, whose touch closes the tip, stays where it is.
class TipLayer : public Screen {
  public:
    using Node::setPosition;
    void setPosition(engine::Vec2 position) override;
    engine::Vec2 position() const override;
    engine::Size size() const override;
    // That point of the panel, (0.5, 0.5) is its middle.
    void setPositionAndAnchorPoint(float x, float y, engine::Vec2 anchor);
    void setMidPosition();  // the panel in the middle of the screen

  protected:
    TipLayer(std::string registeredName, std::string_view layout, std::string_view background,
             std::string_view panel);

  private:
    engine::Widget* panel_ = nullptr;
};
