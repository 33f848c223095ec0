#pragma once
#include "core/Screen.h"

// Coin is short: offers the treasure bowl.
class NewTreasureTipLayer : public Screen {
  public:
    static engine::Ref<NewTreasureTipLayer> create() { return engine::make<NewTreasureTipLayer>(); }
    NewTreasureTipLayer();
    void onSure();
    void onClose();
};
