#pragma once
#include "core/Screen.h"

// Gold is short: offers the way to the recharge screen.
class NewPrivilegeTipLayer : public Screen {
  public:
    static engine::Ref<NewPrivilegeTipLayer> create() { return engine::make<NewPrivilegeTipLayer>(); }
    NewPrivilegeTipLayer();
    void onSure();
    void onClose();
};
