/*
 * Walks through the beginner's guide from the town to the start of the first battle, and then
 * through the later visit at which a third general joins, with a picture of each step. The helper
 * follow completes one step and leaves the guide at the next, so the calls have to keep the
 * guide's own order. Setting the index by a key jumps to where a section begins.
 */
#include "campaign_stage.h"
#include "core/guide/NewGuideManager.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMShowGenPos.pb.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

class CampaignGuide : public Look {
  protected:
    // The step shows, and lets the player touch nothing but the way on.
    void follow(const char* name, const char* control) {
        run(2.1);
        ASSERT_TRUE(isOpen("SecondGuideLayer_2")) << name;
        shoot(name);
        const int step = guide->getNewbieGuideIndex();
        // Buttons that the present screen doesn't have are left out. The others are tapped, and
        // the step may not change by it.
        for (const char* other : {"Button_Close", "Button_close", "Button_Legend"}) {
            if (find(other)) tap(other);
        }
        EXPECT_EQ(guide->getNewbieGuideIndex(), step) << "all else is covered";
        tap(control);
        // Exactly one further: a tap that skipped a step would fail here.
        EXPECT_EQ(guide->getNewbieGuideIndex(), step + 1) << control;
        ComLoadingLayer::RespNetworking(0);
    }
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
};

}  // namespace

TEST_F(CampaignGuide, LeadsIntoTheFirstBattle) {
    winUpTo(0);
    enter();
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Click_campaign1"));
    follow("guide-town", "Panel_Frame_6");
    follow("guide-stage", "Button_House");
    follow("guide-map", "Button_Attack");
    // Three generals are there but one is placed, so the guide has a second one to point at.
    RespShowGeneralPosMsg saved;
    for (int id = 1; id <= 3; ++id) saved.add_gencombatpowerlist()->set_genid(id);
    saved.add_genposlist()->set_genid(1);
    saved.mutable_genposlist(0)->set_pos(EGeneralBattlePos_1);
    tell("ReqShowGeneralPosMsg", saved);
    follow("guide-lineup", "GeneralsList_2");
    follow("guide-start", "Button_start");

    // The next time a third one joins them.
    player->GetRegisterLayer("NewAttackTipsLayer")->removeFromParent();
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Manoeuvering_interface2"));
    follow("guide-third", "GeneralsList_3");
    follow("guide-fates", "Button_fatelist");
    follow("guide-start-again", "Button_start");

    // All stand already: nothing to point at, and nothing is held back.
    player->GetRegisterLayer("NewAttackTipsLayer")->removeFromParent();
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Manoeuvering_interface2"));
    tap("Button_generallist");
    run(1);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("first_battle1"));
    run(1);
    EXPECT_FALSE(isOpen("SecondGuideLayer_2")) << "its stage lies below the lineup";
    // Ends the guide, so that it doesn't go on into the next test.
    guide->finish();
}
