#pragma once
#include "guild/GuildPopup.h"

// A stage of the guild battle as a mere board: its list stays empty, its attack leads nowhere.
class NewGuildBattleLevelInfoLayer : public GuildPopup {
  public:
    NewGuildBattleLevelInfoLayer();

  private:
    void onBtnAttack();
};
