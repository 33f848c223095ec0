#pragma once
#include "engine/ui/Widget.h"

// The stamp on an offer that can't be had any more; all else in its cell steps back behind it.
inline void showSoldOut(engine::Widget* stamp, bool sold) {
    if (!stamp || !stamp->parent()) return;
    constexpr int pale = 110;
    for (const auto& part : stamp->parent()->children()) part->setOpacity(sold ? pale : 255);
    stamp->setOpacity(255);
    stamp->setVisible(sold);
}
