#pragma once
#include "guild/GuildPopup.h"

// The stage that the guild stands before: who holds it, and the attack.
class NewGuildLevelInfoLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildLevelInfoLayer> create() { return engine::make<NewGuildLevelInfoLayer>(); }
    NewGuildLevelInfoLayer();
    void onBtnAttack();
    void onGenArrayCalledBack();  // the lineup is saved

  private:
    void initLevelInfo();
};
