/*
 * Slides a panel between an open place at the screen's edge and a closed one just beyond it. The
 * target is worked out from the open flag and the margin, so both methods that move the panel
 * store the new value first and then ask place().
 */
#include "arena/ArenaDrawer.h"

#include "core/GamePlayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"

using namespace engine;

ArenaDrawer::ArenaDrawer(Widget* panel, Edge edge, std::string_view list, std::string_view row)
    : panel_(panel),
      edge_(edge),
      list_(panel ? dynamic_cast<ScrollView*>(widget(panel, list)) : nullptr),
      model_(layouts::load(row)),
      margin_(GamePlayer::GetPlayer()->horizontalMargin()) {
    if (panel_) panel_->setPosition(place());
}

Vec2 ArenaDrawer::place() const {
    constexpr float shadow = 12;
    const float half = panel_->size().width / 2;
    // Distance of the panel's centre from its edge. With a width of 400 and no margin, open gives
    // 200 and closed gives -212, which leaves 12 for the shadow.
    const float inwards = (open_ ? half : -half - shadow) - margin_;
    return {edge_ == left ? inwards : director::designSize().width - inwards, panel_->position().y};
}

void ArenaDrawer::setOpen(bool open) {
    constexpr float slideSeconds = 0.15f;
    if (!panel_ || open == open_) return;
    open_ = open;
    panel_->stopActions();
    panel_->run(moveTo(slideSeconds, place()));
}

bool ArenaDrawer::covers(Vec2 position) const { return panel_ && panel_->worldBounds().contains(position); }

void ArenaDrawer::follow() {
    const float margin = GamePlayer::GetPlayer()->horizontalMargin();
    if (!panel_ || margin == margin_) return;
    margin_ = margin;
    panel_->stopActions();
    panel_->setPosition(place());
}
