#pragma once
#include "core/GamePlayer.h"

// The open pub, for who offers money: its buttons are off while it waits.
class Recruiting {
  public:
    virtual void setRecruitTouchable(bool on) = 0;
    virtual void onTreasureChangeCoinAndGold(int coin, int gold) = 0;

  protected:
    ~Recruiting() = default;
};

// Money that was short has been offered, and nothing will answer the request.
inline void giveRecruitingBack() {
    if (auto pub = findScreen<Recruiting>("NewVersionRecruitLayer")) pub->setRecruitTouchable(true);
}
