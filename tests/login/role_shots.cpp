// Pictures of the screens between the tap to start and the first battle; they lie in the build folder, in
// shots/.
#include "Camera.h"
#include "login/AccountRecordManager.h"
#include "login/GameCutScene.h"
#include "login_stage.h"
#include "LogLines.h"

using namespace engine;

namespace {

// The shoot declared here would hide the one of Camera, so that one is brought in by name and both
// can be called.
class Shots : public LoginStage, public Camera {
  protected:
    using Camera::shoot;
    // What shows after the screen has opened; then it goes.
    void shoot(const std::string& name, void (FianalLoginScene::*add)(), const char* screen) {
        (scene()->*add)();
        // Half a second lets the layer finish its opening. The screen's name must be the one it is
        // registered under, since the layer is fetched by it and removed without a check.
        run(0.5);
        shoot(name);
        GamePlayer::GetPlayer()->GetRegisterLayer(screen)->removeFromParent();
        run(0.1);
    }
};

TEST_F(Shots, OfAccountsAndTheNewRole) {
    // Collects log lines from here on, so it must stand before the first screen is opened.
    LogLines log;
    // The records move up when one is removed, so taking the first until there is none empties the
    // list. The newcomer's picture needs that.
    while (AccountRecordManager::getIndance()->getOneAccountRecord(0)) {
        AccountRecordManager::getIndance()->removeOneAccountRecord(0);
    }
    scene()->AddAcountManagerLayer();
    run(0.5);
    shoot("account-newcomer");
    GamePlayer::GetPlayer()->GetRegisterLayer("FinalAcountManagerLayer")->removeFromParent();
    // Names of quite different lengths and scripts, the last far longer than usual, show how the
    // list copes with them.
    for (const char* name : {"zhaoyun", "guest1000", "kongming@longzhong",
                             "臥龍崗上散淡的人憑陰陽如反掌保定乾坤先帝爺下南陽御駕三請"}) {
        AccountRecordManager::getIndance()->addOneAccountRecord(name, "secret");
    }
    scene()->AddAcountManagerLayer();
    run(0.5);
    shoot("account");
    // The buttons for removing a record belong to the opened list, so this tap must come before
    // Button_RemoveNameRecord2.
    tap("Button_AccountList");
    run(0.5);
    shoot("account-list");
    tap("Button_RemoveNameRecord2");
    run(0.5);
    shoot("account-delete");
    GamePlayer::GetPlayer()->GetRegisterLayer("FinalAcountManagerLayer")->removeFromParent();

    // The platform's lists, as long as the practice server makes them.
    const std::string name = "guest1000";
    server.order("role");
    scene()->AddAcountManagerLayer();
    run(0.5);
    tap("Button_OneKey");
    ASSERT_TRUE(opens("FinalLoginEnterLayer"));
    settle();
    // Leaves tips of the login the time to go, so that they aren't in the picture.
    run(4);
    scene()->AddCenterInletLayer();
    settle();
    shoot("entry");
    GamePlayer::GetPlayer()->GetRegisterLayer("FinalLoginCenterInletLayer")->removeFromParent();
    tap("ImageView_ClickSelectService");
    ASSERT_TRUE(opens("NewVersionChoseZone"));
    run(0.5);
    shoot("zones");
    GamePlayer::GetPlayer()->GetRegisterLayer("NewVersionChoseZone")->removeFromParent();
    server.order("forget");

    // The screens that follow are opened directly, without a login, so the account they show is
    // set by hand, again a very long one.
    GamePlayer::GetPlayer()->m_strAccount = "臥龍崗上散淡的人憑陰陽如反掌保定乾坤先帝爺下南陽御駕三請";
    shoot("register", &FianalLoginScene::AddRegistAcountLayer, "FinalRegistAcountLayer");
    // The same screen once for each identity, as centre0, centre1 and centre2.
    for (int identity : {0, 1, 2}) {
        GamePlayer::GetPlayer()->m_iIdentity = identity;
        shoot("centre" + std::to_string(identity), &FianalLoginScene::AddGameCenterLayer,
              "NewGameCenterLayer");
    }
    shoot("centre-bind", &FianalLoginScene::AddGameCenterBind, "NewGameCenterBind");
    shoot("centre-data", &FianalLoginScene::AddGameCenterData, "NewGameCenterData");
    shoot("centre-password", &FianalLoginScene::AddGameCenterPwd, "NewGameCenterPwd");

    // The name layer asks the game server for a name. No zone was entered in this round, so the
    // connection is made here.
    ASSERT_TRUE(MessageUtil::getInstance()->conn("127.0.0.1", server.game));
    scene()->AddNameLayer();
    run(0.5);
    // Waits for the random name, so that the picture shows the box filled.
    settle();
    shoot("name");
    GamePlayer::GetPlayer()->GetRegisterLayer("FinalLoginNameLayer")->removeFromParent();

    scene()->AddInitGeneralLayer();
    run(0.5);
    shoot("general");
    tap("ImageView_Center");
    run(0.1);
    shoot("general-chosen");

    scene()->ShowCutScene();
    // Six pictures 1.7 seconds apart end at 10.2 seconds, while the story is still running.
    for (int i = 1; i <= 6; ++i) {
        run(1.7);
        shoot("story" + std::to_string(i));
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});  // nothing that a screen looks for is missing
}

}  // namespace
