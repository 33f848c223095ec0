#pragma once
#include "core/Screen.h"

// A recharge has raised the VIP level.
class VipLevelBox : public Screen {
  public:
    VipLevelBox(int beforeLevel, int afterLevel);
};
