/*
 * Walks through the bag, the forge, the strengthening panel and the combining screen and takes
 * pictures on the way. The bag is full and the numbers are long, which shows whether the labels
 * have room for them. The order of the taps matters, as each picture builds on the state the one
 * before has left. Each test ends by asking that nothing was logged.
 */
#include "items/bag/NewBackpackLayer.h"
#include "items/combine/NewCombindLayer.h"
#include "items/forge/NewForgeLayer.h"
#include "items/forge/NewStrongPanel.h"
#include "items_stage.h"
#include "LogLines.h"
#include "msg/KqMAdvanced.pb.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

class ItemsLook : public Look {
  protected:
    ItemsLook() {
        // Takes positions 1 to 6; the loop fills 7 to 40, the last open cell. The remainders vary
        // the gem: position 7 gets 40101 + 2 + 100 = 40203.
        ownGoods(reply);
        // Full of goods, and rich.
        for (int position = 7; position <= 40; ++position) {
            *reply.add_bagitemlist() = stackOf(position, 40101 + position % 5 + 100 * (position % 3), 99999);
        }
        reply.mutable_role()->set_coin(1987654321);
        for (VSimpleGen& general : *reply.mutable_simplegenlist()) {
            if (general.genid() != smith) continue;
            // These come after the blade, which stays piece 0.
            for (int piece : {10232, 10333, 10434}) {
                VItem& worn = *general.add_wearitemlist();
                // The assignment replaces the whole message, so the equipment values can only be
                // set after it.
                worn = stackOf(0, piece, 1, 20);
                worn.mutable_equipment()->set_equipmentvalue(12840);
                worn.mutable_equipment()->set_upneedcoin(98000);
            }
        }
        hub = enter();
    }
    void shootAfter(const char* button, const char* name) {
        tap(button);
        run(0.6);
        shoot(name);
    }
    // Closes a window and lets it go before the next tap, which might otherwise land on it.
    void leave(const char* button) {
        tap(button);
        run(0.3);
    }
    // As a member it exists before the constructor's body runs, so what is logged while entering
    // the town counts too.
    LogLines log;
    FinalMainLayer* hub;
};

}  // namespace

TEST_F(ItemsLook, OfTheBag) {
    hub->OnBackpack();
    run(1.5);
    shoot("bag");
    // The number is the position in the bag: 5 is the lance, 2 the food, which asks how many, and
    // 3 the pills, which ask for a general.
    shootAfter("Item_5", "bag-lance");
    shootAfter("Button_sell", "bag-question");
    leave("Button_Cancel");
    tap("Item_2");
    shootAfter("Button_use", "bag-how-many");
    leave("Button_ClosedPromt");
    tap("Item_3");
    shootAfter("Button_use", "bag-generals");
    leave("Button_ClosedGenExpPrompt");
    findScreen<NewBackpackLayer>()->OnShopGrid();
    run(0.5);
    shoot("bag-cells");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ItemsLook, OfTheForge) {
    hub->OnStrong();
    run(0.5);
    // Nothing is chosen yet, which is a state of its own worth a picture.
    shoot("forge-empty");
    findScreen<NewForgeLayer>()->beginWith(smith, 0);
    run(0.5);
    shoot("forge");
    shootAfter("Button_smelt", "forge-smelting");
    shootAfter("ImageView_needItem0", "forge-sources");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ItemsLook, OfThePanelAndCombining) {
    GameBagManager& bag = *GameBagManager::getIndance();
    // Fourteen different gems for positions 11 to 24: the first is 40101 with a count of 3, the
    // last 40101 + 3 + 200 = 40304 with a count of 16.
    for (int gem = 0; gem < 14; ++gem)
        bag.addItemToBag(stackOf(11 + gem, 40101 + gem % 5 + 100 * (gem / 5), 3 + gem), true);
    // A copy is changed and only SetSimpleGen makes it count, so it has to be stored before the
    // panel is created.
    VSimpleGen general = *GeneralManager::getInstance()->GetSimpleGen(smith);
    VEquipment& piece = *general.mutable_wearitemlist(0)->mutable_equipment();
    piece.set_hole(1);
    VGem& gem = *piece.add_gemlist();
    gem.set_itemid(40203);
    gem.set_level(3);
    gem.set_gemaddname("防禦");
    gem.set_gemvalue(180);
    GeneralManager::getInstance()->SetSimpleGen(general);

    hub->addChild(NewStrongPanel::create(EEqupType_1, smith), 2);
    run(0.5);
    shoot("strengthen-panel");
    leave("Button_Close");

    // A blade at level 40 in the bag, so that the choice of pieces has one to offer.
    bag.addItemToBag(stackOf(30, blade, 1, 40), true);
    hub->addChild(NewCombindLayer::create(), 2);
    run(0.5);
    shoot("combining-empty");
    shootAfter("ImageView_gz", "combining-recipes");
    shootAfter("Button_ok", "combining-recipe");
    shootAfter("ImageView_mainMaterialBG", "combining-pieces");
    shootAfter("ImageView_equip0", "combining-piece");
    bag.addItemToBag(stackOf(31, 50032, 12345), true);
    findScreen<NewCombindLayer>()->updateCombindUI(combindTool);
    tap("ImageView_gz");
    run(0.6);
    shootAfter("Button_ok", "combining-tools");
    tap("Button_gem");
    tap("ImageView_gz");
    run(0.6);
    shootAfter("Button_ok", "combining-gems");
    tap("Button_combind");
    // The reply is made up and names 40103 whichever recipe was marked, as only the picture of a
    // result matters.
    RespItemAdvancedMsg made;
    *made.add_itemlist() = stackOf(40, 40103, 1);
    tell("ReqItemAdvancedMsg", made);
    run(0.6);
    shoot("combining-result");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
