/*
 * Opens a layout whose background closes it, and passes position and size on to the panel inside.
 * If the layout lacks the panel, moving does nothing and position and size are zero.
 */
#include "core/tips/TipLayer.h"

#include "core/CommonAction.h"

using namespace engine;

TipLayer::TipLayer(std::string registeredName, std::string_view layout, std::string_view background,
                   std::string_view panel)
    : Screen(std::move(registeredName)) {
    load(layout, Margins::open);
    onClick(background, &TipLayer::close);
    panel_ = widget(panel);
    CommonAction::showWinAction(root(), SHOW_WIN_POP);
}

void TipLayer::setPosition(Vec2 position) {
    if (panel_) panel_->setPosition(position);
}
Vec2 TipLayer::position() const { return panel_ ? panel_->position() : Vec2{}; }
Size TipLayer::size() const { return panel_ ? panel_->size() : Size{}; }

void TipLayer::setPositionAndAnchorPoint(float x, float y, Vec2 anchor) {
    if (!panel_) return;
    const auto [width, height] = panel_->size();
    const Vec2 own = panel_->anchor();
    // Corrects for the panel's own anchor: one of 400 x 200 anchored at (0, 0) gets its middle to
    // (640, 360) by standing at (440, 260).
    setPosition({x + (own.x - anchor.x) * width, y + (own.y - anchor.y) * height});
}

void TipLayer::setMidPosition() { setPositionAndAnchorPoint(640, 360, {0.5f, 0.5f}); }
