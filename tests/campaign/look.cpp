/*
 * Takes named pictures of the campaign screens along two tours, with the server's replies built by
 * hand at each step. win() fills the stage records that the map reads, and tellAttempts() answers
 * the map's request for attempts, so both come before the shots that depend on them. The first
 * tour runs from the map through the lineup to the sweep report and its prompts; the second shows
 * a chapter's end and the layer that is put on the town. Both finish by requiring that log holds
 * no line.
 */
#include "battle/campaign/NewGameSweep.h"
#include "battle/FinalCampaignLayer.h"
#include "battle/GameHurdleManager.h"
#include "data/CampaignRows.h"
#include "data/TableFolder.h"
#include "generals/GeneralManager.h"
#include "generals/NewMentoringLayer.h"
#include "LogLines.h"
#include "msg/KqMGetFriendHelpGen.pb.h"
#include "msg/KqMGetTotalCombatPower.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMOpenEpic.pb.h"
#include "msg/KqMShowGenPos.pb.h"
#include "town/look_stage.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

class CampaignLook : public Look {
  protected:
    // All up to the stage are won.
    static void win(int last) {
        // Each table row gets a record, also those beyond the limit, which are stored as not won
        // and without stars. The stars vary with the id: 1105 % 3 is 1, so stage 1105 gets two.
        for (const auto& [id, row] : CLoadXml::GetXml()->GetFlightLevelData()) {
            VHurdle record;
            record.set_hurdleid(id);
            record.set_winenable(id <= last);
            record.set_star(id <= last ? 1 + id % 3 : 0);
            GameHurdleManager::GetHurdleManagerIndance()->addPassHurdle(record);
        }
    }
    void tellAttempts(int count, int left) {
        RespOpenEpicMsg attempts;
        for (int i = 0; i < count; ++i) attempts.add_epichrudles()->set_surplustimes(left);
        attempts.set_status(RespOpenEpicMsg::OPEN_SUCC);
        attempts.set_booknum(12);
        tell("ReqOpenEpicMsg", attempts);
    }

    // Members are built in the order of declaration, so log exists before enter() runs and the
    // final check covers entering too.
    LogLines log;
    FinalMainLayer* hub = enter();
};

}  // namespace

TEST_F(CampaignLook, OfTheMap) {
    win(1105);
    FinalCampaignLayer::EnterLatestWar(1);
    run(0.5);
    tellAttempts(10, 10);
    run(0.5);
    shoot("campaign");
    FinalCampaignLayer* map = findScreen<FinalCampaignLayer>();
    map->removeFromParent();

    win(2204);
    FinalCampaignLayer::OnStage(1203);
    run(0.5);
    tellAttempts(10, 3);
    run(0.5);
    shoot("campaign-legend");
    tap("Button_Attack");
    run(0.3);
    RespShowGeneralPosMsg saved;
    for (const auto& [id, general] : GeneralManager::getInstance()->GetSimpleGenMap()) {
        // Power follows from the id, so general 3 has 300, and places 1 to 3 below hold the
        // generals with the same ids.
        VGenCombatPower& power = *saved.add_gencombatpowerlist();
        power.set_genid(id);
        power.set_combatpower(100 * id);
    }
    for (int place = 1; place <= 3; ++place) {
        VGeneralPos& position = *saved.add_genposlist();
        position.set_pos(static_cast<EGeneralBattlePos>(place));
        position.set_genid(place);
    }
    tell("ReqShowGeneralPosMsg", saved);
    run(1.5);
    shoot("lineup");
    RespGetTotalCombatPowerMsg total;
    total.set_totalcombatpower(12640);
    tell("ReqGetTotalCombatPowerMsg", total);
    tap("Button_fatelist");
    run(0.5);
    shoot("lineup-fates");
    tap("Button_friendlist");
    RespGetFriendHelpGenMsg friends;
    // Ids 11 to 13 give qualities 7 to 9 and advances 1 to 3, so the three rows look different.
    for (int id = 11; id < 14; ++id) {
        VSimpleGen& general = *friends.add_friendgeninfolist()->mutable_vsimplegen();
        general.set_genid(id);
        general.set_level(30);
        general.set_quality(id - 4);
        general.set_generaladvance(id - 10);
    }
    tell("ReqGetFriendHelpGenMsg", friends);
    run(0.5);
    shoot("lineup-friends");
    tap("Button_start");
    run(0.5);
    shoot("lineup-gaps");
    player->GetRegisterLayer("NewGeneralsArray")->removeFromParent();

    for (int sweeps : {1, 3}) {
        RespRaidHurdleMsg report;
        report.set_status(RespRaidHurdleMsg::SUCC);
        *report.mutable_role() = *player->GetRole();
        // The rewards grow with the index: none, three and six items. A single sweep therefore
        // shows the empty case, and three sweeps show all of them.
        for (int i = 0; i < sweeps; ++i) {
            VReward& reward = *report.add_rewardlist();
            reward.set_roleexpreward(60);
            reward.set_coinreward(1200);
            for (int item = 0; item < 3 * i; ++item) {
                VItem& gain = *reward.add_itemlist();
                gain.set_itemid(20011 + item % 4);
                gain.set_num(1 + item);
                gain.set_pos(900 + item);
            }
            reward.add_vgensoullist()->set_genid(45);
            reward.mutable_vgensoullist(0)->set_num(2);
        }
        tell("ReqRaidHurdleMsg", report);
        tellAttempts(10, 3);
        // Only the longer report is also caught halfway, before the ten seconds that bring it to
        // its end.
        if (sweeps > 1) {
            run(2);
            shoot("sweep");
        }
        run(10);
        shoot("sweep-end" + std::to_string(sweeps));
    }
    tap("Button_Close");
    run(0.5);
    findScreen<FinalCampaignLayer>()->addYuanBaoSweepTip();
    run(0.5);
    shoot("sweep-tip");
    findScreen<FinalCampaignLayer>()->vipLimitTip();
    run(0.5);
    shoot("sweep-vip");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(CampaignLook, OfTheChaptersEnd) {
    win(1110);
    // Filled before OnStage(), as the map looks here for the battle it returns from; isFirstClear
    // on 1110 stands for a chapter just finished.
    FinalCampaignLayerData* last = FinalCampaignLayerData::getInstance();
    *last = {.chapter = 1001, .difficulty = 1, .stage = 1110, .isFirstClear = true, .returnsToStage = true};
    FinalCampaignLayer::OnStage(1001, 1);
    run(0.1);
    tellAttempts(10, 10);
    run(0.7);
    shoot("campaign-end");
    findScreen<FinalCampaignLayer>()->removeFromParent();
    hub->addChild(NewMentoringLayer::create(1), 10);
    run(0.5);
    shoot("elder");
    findScreen<NewMentoringLayer>()->addView();
    run(0.5);
    shoot("elder-wine");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
