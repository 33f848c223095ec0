/*
 * Checks the store of generals: what their souls suffice for, how replies change what is stored,
 * how lists are ordered, who stands in the formation and when the marker shows. These tests each
 * build their own GeneralManager, while the tables, the bag and the ruse skills, tested last, are
 * shared by the process.
 */
#include <gtest/gtest.h>

#include "game_tables.h"
#include "generals/GeneralManager.h"
#include "generals/RuseSkills.h"
#include "items/GameBagManager.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVRoleSkill.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

VSimpleGen general(int id, int level, int grade) {
    VSimpleGen general;
    general.set_genid(id);
    general.set_level(level);
    general.set_quality(grade);
    return general;
}

VGenSoul souls(int generalId, int num) {
    VGenSoul soul;
    soul.set_genid(generalId);
    soul.set_num(num);
    return soul;
}

VItem item(int itemId, int position, int num) {
    VItem item;
    item.set_itemid(itemId);
    item.set_pos(position);
    item.set_num(num);
    return item;
}

}  // namespace

TEST(Generals, SoulsRecruitAndRaise) {
    readTables();
    struct Case {
        const char* name;
        int general, grade, souls;  // grade 0: not owned
        bool enough;
    };
    // General 1 costs 10 souls to recruit. Raising it from grade 1 takes 20 * 15 / 10 = 30; for
    // general 2 at grade 2 the same sum is 4 * 2 / 10, less than one soul, and even 999 are not
    // enough. Grade 3 has a row too, but it is the general's own limit.
    const Case cases[] = {
        {"one soul short of recruiting", 1, 0, 9, false},
        {"recruits", 1, 0, 10, true},
        {"one soul short of the second grade", 1, 1, 29, false},
        {"raises", 1, 1, 30, true},
        {"a grade that costs less than one soul", 2, 2, 999, false},
        {"highest grade", 1, 3, 999, false},
        {"grade without a row", 1, 7, 999, false},
        {"unknown general", 50, 0, 999, false},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        GeneralManager store;
        if (one.grade > 0) store.SetSimpleGen(general(one.general, 1, one.grade));
        store.SetGenSoul(souls(one.general, one.souls));
        EXPECT_EQ(store.isSoulEnough(one.general), one.enough);
    }
}

TEST(Generals, SoulsComeAsTotalsOrAsGains) {
    GeneralManager store;
    store.SetGenSoulEx(souls(1, 5));
    store.SetGenSoulEx(souls(1, 3));
    EXPECT_EQ(store.soulCount(1), 8);
    store.SetGenSoul(souls(1, 3));
    EXPECT_EQ(store.GetGenSoul(1)->num(), 3);
    // A reply of 0 ends the entry even through the adding call, although 3 souls were stored.
    store.SetGenSoulEx(souls(1, 0));
    EXPECT_EQ(store.GetGenSoul(1), nullptr);
    EXPECT_EQ(store.soulCount(1), 0);
}

TEST(Generals, WhatWasHandedOutShowsLaterChanges) {
    GeneralManager store;
    VGenInfo info;
    info.set_genid(1);
    info.set_nextlevelneedexp(70);
    info.add_wearitemlist()->set_itemid(101);
    info.add_vtraininglist()->set_trainingtype(ETrainingType_2);
    store.SetSimpleGen(GeneralManager::genInforToSimpleGen(info));
    // The pointer is held through all later changes, so the store must update the general in place
    // and not put a new object there.
    const VSimpleGen* owned = store.GetSimpleGen(1);
    EXPECT_EQ(owned->nextlevelupexp(), 70);
    EXPECT_EQ(owned->wearitemlist(0).itemid(), 101);

    VTraining training;
    training.set_trainingtype(ETrainingType_2);
    training.set_traininglevel(6);
    store.updateSimpleGenTraining(1, training);
    // The general has no training of this type, so the update is ignored and none is added.
    training.set_trainingtype(ETrainingType_3);
    store.updateSimpleGenTraining(1, training);
    ASSERT_EQ(owned->vtraininglist_size(), 1);
    EXPECT_EQ(owned->vtraininglist(0).traininglevel(), 6);

    store.SetSimpleGen(general(1, 9, 1));
    EXPECT_EQ(owned->level(), 9);
    store.SetSimpleGen(VSimpleGen());  // what a reply without a general reads as
    EXPECT_EQ(store.GetSimpleGenMapSize(), 1);
}

TEST(Generals, ListsByCampAndRank) {
    readTables();
    GeneralManager store;
    store.SetSimpleGen(general(1, 5, 1));
    store.SetSimpleGen(general(2, 5, 2));
    store.SetSimpleGen(general(3, 5, 2));
    store.SetSimpleGen(general(60, 5, 2));  // without a row in the tables
    // 2 and 3 are equal in level and grade, which leaves the higher id to decide. General 60 has
    // no row, hence no camp.
    EXPECT_EQ(store.getGenIdsByCamp(2, 1), (std::vector{3, 2}));
    EXPECT_TRUE(store.getGenIdsByCamp(2, 6).empty());
    EXPECT_TRUE(store.comesBefore(2, 1));
    // Level outweighs grade: level 6 at grade 1 now precedes level 5 at grade 2.
    store.SetSimpleGen(general(1, 6, 1));
    EXPECT_TRUE(store.comesBefore(1, 2));
    EXPECT_FALSE(store.comesBefore(1, 40));
    VSimpleGen risen = general(2, 5, 2);
    risen.set_generaladvance(1);
    EXPECT_TRUE(CompareGetGen(&risen, store.GetSimpleGen(3))) << "lists look at the rank before the id";

    // Filters 0 and 1 list all four generals, even the one without a row.
    const size_t counts[] = {4, 4, 2, 0, 0, 1, 0};
    for (int filter = 0; filter <= 6; ++filter) {
        EXPECT_EQ(store.GetSimpleGenSort(filter).size(), counts[filter]) << filter;
    }
}

TEST(Generals, FormationKnowsWhoStands) {
    GeneralManager store;
    store.SetSimpleGen(general(1, 5, 1));
    VGeneralPos position;
    position.set_pos(EGeneralBattlePos_2);
    position.set_genid(1);
    store.SetGenPos(position);
    position.set_pos(EGeneralBattlePos_3);
    // Id 0 marks a place where nobody stands: it counts as a position, but not as an occupied one.
    position.set_genid(0);
    store.SetGenPos(position);
    EXPECT_EQ(store.GetGenPosMapSize(), 2);
    EXPECT_EQ(store.GetGenPosMapExistSize(), 1);
    std::map<int, VSimpleGen> standing;
    store.getRecruitGenOnPos(standing);
    ASSERT_EQ(standing.size(), 1u);
    EXPECT_EQ(standing[1].level(), 5);
}

// The marker keeps its answer between changes, so every kind of change must reach it.
TEST(Generals, MarkerFollowsEveryChange) {
    readTables();
    GameBagManager& bag = *GameBagManager::getIndance();
    // Equipment left from another test could light the marker.
    bag.removeAllItemToBag();
    GeneralManager store;
    EXPECT_FALSE(store.shouldGenTipShow());
    store.SetGenSoul(souls(1, 10));
    EXPECT_TRUE(store.shouldGenTipShow());
    // Once recruited, general 1 needs 30 souls for the next grade, and only 10 are stored.
    store.SetSimpleGen(general(1, 1, 1));
    EXPECT_FALSE(store.shouldGenTipShow());

    // The sword fits the general's equipment type, and slot 1 is still free.
    bag.addItemToBag(item(101, 4, 1), false);
    EXPECT_TRUE(store.shouldGenTipShow());
    VSimpleGen armed = general(1, 1, 1);
    *armed.add_wearitemlist() = item(201, 0, 1);  // a gem fills no slot
    store.SetSimpleGen(armed);
    EXPECT_TRUE(store.shouldGenTipShow());
    *armed.add_wearitemlist() = item(101, 0, 1);
    store.SetSimpleGen(armed);
    EXPECT_FALSE(store.shouldGenTipShow());

    // Item 104 belongs in slot 4, which the worn sword doesn't fill.
    bag.addItemToBag(item(104, 5, 1), false);
    EXPECT_TRUE(store.shouldGenTipShow());
    bag.removeItemToBag(5, 1, false);
    EXPECT_FALSE(store.shouldGenTipShow());
}

TEST(RuseSkills, ASlotShowsTheSkillOfTheHighestId) {
    // 12 is set after 14 in the same slot, so the highest id wins and not the latest skill.
    for (int id : {14, 12, 13}) {
        VRoleSkill skill;
        skill.set_skillid(id);
        skill.set_skilllv(id);
        skill.set_skillgirdindex(id == 13 ? 6 : 5);
        RuseSkills::setRuseSkill(skill);
    }
    EXPECT_EQ(RuseSkills::getCurrGridSkillId(5).skillid(), 14);
    // An empty slot and an unknown id yield a blank skill with zeros, not an error.
    EXPECT_EQ(RuseSkills::getCurrGridSkillId(4).skillid(), 0);
    EXPECT_EQ(RuseSkills::getSkillGrid(13), 6);
    EXPECT_EQ(RuseSkills::getRuseSkillInfoById(18).skilllv(), 0);
    EXPECT_EQ(RuseSkills::ruseSkillList().size(), 3u);
}
