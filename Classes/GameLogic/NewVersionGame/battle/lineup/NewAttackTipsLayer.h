#pragma once
#include "core/Screen.h"

// Asks before a battle with empty places in the lineup.
class NewAttackTipsLayer : public Screen {
  public:
    static engine::Ref<NewAttackTipsLayer> create() { return engine::make<NewAttackTipsLayer>(); }
    NewAttackTipsLayer();
};
