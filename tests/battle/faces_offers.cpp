// What a battle can show that no button of its own asks for.
#include "battle/Flight_Pk.h"
#include "Camera.h"
#include "data/TextRows.h"
#include "engine/ui/Button.h"
#include "faces_stage.h"
#include "items/GameBagManager.h"
#include "stores/requests.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// Layers and questions that no tap on the battle opens are brought up by direct calls, on the
// director's scene or through the hud. Taps then answer them, and the requests sent, the pause and
// the time scale show the result.
class Offers : public Faces {
  protected:
    Camera camera;
};

TEST_F(Offers, TheArmiesFaceEachOtherUntilATap) {
    start(BATTLE_TOWER);
    auto versus = Flight_Pk::create(battle->armies());
    director::runningScene()->addChild(versus, 5);
    const auto tapIt = [] { touch::began(0, {640, 300}), touch::ended(0, {640, 300}); };
    field.run(1);
    tapIt();  // they are still coming
    field.run(2);
    // The tap after one second came too early and must leave the layer open; the same tap at three
    // seconds closes it.
    EXPECT_TRUE(isOpen("Flight_Pk"));
    camera.shoot("versus");
    tapIt();
    field.run(1);
    EXPECT_FALSE(isOpen("Flight_Pk"));
}

TEST_F(Offers, HelpCostsAnOrderOrGold) {
    start(BATTLE_TOWER);
    Requests server;
    const int command = CLoadXml::GetXml()->GetMsgCmdByReq("ReqReinforcementMsg")->data1;
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    role->set_gold(4);
    hud->onHelpAmry();  // they are still marching
    EXPECT_FALSE(find("Button_Sure"));

    fight();
    hud->onHelpAmry();
    EXPECT_TRUE(director::isPaused());
    camera.shoot("battle-help");
    tap("Button_Cancel");
    EXPECT_FALSE(find("Button_Sure"));
    hud->onHelpAmry();
    tap("Button_Sure");
    EXPECT_TRUE(find("Button_Sure"));  // too poor
    EXPECT_TRUE(server.nothingMore());
    // Help costs 5 gold: with 4 the question stayed open and nothing was sent.
    role->set_gold(5);
    tap("Button_Sure");
    EXPECT_FALSE(director::isPaused());
    EXPECT_TRUE(server.got(command, ""));

    VItem order;
    order.set_itemid(50020), order.set_num(1), order.set_pos(77);
    GameBagManager::getIndance()->addItemToBag(order, false);
    // With an order in the bag the request goes out at once, without a tap on a question.
    hud->onHelpAmry();
    EXPECT_TRUE(server.got(command, ""));
    // The bag outlives this test, so the order is taken out again through its position 77.
    GameBagManager::getIndance()->setItemNumToBag(77, 0, false);
}

TEST_F(Offers, DoubleSpeedEndsWithTheBattle) {
    start(BATTLE_TOWER);
    auto button = Button::create();
    button->setName("FlightAddSpeed");
    hud->onSpeedFlight(button);
    EXPECT_EQ(director::timeScale(), 2);
    hud->onSpeedFlight(button);
    EXPECT_EQ(director::timeScale(), 1);
    hud->onSpeedFlight(button);
    director::replaceScene(Scene::create());
    // The new scene takes over in the next step, and a step of 0 lets no time pass. The speed was
    // left at 2 by the third call.
    director::step(0);
    EXPECT_EQ(director::timeScale(), 1);
}
