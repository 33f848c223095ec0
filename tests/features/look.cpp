#include "town/look_stage.h"

#include "data/TableFolder.h"
#include "GameLogic/NewVersionGame/items/GameTipsManager.h"
#include "GameLogic/NewVersionGame/items/NewEquipTipLayer.h"

using namespace engine;

namespace {

class FeatureLook : public Look {
  protected:
    void show(Ref<Node> screen, const char* name) {
        const std::string registered = screen->name();
        hub->addChild(screen, 2);
        run(0.5);
        shoot(name);
        screen->removeFromParent();
    }
    LogLines log;
    FinalMainLayer* hub = enter();
};

}  // namespace

TEST_P(FeatureLook, OfItemTips) {
    for (int item : {10521, 50001}) {
        auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(item);
        tip->setMidPosition();
        show(tip, item == 50001 ? "tip-key" : "tip-bow");
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

INSTANTIATE_TEST_SUITE_P(Sizes, FeatureLook, everyShape, sizeName);
