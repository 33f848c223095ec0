/*
 * Sets up a battle of five units a side, ids 1 to 5 against 46 to 50, and starts it in a chosen
 * mode so that a test can reach the screens over it. A test calls start() first, which fills
 * battle and hud, then fight() to run frames until the fighting begins.
 */
#pragma once
#include <gtest/gtest.h>

#include "battle/FlightEnd.h"
#include "battle/FlightGui.h"
#include "battlefield.h"
#include "Hands.h"

// A battle with the screens that lie over it, on a surface of any shape.
class Faces : public testing::Test, public Hands {
  protected:
    Faces() {
        // Ruses are kept outside the fixture, so places left by an earlier test are overwritten
        // here.
        for (const auto& [id, skill] : RuseSkills::ruseSkillList()) setRuse(id, 0);
        for (int place = 1; place <= 5; ++place)
            field.add(true, place, place), field.add(false, place, place + 45);
    }
    ~Faces() override { setup()->battleMode = BATTLE_HURDLE_VARIANT; }

    static void setRuse(int id, int place) {
        VRoleSkill skill;
        skill.set_skillid(id), skill.set_skilllv(1), skill.set_skillgirdindex(place);
        RuseSkills::setRuseSkill(skill);
    }
    // The mode decides which screens there are; the outcome is told to nobody.
    void start(BattleMode mode) {
        field.start();
        setup()->battleMode = mode;
        battle = Battlefield::show(1, false);
        // The mode is shared as well, so it is put back as soon as the battle has been shown.
        setup()->battleMode = BATTLE_HURDLE_VARIANT;
        hud = findScreen<FlightGui>();
    }
    void fight() {
        while (!battle->hasFightBegun()) field.run(Battlefield::frame);
    }

    static FlightMSG* setup() { return FlightMSG::getFlightMSGIndance(); }
    static void press(const char* name) {
        // Remembered so that release() ends the touch where it began, even if the widget has moved
        // since.
        finger = middleOf(name);
        engine::touch::began(0, finger);
    }
    static void release() { engine::touch::ended(0, finger); }

    static inline engine::Vec2 finger;
    Battlefield field;
    FlightLogic* battle = nullptr;
    FlightGui* hud = nullptr;
};
