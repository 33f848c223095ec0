#pragma once
#include "battle/BattleFaces.h"
#include "core/Screen.h"

// The talk around the first battle: three lines before it, three after it, and the words that lead into the
// game. Registered as "Flight_GuildBoss".
class Flight_GuildBoss : public Screen, public BattleDialogue {
  public:
    static engine::Ref<Flight_GuildBoss> create() { return engine::make<Flight_GuildBoss>(); }
    Flight_GuildBoss();

    bool isSayDialogue() const override { return box_ != nullptr; }
    void playSayIndex() override;  // the next line, unless one is open; it counts all the same

  private:
    void say();
    void showText();
    void showTextEnd();
    void OnContinue();

    engine::Widget* box_ = nullptr;
    int index_ = 0;  // of the next line
};
