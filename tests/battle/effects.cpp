// Lasting effects from their laying to their end, and the ruses of the player.
#include "battle/FlightManager.h"
#include "battle/SkillBuff.h"
#include "battle_test.h"
#include "data/BattleRows.h"
#include "data/GeneralRows.h"
#include "data/TableFolder.h"

class Effects : public Battle {
  protected:
    // The order must match the enum in the test of changes below, which uses it as an index.
    static std::vector<int> statsOf(const FlightArmy& unit) {
        const ArmyStats& stats = unit.stats;
        return {stats.attack, stats.defence, stats.crit,        stats.dodge,
                stats.hit,    stats.rage,    stats.attackSpeed, stats.moveSpeed};
    }
    // The skill of general 1 leaves an effect for some seconds, worth `values` a hundredth each level.
    void setEffect(bool isBuff, int id, int seconds, const char* values, const char* modes = "2_0,2_0") {
        // Buffs and debuffs have columns of their own, and the side not wanted gets the id 0. In
        // modes and values the entries of one effect are separated by commas, the first for its
        // first figure and the second for its second.
        setSkill(1, {.data8 = isBuff ? id : 0,
                     .data10 = seconds,
                     .data11 = modes,
                     .data13 = isBuff ? 0 : id,
                     .data15 = seconds,
                     .data16 = modes,
                     .data21 = 1,
                     .data22 = 1,
                     .data26 = values,
                     .data27 = values});
    }
    // On unit 6, by general 1 of level 10.
    void lay(bool isBuff, int id) {
        // The icon and the mark on the unit are two steps: create brings the icon, the changed
        // figures and their end, and the call below makes hasBuff or hasDeBuff answer for the id.
        ASSERT_TRUE(SkillBuff::create(0, 1, 6, isBuff));
        isBuff ? army(6).setSkillBuff(0, id) : army(6).setSkillDeBuff(0, id);
    }
};

// Half values, since a fraction that were cut twice would show.
TEST_F(Effects, ChangeUnitsAndAreTakenBackExactly) {
    enum { ATTACK, DEFENCE, CRIT, DODGE, HIT, RAGE, PACE, SPEED };
    struct {
        bool isBuff;
        int id;
        std::vector<std::pair<int, int>> changes;
    } cases[] = {
        {true, BUFF_DEFENCE, {{DEFENCE, 10}}},
        {true, BUFF_ATTACK, {{ATTACK, 10}}},
        {true, BUFF_RAGE, {{RAGE, 10}}},
        {true, BUFF_PACE, {{PACE, 10}}},
        {true, BUFF_VALOUR, {{ATTACK, 10}, {PACE, 20}}},
        {true, BUFF_FORMATION, {{DEFENCE, 10}, {ATTACK, 20}}},
        {true, BUFF_SHIELD, {}},
        {true, BUFF_FIRMNESS, {{DEFENCE, 10}}},
        {true, BUFF_DODGE, {{DODGE, 10}}},
        {true, BUFF_CRIT, {{CRIT, 10}}},
        {true, BUFF_WALL, {{DEFENCE, 10}}},
        {true, BUFF_GUARD, {}},
        {false, DEBUFF_SLOW, {{SPEED, -11}}},
        {false, DEBUFF_BLINDED, {{HIT, -11}}},
        {false, DEBUFF_SLUGGISH, {{PACE, -11}}},
        {false, DEBUFF_KNOCKED_DOWN, {{ATTACK, -11}, {DEFENCE, -11}}},
        {false, DEBUFF_WEAK, {{ATTACK, -11}, {DEFENCE, -11}}},
        {false, DEBUFF_CONFUSED, {}},
        {false, DEBUFF_STUNNED, {}},
        {false, DEBUFF_VENGEANCE, {}},
    };
    // At level 10 the values 105 and 205 make 10.5 and 20.5. A buff on 1200 gives 1210.5, kept as
    // 1210, and a debuff gives 1189.5, kept as 1189, which is why gains read 10 and losses 11.
    for (const auto& test : cases) {
        setEffect(test.isBuff, test.id, 1, "1_105,2_205");
        // A fresh battle for each case, so that nothing left over from one can hide in the next.
        battle = field.start(1, true);
        army(6).stats.rage = 30;
        std::vector<int> expected = statsOf(army(6));
        const std::vector<int> before = expected;
        for (auto [stat, change] : test.changes) expected[static_cast<size_t>(stat)] += change;

        lay(test.isBuff, test.id);
        EXPECT_EQ(statsOf(army(6)), expected) << (test.isBuff ? "buff " : "debuff ") << test.id;
        // Shield and guard change no figure of the list; their 10 goes into the shield.
        EXPECT_EQ(army(6).shield, test.isBuff && (test.id == BUFF_SHIELD || test.id == BUFF_GUARD) ? 10 : 0);
        // Just past the one second that the effect lasts.
        field.run(1.1);
        // Taking back the uncut 10.5 from the cut figure would end one off.
        EXPECT_EQ(statsOf(army(6)), before) << (test.isBuff ? "buff " : "debuff ") << test.id;
        EXPECT_EQ(army(6).shield, 0);
        EXPECT_FALSE(army(6).hasBuff(test.id) || army(6).hasDeBuff(test.id));
        EXPECT_TRUE(army(6).buffIcons()->children().empty());
    }
}

TEST_F(Effects, LastingDamage) {
    struct {
        int id, shield, loss, shieldLeft;
    } cases[] = {
        {DEBUFF_FIRE, 0, 4000, 0},        // a tenth of 20000, twice in two seconds
        {DEBUFF_THUNDER, 5000, 0, 1000},  // the shield takes it first
        {DEBUFF_POISON, 3000, 1000, 0},  {DEBUFF_SCORCHED, 0, 1200, 0},  // these two have shares of their own
        {DEBUFF_CORRODED, 0, 400, 0},    {DEBUFF_BROKEN, 0, 0, 0},
        {DEBUFF_CURSED, 0, 3000, 0},  // strikes once, at its end
    };
    for (const auto& test : cases) {
        // 100 hundredths at level 10 are ten percent of the soldiers for each strike.
        setEffect(false, test.id, 2, "0", "2_100");
        battle = field.start(1, true);
        lay(false, test.id);
        if (test.shield > 0) army(6).setSkillBuff(1, BUFF_SHIELD);
        // Written after the buff is marked, so the case alone decides how much the shield holds.
        // What it cannot cover goes to the soldiers: poison takes 4000, of which 3000 meet the
        // shield.
        army(6).shield = test.shield;
        // Long enough for the second strike and for the curse, which waits for the end.
        field.run(2.1);
        EXPECT_EQ(20000 - army(6).stats.soldiers, test.loss) << "debuff " << test.id;
        EXPECT_EQ(army(6).shield, test.shieldLeft) << "debuff " << test.id;
    }
}

TEST_F(Effects, NothingMoreIsTakenFromTheFallen) {
    // Ten seconds, so the fire would still be burning during the five that the test runs.
    setEffect(false, DEBUFF_FIRE, 10, "0", "2_100");
    lay(false, DEBUFF_FIRE);
    army(6).hurt(army(6).stats.soldiers);
    field.run(2);
    ASSERT_EQ(army(6).act(), ACT_DYING);
    // Cleared only once the unit is dying, since the numbers up to its fall are rightful.
    numbers->shown.clear();
    field.run(3);
    EXPECT_EQ(std::ranges::count(numbers->shown, 6, &Number::slot), 0);
}

TEST_F(Effects, AttackThatRisesWithTheLosses) {
    field.add(true, 1, 25);  // in the place of the first general
    battle = field.start(1, true);
    // The row may follow the start of the battle here, because the effect is laid by hand
    // afterwards.
    setSkill(25, {.data8 = BUFF_ATTACK, .data10 = 3, .data11 = "1_0", .data21 = 1, .data26 = "1_1000"});
    FlightArmy& unit = army(0);
    ASSERT_TRUE(SkillBuff::create(0, 25, 0, true));
    // Laying it raises nothing yet; the attack grows when losses are seen.
    EXPECT_EQ(unit.stats.attack, 1200);
    unit.stats.soldiers = 15000;  // a quarter lost: five more than the skill's hundred
    field.run(2);
    EXPECT_EQ(unit.stats.attack, 1305);
    unit.stats.soldiers = 10000;
    field.run(0.5);
    // Half the soldiers are lost now, which brings 100 + 10 on top of the 105 already gained. A
    // quarter brought 5 beyond the hundred, so it is one for each five percent.
    EXPECT_EQ(unit.stats.attack, 1305 + 110);
    field.run(1);
    // 3.5 seconds have passed and the effect lasted 3. Both gains are taken back together.
    EXPECT_EQ(unit.stats.attack, 1200);
}

// The whole way: rage fills up, the skill strikes, leaves its icons and they go.
TEST_F(Effects, ASkillAtWork) {
    setSkill(1, {.data4 = SKILL_DAMAGE,
                 .data5 = 5,
                 .data6 = 2,
                 .data7 = 2,
                 .data9 = 1,
                 .data13 = DEBUFF_STUNNED,
                 .data15 = 2,
                 .data16 = "1_0",
                 .data18 = "0",
                 .data19 = "0",
                 .data22 = 12,
                 .data23 = 2});
    while (!battle->hasFightBegun()) field.run(0.1);
    // So far below zero that no blow fills it up during the test.
    for (int slot = 1; slot < 10; ++slot) army(slot).stats.rage = -100000;  // this skill alone
    army(0).stats.rage = 100;
    // The first and the last unit of the enemy answer for the whole side.
    auto isHeld = [&] { return army(5).hasDeBuff(DEBUFF_STUNNED) && army(9).hasDeBuff(DEBUFF_STUNNED); };
    // Ten seconds at most. Single frames are used so that the two-second stun is caught soon after
    // it begins.
    for (int i = 0; i < 300 && !isHeld(); ++i) field.run(Battlefield::frame);
    ASSERT_TRUE(isHeld());
    // The skill has spent the rage that set it off.
    EXPECT_LT(army(0).stats.rage, 100);
    EXPECT_EQ(std::ranges::count(numbers->shown, true, &Number::skillStyle), 5);
    field.run(0.5);
    for (int slot = 5; slot < 10; ++slot) EXPECT_EQ(army(slot).act(), ACT_WAITING);
    // With the half second before, this is past the two that the stun lasts.
    field.run(2);
    EXPECT_FALSE(isHeld());
    EXPECT_NE(army(5).act(), ACT_WAITING);
}

// It strikes nobody, and its hits are the next blows of its general.
TEST_F(Effects, ASkillForTheOwnSide) {
    // Both types go through the same row: a damaging skill must not hurt friends, while a draining
    // one heals them.
    for (const SkillType type : {SKILL_DAMAGE, SKILL_DRAIN}) {
        setSkill(1, {.data4 = type,
                     .data5 = 3,
                     .data6 = OWN_SIDE,
                     .data7 = 2,
                     .data8 = BUFF_DEFENCE,
                     .data9 = 1,
                     .data10 = 5,
                     .data11 = "1_0",
                     .data18 = "0",
                     .data19 = "0",
                     .data21 = 1,
                     .data25 = 100,
                     .data26 = "1_100"});
        battle = field.start(1, true);
        while (!battle->hasFightBegun()) field.run(0.1);
        // With all others stunned nobody strikes the unit whose soldiers are counted.
        for (int slot = 1; slot < 10; ++slot) army(slot).setSkillDeBuff(9, DEBUFF_STUNNED);
        // Below the maximum of 20000, so there is room for healing to show.
        const int before = army(1).stats.soldiers = 15000;
        army(0).stats.rage = 100;
        for (int i = 0; i < 300 && !army(1).hasBuff(BUFF_DEFENCE); ++i) field.run(Battlefield::frame);
        ASSERT_TRUE(army(1).hasBuff(BUFF_DEFENCE));
        // 100 hundredths are 1 a level, 10 at level 10.
        EXPECT_EQ(army(1).stats.soldiers - before, type == SKILL_DRAIN ? 10 : 0);
        // The charges are still there after the skill has been cast on friends, ready for the
        // blows that follow.
        EXPECT_TRUE(army(0).skill.isRealseSkillAdition(type));
    }
}

TEST_F(Effects, WorldBossesShrugOffWhatTheirRowNames) {
    FlightManager* manager = FlightManager::getFlightManagerIndance();
    // A copy, because the row is replaced in the manager during the loop and must be put back at
    // the end.
    const Monster plain = *manager->getOneBossData(11001);
    google::protobuf::RepeatedPtrField<VGenInfo> own;
    google::protobuf::RepeatedPtrField<VMonster> monsters;
    google::protobuf::RepeatedPtrField<VGeneralPos> ownPlaces, enemyPlaces;
    *own.Add() = FlightMSG::getFlightMSGIndance()->generals().at(0);
    *monsters.Add() = convertToVMonster(plain);
    setSkill(1, {.data4 = SKILL_DAMAGE,
                 .data6 = 2,
                 .data7 = 2,
                 .data13 = DEBUFF_BROKEN,
                 .data15 = 5,
                 .data18 = "0",
                 .data19 = "0",
                 .data22 = 9});
    for (const char* shruggedOff : {"0", "7,1"}) {
        Monster boss = plain;
        boss.data22 = shruggedOff;
        // The row has to be in place before the battle is built from it.
        manager->addBossData(boss);
        FlightMSG::getFlightMSGIndance()->setFlightUnit(own, monsters, ownPlaces, enemyPlaces);
        // Set before show, which changes the mode only where it is a duel.
        FlightMSG::getFlightMSGIndance()->battleMode = BATTLE_WORLD_BOSS;
        battle = Battlefield::show(1, true);
        // The boss must outlive the skill, or a missing debuff would prove nothing.
        army(5).stats.soldiers = army(5).stats.maxSoldiers = 100000000;
        while (!battle->hasFightBegun()) field.run(Battlefield::frame);
        army(0).stats.rage = 100;
        bool isLaid = false;
        // Four seconds, looked at in each frame: one sight of the debuff is enough for the first
        // row, while for the second it must be absent throughout.
        for (int i = 0; i < 120; ++i) {
            field.run(Battlefield::frame);
            isLaid = isLaid || army(5).hasDeBuff(DEBUFF_BROKEN);
        }
        EXPECT_EQ(isLaid, shruggedOff[0] == '0') << shruggedOff;
    }
    // The manager's row would otherwise keep the changed value for later tests.
    manager->addBossData(plain);
}

TEST_F(Effects, IconsStandInOneRow) {
    setEffect(false, 9, 5, "0");
    auto row = [&](int icons) {
        for (int slot = 0; slot < icons; ++slot) {
            ASSERT_TRUE(SkillBuff::create(slot, 1, 6, false));
            army(6).setSkillDeBuff(slot, DEBUFF_BROKEN);
        }
        // Called once after all icons are there, as the places depend on how many there are.
        army(6).sortBuffBoxItem();
    };
    auto places = [&] {
        std::vector<float> x;
        for (engine::Node* icon : army(6).buffIcons()->children()) x.push_back(icon->position().x);
        return x;
    };
    row(2);
    const float width = army(6).buffIcons()->children()[0]->size().width;
    // The row is centred on 0. With n icons the first stands at -(n - 1) * width / 2, and the
    // others follow at steps of one width but one unit further left: for two that is -width / 2
    // and width / 2 - 1.
    EXPECT_EQ(places(), (std::vector<float>{-width / 2, width / 2 - 1}));
    // The old icons would count in the next row.
    army(6).buffIcons()->removeAllChildren();
    row(3);
    EXPECT_EQ(places(), (std::vector<float>{-width, -1, width - 1}));
}

// Restarted it lasts as long again; a ruse's own icon changes nothing.
TEST_F(Effects, IconsCanBeginAnew) {
    setEffect(true, BUFF_DEFENCE, 2, "1_100");
    auto icon = SkillBuff::create(0, 1, 6, true);
    field.run(1.5);
    icon->updateBuff();
    field.run(1.5);
    // Three seconds after its creation, yet only 1.5 after the restart, so the two-second effect
    // is still on.
    EXPECT_TRUE(icon->parent());
    field.run(1);
    // Now 2.5 seconds after the restart. The held reference keeps the icon alive, and the missing
    // parent tells that it has ended.
    EXPECT_FALSE(icon->parent());

    const std::vector<int> before = statsOf(army(6));
    auto ruse = SkillBuff::create(0, 0, 6, true, true, reinforcementRuse);
    EXPECT_EQ(statsOf(army(6)), before);
    // This ruse's icon ends between 19 and 21 seconds.
    field.run(19);
    EXPECT_TRUE(ruse->parent());
    field.run(2);
    EXPECT_FALSE(ruse->parent());
    // A ruse that is not in the table gets no icon.
    EXPECT_FALSE(SkillBuff::create(0, 0, 6, true, true, 99));
}

// ---- Ruses

class Ruses : public Battle {
  protected:
    Ruses() {
        // Side, targets, effect, the debuff that costs more, and how much.
        auto ruse = [](const char* id, const char* side, const char* targets, const char* effect,
                       const char* debuff, const char* extra) {
            // Cells that a ruse does not use must still be there, as columns are found by their
            // position.
            std::vector<std::string> cells(28, "0");
            cells[0] = id, cells[7] = side, cells[8] = targets, cells[9] = effect, cells[16] = debuff,
            cells[17] = extra;
            return row(cells);
        };
        TableFolder tables;
        tables.write(185, ruse("1", "2", "2", "1_50000", "9", "1_10000") +
                              ruse("2", "1", "1", "2_500000", "0", "0") + ruse("3", "2", "3", "0", "0", "0") +
                              ruse("4", "2", "3", "2_5000", "0", "0"));
        // The written folder comes first, so its table 185 hides the one of the pack while all
        // others are still found there.
        engine::files::setSearchPaths({tables.folder.path, PACK_DIR "/"});
        CLoadXml::GetXml()->LoadTablesXml();
        // Ruse 4 is left out on purpose, as the test of numbers needs one that has not been
        // learnt.
        Battlefield::giveRuses(3, 3);
        // The base fixture has already started a battle with the pack's own tables.
        battle = field.start(1, true);
    }
    ~Ruses() override {
        // The tables are shared, and Battlefield reads them only once for all tests, so nothing
        // else would bring the pack's table back.
        engine::files::setSearchPaths({PACK_DIR "/"});
        CLoadXml::GetXml()->LoadTablesXml();
    }
    std::vector<int> soldiersLost() {
        std::vector<int> lost;
        for (int slot = 0; slot < 10; ++slot) lost.push_back(20000 - army(slot).stats.soldiers);
        return lost;
    }
};

TEST_F(Ruses, Numbers) {
    // Mode 1 is a plain number: 50000 hundredths are 500, times the level plus one, so 500 * 4 =
    // 2000. The second argument is a level, with 0 for the one the player has.
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillNum(1, 0), 2000);  // of the role's level, 3
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillNum(1, 1), 1000);
    // Mode 2 divides by another hundred: 5000 * 4 / 100 = 200.
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillNum(2, 0), 200);
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillNum(3, 0), 0);
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillNum(4, 0), 0.5f);  // not learnt: level 0
    // An unknown ruse is worth nothing and must not fail.
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillNum(99, 0), 0);
    // 10000 hundredths are 100, times 4 again.
    EXPECT_FLOAT_EQ(FlightLogic::getRuseSkillExtraNum(CLoadXml::GetXml()->getRuseSkillBySkillId(1), 0), 400);
}

TEST_F(Ruses, StrikeTheOtherSide) {
    army(6).setSkillDeBuff(0, DEBUFF_BROKEN);
    army(7).stats.soldiers = 100;
    battle->doRuseSkill(1);
    // Unit 6 is broken and pays 2000 + 400. Unit 7 had 100 left and stops at 0, which reads as
    // 20000 because the helper counts from the full number.
    EXPECT_EQ(soldiersLost(), (std::vector<int>{0, 0, 0, 0, 0, 2000, 2400, 20000, 2000, 2000}));
    EXPECT_EQ(numbers->shown[1], (Number{6, 2400, false, false, false, true}));

    army(5).stats.soldiers = 1;
    battle->doRuseSkill(4);  // half a soldier costs one
    // The one soldier left is gone, so the half was not cut down to nothing.
    EXPECT_EQ(army(5).stats.soldiers, 0);

    numbers->shown.clear();
    battle->doRuseSkill(2);  // for friends it only looks good
    EXPECT_EQ(numbers->shown.size(), 5u);
    EXPECT_EQ(numbers->shown[0], (Number{0, 200, false, false, true, true}));
    battle->doRuseSkill(3);
    // A ruse worth 0 shows no number, so the five of ruse 2 are still the only ones.
    EXPECT_EQ(numbers->shown.size(), 5u);
    EXPECT_EQ(army(0).stats.soldiers, 20000);
}
