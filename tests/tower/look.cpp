/*
 * Walks through the tower and the beast screens and takes pictures on the way, which are meant for
 * the eye: few things are checked. Each step shows or taps something, lets time run, and then
 * shoots. Replies are told by hand, partly without a request before them.
 */
#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "tower/NewTowerEnter.h"
#include "tower/NewTowerLayer.h"
#include "tower_replies.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

// Adds nothing to HubLook; the name of its own puts these tests into a suite of their own.
class TowerLook : public HubLook {};

}  // namespace

TEST_F(TowerLook, OfTheTower) {
    Town::open<NewTowerEnter>()->InitData(towerState(13, 2));
    run(0.8);
    shoot("tower-entrance");
    tap("ImageView_Tower");
    run(0.5);
    shoot("tower-boxes");
    close("NewTowerBoxReview");
    tap("Button_Enter");
    run(0.5);
    shoot("tower-floor");
    tap("Button_Reset");
    run(0.5);
    shoot("tower-reset");
    close("NewTowerResetAskLayer");

    tap("Button_Shop");
    RespOpenExquisteTowerShopMsg shop;
    for (int id : {1, 2, 6, 7, 8, 9}) {
        VGuildShopItem& offer = *shop.add_vguildshopitemlist();
        offer.set_itemid(id);
        // One offer is sold, so that both looks of a ware are on the picture.
        offer.set_isselled(id == 6);
    }
    shop.set_curexquisitecoin(420);
    shop.set_freshconsume(50);
    tell("ReqOpenExquisteTowerShopMsg", shop);
    run(0.5);
    shoot("tower-shop");
    close("NewTowerLayer");

    // Floor 15 is beaten while two boxes are open, so its own box, the third, still waits to be
    // tapped.
    Town::open<NewTowerLayer>()->InitData(towerState(15, 2, true));
    run(0.6);
    shoot("tower-box");
    RespOpenExquisiteTowerBoxMsg box;
    for (int id : {30002, 40102, 30021, 20052}) {
        VItem& item = *box.add_addvitem();
        item.set_itemid(id);
        item.set_num(10);
    }
    box.add_addvgensoul()->set_genid(11);
    box.mutable_addvgensoul(0)->set_num(5);
    tell("ReqOpenExquisiteTowerBoxMsg", box);
    run(0.5);
    shoot("tower-award");
    tap("Button_Ok");
    // 0.7 seconds after the tap the climb is still under way, and a second later it has ended.
    run(0.7);
    shoot("tower-climb");
    run(1);
    shoot("tower-climbed");
    close("NewTowerLayer");
    Town::open<NewTowerLayer>()->InitData(towerState(20, 3));
    run(0.6);
    shoot("tower-top");
    // Compared with an empty list instead of asking empty(), so that a failure prints the lines
    // themselves.
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(TowerLook, OfTheBeasts) {
    hub->OnAltar();
    run(0.5);
    shoot("altar");
    tap("Button_Exchange");
    run(0.5);
    shoot("altar-exchange");
    close("NewFourMatrix_Exchange");
    tap("Button_BaiHu");
    RespShowFourBeastDifficultyMsg difficulties;
    difficulties.set_maxdifficulty(1);
    difficulties.set_surplusbattletimes(3);
    difficulties.set_surplusbuytimes(2);
    tell("ReqShowFourBeastDifficultyMsg", difficulties);
    run(0.5);
    shoot("beast-levels");
    tap("Button_Buy");
    run(0.5);
    shoot("beast-times");
    close("NewFourMatrix_BuyTips");

    tell("ReqOpenFourBeastBattleMsg", beastState(213, false, false, 214));
    run(0.5);
    shoot("beast-stages");
    tap("Button_Reset");
    run(0.5);
    shoot("beast-reset");
    close("NewFourMatrix_Reset");
    tap("Button_Left");
    run(0.5);
    shoot("beast-back");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

// From the list of places that have what a general lacks.
TEST_F(TowerLook, OfTheWayToTheAltar) {
    auto guide = NewGuideManager::getNewGuideManager();
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("kingfight3"));
    hub->OnAltar();
    GameApi::TryDoGuide("kingfight3", false);
    ASSERT_TRUE(isOpen("SecondGuideLayer_2"));
    run(1.5);
    shoot("guide-altar");
    tap("Button_ZhuQue");
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    // The manager is not part of the fixture, so the guide is ended here and not left running.
    guide->finish();
}
