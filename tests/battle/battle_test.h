/*
 * Gives the battle tests a running fight between two sides of five and a recorder in the place of
 * the HUD. Both armies are added and the recorder is registered before the battle starts, and each
 * harm number then lands in a list that tests compare or count. Tests reach units by slot: 0 to 4
 * are the own side, 5 to 9 the enemy.
 */
#pragma once
#include <gtest/gtest.h>

#include <vector>

#include "battle/FlightSkillManager.h"
#include "battlefield.h"

// A battle without its screens, in which the generals 1 to 5 meet 46 to 50, and what its HUD was told to
// show.
class Battle : public testing::Test {
  protected:
    struct Number {
        int slot, value;
        bool crit, miss, heal, skillStyle;
        bool operator==(const Number&) const = default;
    };

    class Numbers : public engine::Node, public BattleHud {
      public:
        void playHarmNum(FlightArmy* unit, int value, int crit, int miss, bool heal,
                         bool skillStyle) override {
            shown.push_back({unit->slot(), value, crit != 0, miss != 0, heal, skillStyle});
        }
        bool isSkillShowing() const override { return cutIn; }
        std::vector<Number> shown;
        bool cutIn = false;
    };

    Battle() {
        for (int place = 1; place <= 5; ++place) {
            field.add(true, place, place);
            // Enemy place 3 thus gets general 48, who stands in slot 7.
            field.add(false, place, place + 45);
        }
        GamePlayer::GetPlayer()->RegisterGameLayer("FlightGui", numbers, true, true);
        battle = field.start(1, true);
    }
    ~Battle() override {
        GamePlayer::GetPlayer()->RemoveRegisterLayer("FlightGui", numbers);
        for (const _FlightSkill_& row : changedSkills) skills()->addFlightSkillData(row);
    }

    static FlightSkillManager* skills() { return FlightSkillManager::getFlightSkillManager(); }
    FlightArmy& army(int slot) { return *battle->getArmyByPosId(slot); }

    // Another skill for a general, until the test ends.
    void setSkill(int generalId, _FlightSkill_ row) {
        // Copied before the new row goes in; the general must already have a row, as the pointer
        // is not checked.
        changedSkills.push_back(*skills()->getFlightSkillData(generalId));
        row.data1 = generalId;
        skills()->addFlightSkillData(row);
    }

    Battlefield field;
    engine::Ref<Numbers> numbers = engine::make<Numbers>();
    // Belongs to the running scene, so a test that starts another battle must take the new
    // pointer.
    FlightLogic* battle;
    std::vector<_FlightSkill_> changedSkills;
};
