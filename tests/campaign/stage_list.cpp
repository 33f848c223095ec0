/*
 * Tests the list of a chapter's stages and the sweep window reached from it. open() puts the list
 * on the town, and taps on its items move the selection that the battle request and the sweep then
 * use. NewGameSweepData has to be filled before NewGameSweep is created.
 */
#include "battle/campaign/NewFlightLevelLayer.h"
#include "battle/campaign/NewGameSweep.h"
#include "battle/campaign/SweepPreparation.h"
#include "campaign_stage.h"
#include "core/GameApi.h"
#include "data/CampaignRows.h"
#include "data/TableFolder.h"
#include "LogLines.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMZanDor.pb.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

class StageList : public Look {
  protected:
    // town is declared before log, so enter() has finished when log is built.
    StageList() : town(enter()) {}
    void open(int chapter) {
        town->addChild(NewFlightLevelLayer::create(chapter), 2);
        run(0.8);
    }
    static std::string stage(int id) { return "FlightLevelItem_" + itostr(id); }
    FinalMainLayer* town;
    LogLines log;
};

}  // namespace

TEST_F(StageList, LeadsToASweepOfTheChosenStage) {
    winUpTo(1103);
    open(1001);
    shoot("stage-list");
    // Three won stages with three stars each give 9, out of 30 for ten stages.
    EXPECT_EQ(textOf("Label_StartNum"), "9/30");
    EXPECT_TRUE(find(stage(1104).c_str())->find("Panel_Select")->isVisible()) << "the last open one";
    // A closed stage can't be selected.
    tap(stage(1105).c_str());
    EXPECT_FALSE(find(stage(1105).c_str())->find("Panel_Select")->isVisible());
    tap(stage(1102).c_str());
    EXPECT_EQ(textOf("Label_introduce"), CLoadXml::GetXml()->GetFlightLevelData(1102)->data16);

    auto list = findScreen<NewFlightLevelLayer>();
    // While this flag is set, taps don't move the selection. The battle request below proves that
    // 1102 has stayed chosen.
    list->setIsSendMsg(true);
    tap(stage(1101).c_str());
    EXPECT_FALSE(find(stage(1101).c_str())->find("Panel_Select")->isVisible());
    list->setIsSendMsg(false);
    list->newHelpEnterFlight();
    const auto battle = sent<ReqBattleHurdleMsg>();
    EXPECT_EQ(battle.hurdleid(), 1102);
    ComLoadingLayer::RespNetworking(0);

    tap(stage(1102).c_str());
    RespZanDorReadyInfoMsg ready;
    ready.set_surplustime(4);
    ready.set_sweepbook(2);
    NewGameSweepData::getInstance()->setMsgDataBegin(ready);
    town->addChild(NewGameSweep::create(), 3);
    run(0.5);
    shoot("stage-sweep");
    tap("ImageView_SweepTimes");
    auto sweep = sent<ReqRaidHurdleMsg>();
    EXPECT_EQ(sweep.hurdleid(), 1102);
    EXPECT_EQ(sweep.multiple(), 1);
    ComLoadingLayer::RespNetworking(0);
    // Confirming the prompt repeats the sweep with the same multiple, now forced.
    static_cast<SweepPreparation*>(player->GetRegisterLayer("NewGameSweep"))->addBagTip();
    run(0.3);
    tap("Button_Confirm");
    sweep = sent<ReqRaidHurdleMsg>();
    EXPECT_TRUE(sweep.isforceraid());
    EXPECT_EQ(sweep.multiple(), 1);
    player->GetRegisterLayer("NewGameSweep")->removeFromParent();
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
