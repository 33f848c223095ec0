/*
 * Checks the windows that describe an item. GameTipsManager makes one from an id for an item that
 * is merely offered, and one from a stack for an item that is owned. The expected texts come from
 * the item table and the bag manager where the stack does not give them. A last test shows two
 * tips and wants the log to stay empty.
 */
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "items/GameTipsManager.h"
#include "items/NewEquipTipLayer.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

constexpr int bow = 10321, key = 50001, unknown = 999999;

class ItemTips : public TownStage {
  protected:
    // Gives the first item of the type that the table yields, since any of the kind will do, or
    // null if there is none.
    static const VItemData* definition(int type) {
        for (const auto& [id, item] : GameBagManager::getIndance()->getVItemData()) {
            if (item.itemType == type) return &item;
        }
        return nullptr;
    }
    GameTipsManager* tips = GameTipsManager::getTipsManager();
    FinalMainLayer* hub = enter();
};

class ItemTipsLook : public HubLook {};

}  // namespace

TEST_F(ItemTips, EquipmentShowsItsValue) {
    GameBagManager* bag = GameBagManager::getIndance();
    const VItemData* item = bag->getOneVItemData(bow);
    ASSERT_TRUE(item);
    auto offered = tips->getItemTipsLayer(bow);
    offered->setMidPosition();
    EXPECT_EQ(offered->position(), (Vec2{440, 260}));
    hub->addChild(offered, 2);
    EXPECT_EQ(textOf("Label_EquipName"), item->name);
    // An offered piece has no value of its own, so it is worked out from the table and shown with
    // a plus. The owned one further down shows the 345 of its stack without a plus.
    const int value = bag->getPropertyValue(0, item->genType, item->equipType, item->quality);
    EXPECT_GT(value, 0);
    EXPECT_EQ(textOf("Label_BasicNum"), "+" + std::to_string(value));
    EXPECT_EQ(textOf("Label_basic"), "攻擊");
    EXPECT_EQ(textOf("Label_Job"), "弩兵");
    run(0.3);
    // The touch closes the tip. It must be gone before the second one opens, as both have a
    // Label_BasicNum.
    touch::began(0, {640, 600});
    touch::ended(0, {640, 600});
    run(0.3);
    EXPECT_FALSE(isOpen("NewEquipTipLayer"));

    VItem owned;
    owned.set_itemid(bow);
    owned.mutable_equipment()->set_equipmentvalue(345);
    hub->addChild(tips->getGenItemsTipsLayer(owned), 2);
    EXPECT_EQ(textOf("Label_BasicNum"), "345");
}

TEST_F(ItemTips, EveryKindHasItsOwn) {
    const struct {
        int type;
        // Null where an owned stack gets no tip, as for type 3, which still has one when it is
        // offered.
        const char* ofOwned;
    } kinds[] = {{1, "NewEquipTipLayer"},     {2, "NewItemAwardTipLayer"}, {3, nullptr},
                 {4, "NewItemAwardTipLayer"}, {5, "NewItemAwardTipLayer"}, {6, "NewItemAwardTipLayer"}};
    for (auto [type, ofOwned] : kinds) {
        SCOPED_TRACE(type);
        const VItemData* item = definition(type);
        ASSERT_TRUE(item);
        VItem stack;
        stack.set_itemid(item->itemId);
        auto tip = tips->getGenItemsTipsLayer(stack);
        // Stops here if a tip is missing or one too many, so that names are compared only where
        // both sides have one.
        ASSERT_EQ(tip.get() != nullptr, ofOwned != nullptr);
        EXPECT_TRUE(!tip || tip->name() == ofOwned);

        auto offered = tips->getItemTipsLayer(item->itemId);
        ASSERT_TRUE(offered);
        // Only equipment has a number to show; the other kinds hide the label.
        EXPECT_EQ(offered->find("Label_BasicNum")->isVisible(), type == 1);
    }
    // An id without a definition gives no tip either way, so callers must be ready for an empty
    // result.
    VItem gone;
    gone.set_itemid(unknown);
    EXPECT_FALSE(tips->getItemTipsLayer(unknown));
    EXPECT_FALSE(tips->getGenItemsTipsLayer(gone));
}

TEST_F(ItemTipsLook, OfEachKind) {
    for (int item : {10521, 50001}) {
        auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(item);
        tip->setMidPosition();
        show(tip, item == 50001 ? "tip-key" : "tip-bow");
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
