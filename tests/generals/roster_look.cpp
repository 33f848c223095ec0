/*
 * Walks through the generals' screens with a roster whose figures are fixed, taking a picture
 * after most steps, and checks when the guide over the equipment appears. The constructor fills
 * the reply and then enters the game; from there on the tests also play the server, telling
 * made-up answers where a screen waits for one. The runs in between give the screens time to open
 * and settle. The order of the steps matters, because a tap needs the screen that the steps before
 * it opened.
 */
#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/roster/FinalGeneralLayer.h"
#include "items/GameBagManager.h"
#include "LogLines.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMShowGeneralInfo.pb.h"
#include "msg/KqMUpAdvanceLv.pb.h"
#include "new_player.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

constexpr int guan = 2;

class RosterLook : public Look {
  protected:
    RosterLook() {
        // This changes the entry at index 1 and adds none, so the list must already hold at least
        // two generals.
        VSimpleGen& general = *reply.mutable_simplegenlist(1);
        general.set_genid(guan);
        general.set_level(42);
        general.set_exp(12000);
        general.set_nextlevelupexp(73080);
        general.set_quality(6);
        general.set_generaladvance(3);
        VItem& blade = *general.add_wearitemlist();
        blade.set_itemid(10431);
        blade.mutable_equipment()->set_stronglevel(12);
        blade.mutable_equipment()->set_hole(2);
        VGem& gem = *blade.mutable_equipment()->add_gemlist();
        gem.set_itemid(40103);
        gem.set_type(EGemType_1);
        gem.set_level(3);
        while (reply.simplegenlist_size() > 30) reply.mutable_simplegenlist()->RemoveLast();
        // Each stack gets a place derived from its id, 500 + 10131 = 10631 and 500 + 10231 =
        // 10731, so the two can't share one.
        for (int id : {10131, 10231}) {
            VItem& stack = *reply.add_bagitemlist();
            stack.set_pos(500 + id);
            stack.set_itemid(id);
            stack.set_num(1);
            stack.mutable_equipment()->set_stronglevel(3);
        }
        // Comes before enter(), so that the roster is built from this reply and not from what an
        // earlier test left in the store.
        forgetGenerals();
        hub = enter();
    }
    // Level, quality, advance and equipment are copied from the stored general, so the details
    // can't disagree with the list. The fighting figures and the skill are made up here. guan has
    // to be in the store by then, so this is called only after entering.
    void answerInfo() {
        RespShowGeneralInfoMsg info;
        VGenInfo& general = *info.mutable_general();
        const VSimpleGen& known = *GeneralManager::getInstance()->GetSimpleGen(guan);
        general.set_genid(guan);
        general.set_level(known.level());
        general.set_quality(known.quality());
        general.set_generaladvance(known.generaladvance());
        *general.mutable_wearitemlist() = known.wearitemlist();
        general.set_attack(2380);
        general.set_defend(1675);
        general.set_soldiernum(37250);
        general.set_crit(212);
        general.set_miss(300);
        general.set_hit(900);
        VSkill& skill = *general.add_skilllist();
        skill.set_skillid(guan);
        skill.set_skilllevel(11);
        tell("ReqShowGeneralInfoMsg", info);
        run(0.3);
    }
    LogLines log;
    FinalMainLayer* hub = nullptr;
};

}  // namespace

TEST_F(RosterLook, OfTheGeneralsScreen) {
    hub->OnGeneral();
    run(0.5);
    shoot("generals-list");
    tap("GenItem_2");
    run(0.1);
    answerInfo();
    shoot("generals-figures");
    tap("Button_DetailgenAt");
    answerInfo();
    shoot("generals-life");
    tap("Button_Skill");
    run(0.3);
    shoot("generals-skill");
    tap("ImageView_DetailItemK_1");
    run(0.3);
    shoot("generals-equipment");
    tap("ImageView_DetailItemK_3");
    run(0.3);
    shoot("generals-sources");
    tap("Button_SoulDetail");
    run(0.3);
    shoot("generals-souls");
    tap("Button_Advanced");
    run(0.5);
    shoot("generals-advance");
    run(0.1);
    run(0.4);
    RespUpAcvanceLvMsg risen;
    // Both sides begin with the same figures. The lines after the loop raise only the new side,
    // such as advance from 3 to 4 and attack from 2380 to 2510, while the speed stays at 190 on
    // both.
    for (VGenInfo* general : {risen.mutable_oldvgeninfo(), risen.mutable_newvgeninfo()}) {
        general->set_genid(guan);
        general->set_level(42);
        general->set_quality(6);
        general->set_generaladvance(3);
        general->set_attack(2380);
        general->set_defend(1675);
        general->set_soldiernum(37250);
        general->set_speed(190);
    }
    risen.mutable_newvgeninfo()->set_generaladvance(4);
    risen.mutable_newvgeninfo()->set_attack(2510);
    risen.mutable_newvgeninfo()->set_defend(1760);
    risen.mutable_newvgeninfo()->set_soldiernum(39400);
    *risen.mutable_simplegen() = *GeneralManager::getInstance()->GetSimpleGen(guan);
    tell("ReqUpAdvanceLvMsg", risen);
    run(1.5);
    shoot("generals-risen");
    // The next answer brings up a layer registered under the same name, so the first one has to go
    // before it.
    player->GetRegisterLayer("NewGeneralSmritiLayerEx")->removeFromParent();
    RespRecruitSoulMsg better;
    better.set_soultype(RespRecruitSoulMsg::SOUL_SMRITI);
    *better.mutable_voldgen() = risen.oldvgeninfo();
    *better.mutable_vnewgen() = risen.newvgeninfo();
    // The copy came with quality 6 and advance 4. Now the quality rises to 7, and the advance goes
    // back to 3, as on the old side.
    better.mutable_vnewgen()->set_quality(7);
    better.mutable_vnewgen()->set_generaladvance(3);
    *better.mutable_vsimplegen() = risen.simplegen();
    better.mutable_vsimplegen()->set_quality(7);
    tell("ReqRecruitSoulMsg", better);
    run(1.5);
    shoot("generals-better");
    player->GetRegisterLayer("NewGeneralSmritiLayerEx")->removeFromParent();
    tap("Button_CloseGenDetail");
    run(0.1);
    tap("Button_wu");
    run(0.1);
    dynamic_cast<ScrollView*>(find("ScrollView_GenList"))->scrollToBottom();
    run(0.1);
    shoot("generals-others");
    // The constructor cuts the roster to 30 entries, and this general isn't among the owned ones:
    // the tap leads to his souls alone.
    tap("GenItem_74");
    run(0.3);
    shoot("generals-souls-alone");
    tap("Button_CloseSoulDetail");
    run(0.1);
    tap("Button_Recruit");
    run(0.1);
    shoot("generals-none");
    // The same message serves again with another soul type, so the generals in it are still those
    // of the change above.
    better.set_soultype(RespRecruitSoulMsg::SOUL_RECRUIT);
    tell("ReqRecruitSoulMsg", better);
    run(1);
    shoot("generals-recruited");
    // The whole walk has to pass without a single line in the captured log.
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

// All but the ring is covered: over a way to where pieces drop, it would hold the player.
TEST_F(RosterLook, TheGuideWaitsForSomethingToWear) {
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    // The step is set and the bag emptied before the screen opens, so at first the guide has
    // nothing to point at.
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Wear_equipment"));
    GameBagManager::getIndance()->removeAllItemToBag();
    hub->OnGeneral();
    run(0.5);
    tap("GenItem_2");
    run(0.1);
    answerInfo();
    tap("ImageView_DetailItemK_3");
    run(1);
    EXPECT_TRUE(find("Button_Goto"));
    EXPECT_FALSE(isOpen("SecondGuideLayer_2"));

    // The last bag entry of the reply is 10231, the second that the constructor adds. With it in
    // the bag, the guide appears at the first slot.
    GameBagManager::getIndance()->addItemToBag(reply.bagitemlist(reply.bagitemlist_size() - 1), false);
    tap("ImageView_DetailItemK_1");
    run(1);
    EXPECT_TRUE(isOpen("SecondGuideLayer_2"));
    // The manager outlives the test, so the step set above must not stay active for the next one.
    guide->finish();
}
