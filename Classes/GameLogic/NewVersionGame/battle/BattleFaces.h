#pragma once

class FlightArmy;

// What the battle asks of the screens that lie over it.

// Registered as "FlightGui".
class BattleHud {
  public:
    virtual ~BattleHud() = default;
    // A number that rises over the unit. The last two choose its look.
    virtual void playHarmNum(FlightArmy* unit, int value, int crit, int miss, bool heal, bool skillStyle) = 0;
    // The cut-in of a ruse runs: nobody walks.
    virtual bool isSkillShowing() const = 0;
};

// Registered as "Flight_GuildBoss": the talk around the first battle.
class BattleDialogue {
  public:
    virtual ~BattleDialogue() = default;
    virtual bool isSayDialogue() const = 0;
    virtual void playSayIndex() = 0;
};
