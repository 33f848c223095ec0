#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "data/TableFolder.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "GameLogic/NewVersionGame/main/MainLayerAniManager.h"
#include "town_stage.h"

using namespace engine;

namespace {

// The town on every shape of screen; the pictures lie in the build folder, in shots/.
class Look : public TownStage, public testing::WithParamInterface<Size> {
  protected:
    Look() : surface(width(), height()) { Application::surfaceChanged(width(), height()); }
    static void shoot(const std::string& name) {
        director::draw();
        files::createFolder(PACK_DIR "/../shots");
        const std::string file = PACK_DIR "/../shots/" + name + "-" + std::to_string(width()) + ".png";
        EXPECT_TRUE(writePng(file, readFrame()));
    }

  private:
    static int width() { return static_cast<int>(GetParam().width); }
    static int height() { return static_cast<int>(GetParam().height); }
    OffscreenSurface surface;
};

}  // namespace

TEST_P(Look, OfTheTown) {
    LogLines log;
    reply.mutable_role()->set_name("西涼鐵騎大將軍");
    reply.mutable_role()->set_viplevel(12);
    FinalMainLayer* hub = enter();
    ASSERT_TRUE(hub);
    auto markers = MainLayerAniManager::getMainLayerAniManager();
    for (MainUI slot : {MAIN_UI_SIGN_IN, MAIN_UI_TASK, MAIN_UI_RECRUIT, MAIN_UI_KOMING})
        markers->setMainTipShow(slot, true);
    run(1);
    shoot("town");
    touch::began(0, middleOf("Panel_3"));
    run(0.1);
    shoot("energy");
    touch::ended(0, {});
    hub->popUpVipLevelBox(2, 3);
    run(1.5);
    shoot("vip");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_P(Look, OfTheGuide) {
    LogLines log;
    enter();
    auto guide = NewGuideManager::getNewGuideManager();
    for (int step = 1; step <= 4; ++step) {
        guide->setNewbieGuideIndex(step);
        run(2.5);
        shoot("guide" + std::to_string(step));
        GameApi::removeGuide();
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

INSTANTIATE_TEST_SUITE_P(Sizes, Look, testing::Values(Size{1280, 720}, Size{960, 720}, Size{1600, 720}),
                         [](auto& size) { return std::to_string(static_cast<int>(size.param.width)); });
