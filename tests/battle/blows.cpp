// What a blow takes, and what it gives.
#include <climits>
#include <set>

#include "battle/ArmyRageManager.h"
#include "battle_test.h"

class Blows : public Battle {
  protected:
    // Begins inside out, so that the first damage sets both ends.
    struct Range {
        int least = INT_MAX, most = INT_MIN;
        bool operator==(const Range&) const = default;
        friend void PrintTo(Range range, std::ostream* out) { *out << range.least << " to " << range.most; }
    };
    // Of a thousand blows of unit 0 on unit 5, none of which anything else is changed by.
    Range damageOf(const std::function<void()>& prepare = [] {}) {
        Range range;
        for (int i = 0; i < 1000; ++i) {
            // Losses and rage of the last blow must not reach the next one. What prepare changes
            // comes after the reset and so holds for this blow.
            army(0).stats = own, army(5).stats = enemy;
            prepare();
            int crit = 0, miss = 0;
            int damage = army(0)._attack(&army(5), crit, miss);
            range = {std::min(range.least, damage), std::max(range.most, damage)};
            // These totals run on over several calls, so a test sets them back to 0 before it
            // counts anew.
            crits += crit, misses += miss;
        }
        return range;
    }

    ArmyStats own{.attack = 1000, .soldiers = 500, .maxSoldiers = 1000, .hit = 1000, .maxRage = 100};
    // Even the largest damage expected here, 52499, leaves some of these soldiers standing.
    ArmyStats enemy{.defence = 1000, .soldiers = 100000, .maxSoldiers = 100000, .maxRage = 100};
    int crits = 0, misses = 0;
};

// The figures fit attack squared over the sum of attack and defence: 300 against 900 gives 90000 /
// 1200 = 75, of which 95 to 105 % are 71 to 78. A blow that hits takes at least 1, even where both
// values are 0 and there is nothing to divide by.
TEST_F(Blows, DamageComesFromAttackAndDefence) {
    struct {
        int attack, defence;
        Range damage;
    } cases[] = {
        {1000, 1000, {474, 524}},  // 95 to 105 % of the half; the factor is a little less than that
        {1000, 0, {949, 1049}},
        {300, 900, {71, 78}},
        {1, 10000, {1, 1}},
        {0, 0, {1, 1}},
        {-50, 100, {1, 1}},               // pulled below nothing by effects
        {100000, 100000, {47499, 52499}}  // its square is more than an int holds
    };
    for (const auto& test : cases) {
        own.attack = test.attack, enemy.defence = test.defence;
        EXPECT_EQ(damageOf(), test.damage) << test.attack << " against " << test.defence;
    }
    EXPECT_EQ(crits + misses, 0);

    own.attack = 1000, enemy.defence = 1000, own.crit = 5000;  // against level 0 every blow is one
    Range critical = damageOf();
    EXPECT_EQ(crits, 1000);
    // A critical blow is worth 1.45 to 1.65 times a plain one, here about 689 to 866. The ends
    // need both draws at their extremes, which a thousand blows may just fail to reach, hence the
    // 12.
    EXPECT_NEAR(critical.least, 475 * 1.45, 12);
    EXPECT_NEAR(critical.most, 525 * 1.65, 12);
}

TEST_F(Blows, DodgeAndLevelDecideHowOftenTheyHit) {
    enemy.dodge = 5000;  // hit 1000 + 9000 - 5000 of 10000
    damageOf();
    // Half of a thousand blows; 60 is almost four standard deviations.
    EXPECT_NEAR(misses, 500, 60);
    misses = 0, enemy.dodge = 10000;
    // A miss takes 0, not the least damage of 1 that a hit has.
    EXPECT_EQ(damageOf(), (Range{0, 0}));
    EXPECT_EQ(misses, 1000);

    enemy.dodge = 0, own.level = 10, own.crit = 100, enemy.level = 10;  // 110 of 560
    crits = 0;
    damageOf();
    // Level and crit add up to the 110, and 110 / 560 of a thousand blows is 196.
    EXPECT_NEAR(crits, 196, 45);
}

TEST_F(Blows, TheSkillStrengthensAsManyHitsAsItHasCharges) {
    setSkill(1, {.data4 = SKILL_DAMAGE, .data5 = 3, .data9 = 1, .data23 = 2, .data25 = 1550});
    army(0).skill.changeSkillState(SKILL_ACTIVE);
    // A crit of -4 cancels the level of 4, so no critical blow blurs the bounds.
    own.level = 4, own.crit = -4;
    std::vector<bool> strong;
    for (int i = 0; i < 5; ++i) {
        army(0).stats = own, army(5).stats = enemy;
        int crit, miss, damage = army(0)._attack(&army(5), crit, miss);
        // Twice a plain blow plus 15 for each of the 4 levels makes 1010 to 1110. A plain blow
        // ends near 525, so the two kinds cannot be confused.
        strong.push_back(damage >= 2 * 475 + 15 * 4 && damage <= 2 * 525 + 15 * 4);
    }
    EXPECT_EQ(strong, (std::vector<bool>{true, true, true, false, false}));
}

TEST_F(Blows, ADrainingSkillFillsUpTheAttacker) {
    setSkill(1, {.data4 = SKILL_DRAIN, .data5 = 1, .data9 = 1, .data23 = 0.5f, .data25 = 2000});
    auto soldiersAfter = [&](int before, int most) {
        // The addition counts the level of the target: 2000 hundredths are 20 a level, 60 at level
        // 3.
        own.soldiers = before, own.maxSoldiers = most, enemy.level = 3;
        army(0).stats = own, army(5).stats = enemy;
        // The only charge is spent by each blow, so the skill is made active again.
        army(0).skill.changeSkillState(SKILL_ACTIVE);
        int crit, miss;
        army(0)._attack(&army(5), crit, miss);
        return army(0).stats.soldiers;
    };
    EXPECT_EQ(soldiersAfter(500, 1000), 560);  // the addition takes the last charge, and the share with it
    EXPECT_EQ(soldiersAfter(940, 1000), 1000);
    // 941 + 60 would pass the maximum, and the result is then one below it; 940 + 60 meets it
    // exactly and stays.
    EXPECT_EQ(soldiersAfter(941, 1000), 999);
}

TEST_F(Blows, RageGrowsOnBothSidesUpToItsMaximum) {
    // The table has one gain for dealing a blow and another for taking one, by type of soldier.
    const int dealt = ArmyRageManager::getArmyRageManager()->getArmyRage(army(0).soldierType()).data2;
    const int taken = ArmyRageManager::getArmyRageManager()->getArmyRage(army(5).soldierType()).data3;
    damageOf();
    // The stats are reset before each blow, so this is the gain of the last one and not of a
    // thousand.
    EXPECT_EQ(army(0).stats.rage, dealt);
    EXPECT_EQ(army(5).stats.rage, taken);
    own.rage = enemy.rage = 99;
    damageOf();
    EXPECT_EQ(army(0).stats.rage, 100);
    EXPECT_EQ(army(5).stats.rage, 100);
}

TEST_F(Blows, EffectsOnTheTargetCount) {
    army(5).setSkillDeBuff(1, DEBUFF_BROKEN);
    // A tenth more than the plain 474 to 524, with the fraction cut.
    EXPECT_EQ(damageOf(), (Range{521, 576}));
    for (int shield : {BUFF_SHIELD, BUFF_GUARD}) {
        army(5).setSkillBuff(1, shield);
        EXPECT_EQ(damageOf(), (Range{0, 0}));
        EXPECT_EQ(army(5).stats.soldiers, enemy.soldiers);
    }
}

// The animations deal the blows; the chained unit suffers with its whole side.
TEST_F(Blows, ChainedUnitsSufferWithTheirSide) {
    while (!battle->hasFightBegun()) field.run(0.1);
    army(9).setSkillDeBuff(0, DEBUFF_CHAINED);
    // Laid in place 1, since unit 9 has its chain in place 0.
    for (int slot : {5, 6, 7, 8, 9}) army(slot).setSkillDeBuff(1, DEBUFF_STUNNED);  // they hold still
    numbers->shown.clear();
    field.run(3);
    // Two pairs at least, or the loop below would prove nothing.
    ASSERT_GE(numbers->shown.size(), 4u);
    // The number of the chained unit comes right before that of the unit struck. A last number
    // without its partner is left out.
    for (size_t i = 0; i + 1 < numbers->shown.size(); i += 2) {
        const Number &chained = numbers->shown[i], &struck = numbers->shown[i + 1];
        EXPECT_EQ(chained.slot, 9);
        EXPECT_EQ(chained.value, static_cast<int>(struck.value * 1.3));
    }

    army(9).hurt(army(9).stats.soldiers);
    field.run(1);  // falls
    numbers->shown.clear();
    field.run(3);
    // The others must still be struck, or the missing numbers of unit 9 would mean nothing.
    EXPECT_GE(numbers->shown.size(), 2u);
    EXPECT_EQ(std::ranges::count(numbers->shown, 9, &Number::slot), 0);
}
