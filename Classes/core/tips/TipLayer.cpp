#include "core/tips/TipLayer.h"

#include "core/CommonAction.h"

using namespace engine;

TipLayer::TipLayer(std::string registeredName, std::string_view layout, std::string_view background,
                   std::string_view panel)
    : Screen(std::move(registeredName), {.mainStaysTouchable = false}) {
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

void TipLayer::setMiddle(Vec2 middle) {
    if (!panel_) return;
    auto [width, height] = panel_->size();
    Vec2 anchor = panel_->anchor();
    setPosition(middle + Vec2{(anchor.x - 0.5f) * width, (anchor.y - 0.5f) * height});
}

void TipLayer::setMidPosition() { setMiddle({640, 360}); }
