#pragma once
#include "generals/roster/SidePage.h"

// Where the souls of a general come from. For one that the player doesn't have yet it stands alone.
class SoulPage : public SidePage {
  public:
    SoulPage(int generalId, bool alone);
    void refresh() override;

  private:
    void OnCloseSoulDetail();
    int generalId_;
};
