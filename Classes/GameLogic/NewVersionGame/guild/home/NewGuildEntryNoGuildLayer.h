#pragma once
#include "guild/GuildPopup.h"

// What the guild house offers to a player without a guild: founding one, or joining another.
class NewGuildEntryNoGuildLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildEntryNoGuildLayer> create() {
        return engine::make<NewGuildEntryNoGuildLayer>();
    }
    NewGuildEntryNoGuildLayer();
    void onBtnCreateGuild();
    void onBtnJoinGuild();
    void onBtnClose();  // with the form

    // Moves aside for the form of the new guild, and back.
    void makeRoom(bool forForm);

  private:
    void conditionCheck();
    void meetCon1(bool highEnough);
    void meetCon2(bool richEnough);
    void setBtnCreateEnabled(bool enabled);
};

// The player belongs to a guild now: its house takes the place of what leads to one.
void goToGuildHouse();
