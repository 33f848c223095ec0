/*
 * Checks how the bag keeps its stacks and what the campaign tells about stages, both against small
 * fixed tables. The bag is one shared object that the fixture empties before each test; the
 * campaign tests build managers of their own. Materials are stored apart from other items, and the
 * bool of the getters and removing calls chooses between the two: true means materials.
 */
#include <gtest/gtest.h>

#include "battle/GameHurdleManager.h"
#include "data/ItemRows.h"
#include "game_tables.h"
#include "items/GameBagManager.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVItem.pb.h"

namespace {

constexpr int sword = 101, armour = 102, gem = 201, material = 301, unknown = 999;

VItem item(int itemId, int position, int num) {
    VItem item;
    item.set_itemid(itemId);
    item.set_pos(position);
    item.set_num(num);
    return item;
}

// The game's bag, emptied: what items are comes from the tables.
class Bag : public testing::Test {
  protected:
    Bag() {
        readTables();
        bag.removeAllItemToBag();
    }
    GameBagManager& bag = *GameBagManager::getIndance();
};

}  // namespace

TEST_F(Bag, RepliesUpdateStacks) {
    enum Way { TOTAL, REPLACE, GAINED };
    struct Case {
        const char* name;
        Way way;
        VItem sent;
        int itemId, num;  // of the stack at position 7 afterwards; itemId 0: none
    };
    // Each case starts with five gems at position 7. A total overwrites the number, a gain adds to
    // it: 5 + 2 is 7, and 5 - 8 stays as -3 instead of ending the stack. A total of 0 removes the
    // stack, whereas replacing it with 0 leaves an empty one.
    const Case cases[] = {
        {"new total", TOTAL, item(gem, 7, 9), gem, 9},
        {"used up", TOTAL, item(gem, 7, 0), 0, 0},
        {"gained", GAINED, item(gem, 7, 2), gem, 7},
        {"lost more than there was", GAINED, item(gem, 7, -8), gem, -3},
        {"other item at the position", TOTAL, item(sword, 7, 1), sword, 1},
        {"other item gained at the position", GAINED, item(sword, 7, 1), sword, 1},
        {"replaced whole", REPLACE, item(gem, 7, 0), gem, 0},
        {"without a definition", TOTAL, item(unknown, 7, 3), gem, 5},
        {"a material lies elsewhere", TOTAL, item(material, 7, 3), gem, 5},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        bag.removeAllItemToBag();
        bag.addItemToBag(item(gem, 7, 5), false);
        if (one.way == GAINED) {
            bag.addItemToBagEx(one.sent);
        } else {
            bag.addItemToBag(one.sent, one.way == REPLACE);
        }
        const VItem* stack = bag.getOneItemToBag(7, false);
        EXPECT_EQ(stack ? stack->itemid() : 0, one.itemId);
        EXPECT_EQ(stack ? stack->num() : 0, one.num);
        // A material sent for position 7 lands in its own store, so the gems at the same number
        // stay untouched.
        EXPECT_EQ(bag.getOneItemToBag(7, true) != nullptr, one.sent.itemid() == material);
    }
}

TEST_F(Bag, TotalsKeepTheDetailsOfEquipment) {
    VItem strengthened = item(sword, 1, 1);
    strengthened.mutable_equipment()->set_stronglevel(8);
    strengthened.mutable_equipment()->add_gemlist()->set_itemid(gem);
    bag.addItemToBag(strengthened, false);
    // A total without equipment data keeps the stored level and gems; with true, as further down,
    // the whole item is replaced and level 8 is lost.
    bag.addItemToBag(item(sword, 1, 2), false);
    EXPECT_EQ(bag.getOneItemToBag(1, false)->equipment().stronglevel(), 8);
    EXPECT_EQ(bag.getMosaicGem(1, false)[0].itemid(), gem);
    EXPECT_TRUE(bag.getMosaicGem(2, false).empty());
    bag.addItemToBag(item(sword, 1, 2), true);
    EXPECT_EQ(bag.getOneItemToBag(1, false)->equipment().stronglevel(), 0);
}

TEST_F(Bag, CountsAndTakesByPosition) {
    for (int position : {7, 3}) bag.addItemToBag(item(material, position, position), false);
    bag.addItemToBag(item(sword, 3, 1), false);
    bag.addItemToBag(item(armour, 4, 1), false);
    EXPECT_EQ(bag.getItemTotalNumById(material), 10);
    EXPECT_EQ(bag.getCanStackItemPos(material), 3);
    EXPECT_EQ(bag.getEqupPosForBag(material), -1);
    // Sword and armour share equipment type 1 and differ in slot, 1 and 2. The arguments are
    // therefore slot, then type: the other way round the second call would find the armour.
    EXPECT_EQ(bag.getEquiItemFromBag(1, 1).size(), 1u);
    EXPECT_EQ(bag.getEquiItemFromBag(1, 2).size(), 0u);

    // 7 - 6 leaves 1, and with the 3 at the other position that makes 4.
    bag.removeItemToBag(7, 6, true);
    EXPECT_EQ(bag.countItemNumToBag(material, true), 4);
    bag.removeItemToBag(7, 1, true);
    bag.setItemNumToBag(3, 0, true);
    // Position 50 is empty, and setting a number there creates no stack.
    bag.setItemNumToBag(50, 5, true);
    EXPECT_TRUE(bag.getItemToBag(true).empty());
    EXPECT_EQ(bag.getItemToBag(false).size(), 2u);
}

TEST_F(Bag, EquipmentValuesOutsideTheTablesAreZero) {
    EXPECT_EQ(bag.GetEquipStrongMaxLv(), 10);
    // Row 4 holds 100 + 4 in the column that these arguments select. Level 12 is the first without
    // a row.
    EXPECT_EQ(bag.getPropertyValue(4, 1, 3, 2), 104);
    const int outside[][4] = {{12, 1, 3, 2}, {4, 0, 3, 2}, {4, 6, 3, 2},
                              {4, 1, 5, 2},  {4, 1, 0, 2}, {4, 1, 4, 6}};
    for (const auto& [level, generalType, equipType, quality] : outside) {
        EXPECT_EQ(bag.getPropertyValue(level, generalType, equipType, quality), 0);
    }
}

TEST(Campaign, StagesTellWhatTheyDrop) {
    readTables();
    GameHurdleManager campaign;
    // The table's text for this stage is 101_2_10000,201_1_5000: item, count and chance of each
    // reward.
    auto rewards = campaign.getRewardItemData(1101);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].item->name, "item 101");
    EXPECT_EQ(rewards[0].count, 2);
    EXPECT_EQ(rewards[1].chance, 5000);
    EXPECT_EQ(campaign.getRewardItemData(9001).size(), 1u) << "an item that nobody knows can't be shown";
    EXPECT_TRUE(campaign.getRewardItemData(5).empty());

    // Stages 1102 and 9001 drop the sword too, but as their second reward.
    auto swords = campaign.getRewardEquipHurdlIdByEquipId(sword);
    ASSERT_EQ(swords.size(), 1u) << "only the main reward counts";
    EXPECT_EQ(swords[0].hurdleName, "stage 1101");
    EXPECT_EQ(swords[0].mapName, "first map");
    EXPECT_EQ(swords[0].source, RewardSoulData::CAMPAIGN);

    // Stage 1102 gives these souls with a chance of 5000, stage 9001 with 10000, so only the
    // latter is listed.
    auto souls = campaign.getRewardSoulData(7);
    ASSERT_EQ(souls.size(), 1u) << "only what is certain counts";
    EXPECT_EQ(souls[0].hurdleId, 9001);
    EXPECT_EQ(souls[0].mapName, "the altar");
    EXPECT_EQ(souls[0].source, RewardSoulData::ELSEWHERE);
}

TEST(Campaign, StarsOfAChapter) {
    GameHurdleManager campaign;
    EXPECT_EQ(campaign.getCurHurdleId(), 0);
    for (int id : {1101, 1102, 1201}) {
        VHurdle hurdle;
        hurdle.set_hurdleid(id);
        hurdle.set_star(2);
        campaign.addPassHurdle(hurdle);
        // Passing a stage again replaces its stars: 1101 and 1102 give 3 + 3 = 6, where adding up
        // would give 10, and 1201 lies outside the range.
        hurdle.set_star(3);
        campaign.addPassHurdle(hurdle);
    }
    EXPECT_EQ(campaign.getStarNum(1101, 1110), 6);
    EXPECT_EQ(campaign.getStarNum(1110, 1101), 0);
    EXPECT_EQ(campaign.getCurHurdleId(), 1201);
    EXPECT_EQ(campaign.getPassVHurdle(1103), nullptr);
}
