#pragma once
#include <gtest/gtest.h>

#include "battle/FlightEnd.h"
#include "battle/FlightGui.h"
#include "battlefield.h"
#include "engine/ui/Layout.h"

// A battle with the screens that lie over it, on a surface of any shape.
class Faces : public testing::Test {
  protected:
    Faces() {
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
        setup()->battleMode = BATTLE_HURDLE_VARIANT;
        hud = findScreen<FlightGui>();
    }
    void fight() {
        while (!battle->hasFightBegun()) field.run(Battlefield::frame);
    }

    static FlightMSG* setup() { return FlightMSG::getFlightMSGIndance(); }
    static bool isOpen(const char* screen) { return GamePlayer::GetPlayer()->GetRegisterLayer(screen); }
    static engine::Widget* find(const char* name) {
        return engine::director::runningScene()->find<engine::Widget>(name);
    }
    static std::string textOf(const char* name) {
        return engine::text(engine::director::runningScene(), name);
    }
    static void press(const char* name) {
        const engine::Rect place = find(name)->worldBounds();
        finger = {place.x + place.width / 2, place.y + place.height / 2};
        engine::touch::began(0, finger);
    }
    static void release() { engine::touch::ended(0, finger); }
    static void tap(const char* name) { press(name), release(); }

    static inline engine::Vec2 finger;
    Battlefield field;
    FlightLogic* battle = nullptr;
    FlightGui* hud = nullptr;
};
