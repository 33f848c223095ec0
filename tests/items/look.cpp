#include "data/TableFolder.h"
#include "GameLogic/NewVersionGame/items/bag/NewBackpackLayer.h"
#include "GameLogic/NewVersionGame/items/forge/NewForgeLayer.h"
#include "items_stage.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

class ItemsLook : public Look {
  protected:
    ItemsLook() {
        ownGoods(reply);
        hub = enter();
    }
    void shootAfter(const char* button, const char* name) {
        tap(button);
        run(0.6);
        shoot(name);
    }
    void leave(const char* button) {
        tap(button);
        run(0.3);
    }
    LogLines log;
    FinalMainLayer* hub;
};

}  // namespace

TEST_P(ItemsLook, OfTheBag) {
    hub->OnBackpack();
    run(1.5);
    shoot("bag");
    shootAfter("Item_5", "bag-lance");
    shootAfter("Button_sell", "bag-question");
    leave("Button_Cancel");
    tap("Item_2");
    shootAfter("Button_use", "bag-how-many");
    leave("Button_ClosedPromt");
    tap("Item_3");
    shootAfter("Button_use", "bag-generals");
    leave("Button_ClosedGenExpPrompt");
    findScreen<NewBackpackLayer>("NewBackpackLayer")->OnShopGrid();
    run(0.5);
    shoot("bag-cells");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_P(ItemsLook, OfTheForge) {
    hub->OnStrong();
    run(0.5);
    shoot("forge-empty");
    findScreen<NewForgeLayer>("NewForgeLayer")->beginWith(smith, 0);
    run(0.5);
    shoot("forge");
    shootAfter("Button_smelt", "forge-smelting");
    shootAfter("ImageView_needItem0", "forge-sources");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

INSTANTIATE_TEST_SUITE_P(Sizes, ItemsLook, everyShape, sizeName);
