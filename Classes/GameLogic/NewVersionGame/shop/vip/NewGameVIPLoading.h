#pragma once
#include "core/Screen.h"

// Covers everything while a payment is being prepared.
class NewGameVIPLoading : public Screen {
  public:
    static engine::Ref<NewGameVIPLoading> create() { return engine::make<NewGameVIPLoading>(); }
    NewGameVIPLoading();
    void OnOk();
};
