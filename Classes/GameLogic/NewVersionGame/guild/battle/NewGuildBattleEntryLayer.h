#pragma once
#include "guild/GuildPopup.h"

// The ways into the guild battle: the map, its rewards, its rules.
class NewGuildBattleEntryLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildBattleEntryLayer> create() { return engine::make<NewGuildBattleEntryLayer>(); }
    NewGuildBattleEntryLayer();
    void onBtnEnterBattle();
    void onBtnGetAward();
    void onBtnRegulation();

  private:
    void refreshDot();
};
