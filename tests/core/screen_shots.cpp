#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/net/MessageUtil.h"
#include "core/NewKickoffErrorLayer.h"
#include "core/NewLevelUpInfo.h"
#include "core/NewOfflineErrorLayer.h"
#include "core_stage.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/ui/ImageView.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// The core's popups on every shape of screen; the pictures lie in the build folder, in shots/.
class Shots : public CoreStage, public testing::WithParamInterface<Size> {
  protected:
    Shots() : surface(static_cast<int>(GetParam().width), static_cast<int>(GetParam().height)) {
        tables.write(44, row({"325", "0", "與伺服器的連線已經中斷"}));
        tables.write(166, row({"10", "open_pub.png", "酒館開張：可以招募武將了"}));
        CLoadXml::GetXml()->LoadTablesXml();
        Application::surfaceChanged(static_cast<int>(GetParam().width), static_cast<int>(GetParam().height));
        auto town = ImageView::create("kit/town-far.jpg");
        town->setPosition(director::visibleCentre());
        scene->addChild(town);
    }
    void shoot(const std::string& name) {
        director::draw();
        files::createFolder(PACK_DIR "/../shots");
        writePng(
            PACK_DIR "/../shots/" + name + "-" + std::to_string(static_cast<int>(GetParam().width)) + ".png",
            readFrame());
    }

    OffscreenSurface surface;
};

}  // namespace

TEST_P(Shots, OfTheCore) {
    LogLines log;
    MessageUtil::getInstance()->netTimeOut();
    run(1);
    shoot("offline");
    findScreen<NewOfflineErrorLayer>("NewOfflineErrorLayer")->OnClose();
    run(3);

    NewKickoffErrorLayer::create();
    GameApi::SendError("糧草不足");
    GameApi::SendError("這位武將還沒有學會這項技能，先到演武場練兵吧");
    run(1);
    shoot("kickoff");
    findScreen<NewKickoffErrorLayer>("NewKickoffErrorLayer")->OnClose();
    run(3);

    VRole* role = GamePlayer::GetPlayer()->GetRole();
    role->set_level(10);
    role->set_energy(58);
    role->set_maxenergy(64);
    scene->addChild(NewLevelUpInfo::create(9, 46, 62));
    run(1.5);
    shoot("level");
    findScreen<NewLevelUpInfo>("NewLevelUpInfo")->close();
    run(0.5);
    EXPECT_FALSE(isOpen("NewLevelUpInfo"));

    ComLoadingLayer::ReqNetworking(900);
    run(1);
    shoot("waiting");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

INSTANTIATE_TEST_SUITE_P(Sizes, Shots, testing::Values(Size{1280, 720}, Size{960, 720}, Size{1600, 720}),
                         [](auto& size) { return std::to_string(static_cast<int>(size.param.width)); });
