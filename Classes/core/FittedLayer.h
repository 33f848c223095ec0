#pragma once
#include "core/GamePlayer.h"
#include "engine/ui/Panel.h"

struct GamePlayer::FittedLayer {
    engine::Weak<engine::UiLayer> layer;
    engine::Weak<engine::Panel> before, after;  // none when the area beside the screen stays open
    bool atFoot = false;                        // stands on the lower edge of the window, whatever its shape
};
