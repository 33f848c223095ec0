// Whom skills strike and what they are worth.
#include "battle_test.h"
#include "data/GeneralRows.h"

using Skills = Battle;

namespace {

// Keeps the order of the list, so comparing the result checks the order of the targets as well as
// who they are.
std::vector<int> slotsOf(const std::vector<FlightArmy*>& armies) {
    std::vector<int> slots;
    for (const FlightArmy* army : armies) slots.push_back(army->slot());
    return slots;
}

}  // namespace

TEST_F(Skills, ValuesGrowWithTheLevel) {
    using Values = std::vector<float>;
    // The number after the underscore in buffs is a percentage of the 40 passed in: 25 gives 10,
    // 130 gives 52 and 131 gives 52.4. The entry with 0 in the third case adds no value, so three
    // entries leave two results.
    struct {
        const char *buffModes, *buffs, *debuffModes, *debuffs;
        Values buff, debuff;
    } cases[] = {
        {"1_0", "7_25", "0", "0", {10}, {0}},
        {"2_0", "7_26", "2_50", "0", {10.4f}, {0.2f}},
        {"1_0,2_0,1_0", "1_130,2_0,3_130", "1_50", "0", {52, 52}, {20}},
        {"0", "0", "1_0,2_0", "1_130,2_131", {}, {52, 52.4f}},
        {"1_0", "1_100,2_100", "0", "5", {40, 0}, {}},  // what lacks its partner is worth nothing
    };
    for (const auto& test : cases) {
        setSkill(1, {.data11 = test.buffModes,
                     .data16 = test.debuffModes,
                     .data26 = test.buffs,
                     .data27 = test.debuffs});
        EXPECT_EQ(army(0).skill.getBuffAddition(40, false), test.buff) << test.buffs;
        // The flag picks the list: true reads the debuffs, false the buffs.
        EXPECT_EQ(army(0).skill.getBuffAddition(40, true), test.debuff) << test.debuffs;
    }

    setSkill(1, {.data11 = "1_0,2_0", .data25 = 250, .data26 = "1_30,2_30", .data27 = "1_250"});
    // The two middle values come from the same 30 under modes 1 and 2: 1 against 1.5 here, and 0
    // against 0.3 in the next call. Mode 1 drops the fraction and mode 2 keeps it.
    EXPECT_EQ(skills()->getSkillLevelUpCountArr(1, 0, 5, 4, false), (Values{10, 1, 1.5f, 10}));
    EXPECT_EQ(skills()->getSkillLevelUpCountArr(1, 0, 5, 4, true), (Values{2, 0, 0.3f, 2}));
    // An id without a skill gives an empty list.
    EXPECT_EQ(skills()->getSkillLevelUpCountArr(999999, 0, 5, 4, true), Values{});
}

// Some generals keep their rage until their skill would find somebody.
TEST_F(Skills, SomeWaitForTheirTargets) {
    // Takes the first general in the table that fits, or 0 if there is none, so which one is used
    // depends on the table.
    auto general = [](int soldierType, int sex) {
        for (const auto& [id, row] : CLoadXml::GetXml()->GetGenIDConfigData()) {
            if (row.data4 == soldierType && row.data24 == sex) return id;
        }
        return 0;
    };
    const int blade = general(3, 1), shield = general(1, 1), woman = general(4, 2);
    struct {
        int general, friendly, enemy;
        bool isUsed;
    } cases[] = {
        {21, shield, blade, true},   {21, blade, shield, false},  // strikes blades
        {36, woman, shield, true},   {36, shield, woman, false},  // confuses men
        {40, shield, woman, true},   {40, woman, shield, false},  // helps men
        {29, shield, shield, false},                              // helps who still has half of its soldiers
    };
    for (const auto& test : cases) {
        // Each case runs from both sides, since friend and enemy must be judged from the caster.
        // The first place is slot 0 on the player's side and slot 5 on the other.
        for (bool ownSide : {true, false}) {
            Battlefield other;
            other.add(ownSide, 1, test.general);
            other.add(ownSide, 2, test.friendly);
            other.add(!ownSide, 1, test.enemy);
            battle = other.start(1, true);
            FlightArmy& caster = army(ownSide ? 0 : 5);
            for (const auto& unit : battle->armies()) {
                // A hundred million soldiers are too many to fall within the run. They are also a
                // tenth of the maximum, so skill 29 finds nobody who still has half.
                if (unit) unit->stats.maxSoldiers = 1000000000, unit->stats.soldiers = 100000000;
            }
            while (!battle->hasFightBegun()) other.run(Battlefield::frame);
            // Set once the fight has begun, so that the skill is due from the first of the 90
            // frames and a missing target is what holds it back.
            caster.stats.rage = 100;
            bool isUsed = false;
            for (int i = 0; i < 90; ++i) {
                other.run(Battlefield::frame);
                // The act passes again, so it is looked at after every frame and remembered.
                isUsed = isUsed || caster.act() == ACT_SKILL;
            }
            EXPECT_EQ(isUsed, test.isUsed)
                << test.general << " with " << test.friendly << " against " << test.enemy;
        }
    }
}

// He stands on the player's side, whatever his slot.
TEST_F(Skills, TheReinforcementLooksForEnemies) {
    constexpr int strikesBlades = 21, sword = 3;
    Battlefield other;
    other.add(true, 1, 1);
    for (const auto& [id, row] : CLoadXml::GetXml()->GetGenIDConfigData()) {
        if (row.data4 != sword) continue;
        // The large number of soldiers keeps this enemy standing for as long as the helper may
        // need.
        other.add(false, 1, id, 100000000);
        break;
    }
    battle = other.start(1, true);
    // The skill's targets stand on the enemy side and nowhere else. A helper that took its own
    // side for the enemy would find nobody and keep its rage.
    ASSERT_FALSE(battle->hasDaoArmy(true));
    ASSERT_TRUE(battle->hasDaoArmy(false));
    battle->setArmy(FlightArmy::RescueArmyFlight(battle, strikesBlades, rescueSlot));
    FlightArmy& helper = army(rescueSlot);
    helper.skill.setSkillId(strikesBlades);
    helper.stats.rage = 100;
    bool isUsed = false;
    for (int i = 0; i < 600 && !isUsed; ++i) {
        other.run(Battlefield::frame);
        isUsed = helper.act() == ACT_SKILL;
    }
    EXPECT_TRUE(isUsed);
}

TEST_F(Skills, TargetsOfEveryKind) {
    // moveArmyCp takes an offset, so the present place is subtracted from the wanted one.
    auto moveTo = [&](int slot, engine::Vec2 place) { army(slot).moveArmyCp(place - army(slot).place()); };
    // A line: distances from unit 0 grow with the slot.
    for (int slot = 0; slot < 10; ++slot) {
        moveTo(slot, {static_cast<float>(100 * slot), 300});
        // Both sides fall from 20000 by 1000 a slot. After the changes below, the weakest living
        // unit is slot 2 on one side and slot 8, with 17000, on the other, as kind 4 expects.
        army(slot).stats.soldiers = 20000 - 1000 * (slot % 5);
    }
    army(2).stats.soldiers = 9999;  // less than half
    army(9).stats.soldiers = 0;     // has fallen, but is not lying yet
    // Kind 1 returns the caster's present target, so one has to be set.
    army(0).setTarget(&army(5));

    enum { OWN = 1, OPPOSING = 2, NEITHER = 3 };
    // The side is seen from the caster, so OPPOSING from slot 6 means slots 0 to 4. Kind 3 takes
    // at most four, the nearest: from slot 6 the others are 200 to 500 away, and slot 0, at 600,
    // is left out.
    struct {
        int caster, side, kind;
        std::vector<int> targets;
    } cases[] = {
        {0, OPPOSING, 1, {5}},
        {0, OWN, 2, {0, 1, 2, 3, 4}},
        {0, OPPOSING, 2, {5, 6, 7, 8}},
        {6, OPPOSING, 2, {0, 1, 2, 3, 4}},
        {0, NEITHER, 2, {}},
        {0, OPPOSING, 3, {5, 6, 7, 8}},
        {6, OPPOSING, 3, {1, 2, 3, 4}},
        {0, OWN, 4, {2}},
        {0, OPPOSING, 4, {8}},
        {0, NEITHER, 4, {0}},
        {0, OPPOSING, 6, {9}},  // the dead as well
        {8, OWN, 7, {8}},
        {0, OWN, 10, {0, 1, 3, 4}},
        {0, OPPOSING, 13, {}},
    };
    for (const auto& test : cases) {
        setSkill(1, {.data6 = test.side, .data7 = test.kind});
        EXPECT_EQ(slotsOf(battle->getSkillDirectToTarget(test.caster, 1)), test.targets)
            << "kind " << test.kind << ", side " << test.side << ", from " << test.caster;
    }

    // For kinds whose choice is not fixed: it checks each unit found and returns how many there
    // were.
    auto count = [&](int kind, auto test) {
        setSkill(1, {.data6 = OPPOSING, .data7 = kind});
        auto found = battle->getSkillDirectToTarget(0, 1);
        for (const FlightArmy* unit : found)
            EXPECT_TRUE(test(unit)) << "kind " << kind << ", slot " << unit->slot();
        return found.size();
    };
    auto isLivingEnemy = [](const FlightArmy* unit) { return unit->slot() >= 5 && unit->isAlive(); };
    // Repeated because a choice that varies from call to call could miss the fallen slot 9 once by
    // luck.
    for (int i = 0; i < 20; ++i) {
        EXPECT_EQ(count(5, isLivingEnemy), 1u);
        EXPECT_EQ(count(11, isLivingEnemy), 3u);
    }
    // The number is not compared, as it depends on the soldier types in the line-up.
    count(8, [&](const FlightArmy* unit) { return unit->soldierType() == army(0).soldierType(); });
    EXPECT_EQ(count(9, [](const FlightArmy* unit) { return unit->soldierType() == 3; }),
              battle->hasDaoArmy(false) ? 2u : 0u);
    // Slots 5 to 8 are the living enemies, so four means all of them.
    EXPECT_EQ(count(12, isLivingEnemy), 4u);

    // Two at the same distance count once.
    moveTo(6, army(5).place());
    // Slots 5 and 6 are now both 500 away from the caster, and the later slot is the one that
    // stays.
    setSkill(1, {.data6 = OPPOSING, .data7 = 3});
    EXPECT_EQ(slotsOf(battle->getSkillDirectToTarget(0, 1)), (std::vector<int>{6, 7, 8}));
}
