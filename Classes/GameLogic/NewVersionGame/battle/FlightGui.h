#pragma once
#include "battle/BattleFaces.h"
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

    // FlightGuiHelp.cpp
    void onHelpAmry();  // calls reinforcements; without an order it asks whether for gold
    void onSpeedFlight(engine::Widget* sender);  // twice as fast, and back
    void playSkillImg(const FlightArmy* unit);

    // The cut-in of a ruse: everything here waits for its end, then the ruse strikes.
    void pauseAction();
    void resumeAction();
    void onSkillStart(int ruseSkillId);

    void reconnected() override { timesDeclined_ = 0; }

  protected:
    void closed() override;

  private:
    void updateClock();
    void awaitResult();
    void giveUp();
    // The battle waits behind it. None while another one is open.
    engine::Widget* openPanel(const char* layout);
    void closePanel();
    engine::Vec2 placeOf(const FlightArmy* unit) const;  // its feet, in the layer of the face
    float farthestBack(const FlightArmy* unit) const;    // x of its side's last unit at its height

    void onHelpArmyTipsShow();
    void onHelpArmyTipsClose();
    void onHelpArmyTipsCall();

    // FlightGuiRuses.cpp
    void updateRuseSkillUI();
    void hideRings();
    void setRuseSkill(engine::Widget* cell, const VRoleSkill& skill);
    void onClickSkillHandler(engine::Widget* cell, engine::TouchEvent event);
    void showSkillTips(int ruseSkillId);
    void showCooldown();
    engine::Node* coolingOf(int ruseSkillId);

    engine::Node* panel_ = nullptr;
    int timesDeclined_ = 0, timesRefused_ = 0;
    engine::Widget* tips_ = nullptr;
    int tipsSkill_ = 0;      // what they explain
    bool ringsShow_ = true;  // until the fight begins
};
