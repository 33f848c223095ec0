/*
 * Takes pictures of the town and of four guide steps with shoot(). The log is opened before
 * enter(), so a line logged while the town opens fails the test just like one logged while
 * drawing.
 */
#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "LogLines.h"
#include "look_stage.h"
#include "main/MainLayerAniManager.h"

using namespace engine;

TEST_F(Look, OfTheTown) {
    LogLines log;
    // The name and VIP level go into the reply, so the header has them from the first frame.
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

TEST_F(Look, OfTheGuide) {
    LogLines log;
    enter();
    auto guide = NewGuideManager::getNewGuideManager();
    for (const char* step : {"Click_pub", "Open_generals1", "Click_campaign1", "Open_RoleSkill"}) {
        guide->setNewbieGuideIndex(guide->getGuildIdForKey(step));
        ComLoadingLayer::RespNetworking(0);  // the last step was reported
        // Longer than the two seconds for which buildings rest after a screen has opened.
        run(2.5);
        shoot(std::string("guide-") + step);
        GameApi::removeGuide();
    }
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
