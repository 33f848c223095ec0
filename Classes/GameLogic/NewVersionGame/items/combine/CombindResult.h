#pragma once
#include "core/Screen.h"

// What combining has brought.
class CombindResult : public Screen {
  public:
    CombindResult(int itemId, int count, int strengthenLevel);
};
