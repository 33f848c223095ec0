#pragma once
#include "BattleFaces.h"
#include "core/Screen.h"

class VRoleSkill;

// What lies over the battlefield: the clock, the way out, the player's ruses, and a number for every blow.
// Registered as "FlightGui".
class FlightGui : public Screen, public BattleHud {
  public:
    FlightGui();
    static engine::Ref<FlightGui> create() { return engine::make<FlightGui>(); }

    void playHarmNum(FlightArmy* unit, int value, int crit, int miss, bool heal, bool skillStyle) override;
    bool isSkillShowing() const override;

    void onPauseFlight();
    void onContinueFlight();                              // nothing while the battle isn't paused
    void onExitFlight(engine::Widget* sender = nullptr);  // with a sender the player gives the battle up

    // The cut-in of a ruse: everything here waits for its end, then the ruse strikes.
    void pauseAction();
    void resumeAction();
    void onSkillStart(int ruseSkillId);

  private:
    void updateClock();
    void awaitResult();

    // FlightGuiRuses.cpp
    void updateRuseSkillUI();
    void setRuseSkill(engine::Widget* cell, const VRoleSkill& skill);
    void onClickSkillHandler(engine::Widget* cell, engine::TouchEvent event);
    void showSkillTips(int ruseSkillId);
    void showCooldown();
    engine::Node* coolingOf(int ruseSkillId);

    engine::Node* pausePanel_ = nullptr;
    engine::Widget* tips_ = nullptr;
    int tipsSkill_ = 0;      // what they explain
    bool ringsShow_ = true;  // until the fight begins
};
