/*
 * Takes a picture of each screen the core can put over the game: offline, kicked off, level gained
 * and waiting. They come one after another in a single test, each closed and given time to vanish
 * before the next, so that none shows up in another's picture. The log is collected from the start
 * and must be empty at the end.
 */
#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/net/MessageUtil.h"
#include "core/NewKickoffErrorLayer.h"
#include "core/NewLevelUpInfo.h"
#include "core/NewOfflineErrorLayer.h"
#include "LogLines.h"
#include "shots_stage.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

class Shots : public ShotsStage {
  protected:
    Shots() {
        tables.write(44, row({"325", "0", "與伺服器的連線已經中斷"}));
        tables.write(166, row({"10", "open_pub.png", "酒館開張：可以招募武將了"}));
        CLoadXml::GetXml()->LoadTablesXml();
    }
};

}  // namespace

TEST_F(Shots, OfTheCore) {
    LogLines log;
    MessageUtil::getInstance()->netTimeOut();
    run(1);
    shoot("offline");
    findScreen<NewOfflineErrorLayer>()->OnClose();
    run(3);

    NewKickoffErrorLayer::create(NewKickoffErrorLayer::Reason::expired);
    GameApi::SendError("糧草不足");
    GameApi::SendError("這位武將還沒有學會這項技能，先到演武場練兵吧");
    run(1);
    shoot("kickoff");
    findScreen<NewKickoffErrorLayer>()->OnClose();
    run(3);

    VRole* role = GamePlayer::GetPlayer()->GetRole();
    // The role is at its new level before the popup is made, and 10 is also the id of the row in
    // table 166.
    role->set_level(10);
    role->set_energy(58);
    role->set_maxenergy(64);
    scene->addChild(NewLevelUpInfo::create(9, 46, 62));
    run(1.5);
    shoot("level");
    findScreen<NewLevelUpInfo>()->close();
    run(0.5);
    EXPECT_FALSE(isOpen("NewLevelUpInfo"));

    ComLoadingLayer::ReqNetworking(900);
    run(1);
    shoot("waiting");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
