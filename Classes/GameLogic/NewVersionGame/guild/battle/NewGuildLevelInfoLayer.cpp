/*
 * Shows the armies that hold the current stage and leads to the attack. Stage and armies are read
 * from GuildManager while the popup is built, so they must be stored there before. The attack
 * takes two steps: the button opens the lineup, and its callback notes the stage in FlightMSG and
 * asks the server for a check.
 */
#include "guild/battle/NewGuildLevelInfoLayer.h"

#include "battle/FlightManager.h"
#include "battle/FlightMSG.h"
#include "battle/NewGeneralsArray.h"
#include "core/Quality.h"
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralPictures.h"
#include "guild/battle/NewGuildBattleMapLayer.h"
#include "guild/GuildManager.h"
#include "items/Reward.h"
#include "msg/KqMGuildFight.pb.h"

using namespace engine;

namespace {

void fillEnemy(Widget* row, const VArmy& army) {
    const int percent = soldierPercent(army.cursoldiernum(), army.totalsoldiernum());
    setPercent(row, "LoadingBar_BloodBar", static_cast<float>(percent));
    setText(row, "Label_SoldierNum", itostr(percent) + "%");
    const Monster* monster = FlightManager::getFlightManagerIndance()->getOneBossData(army.monsterid());
    // The bar and the percentage are already set, so an army with an unknown monster still shows
    // its strength; name and pictures stay as the layout has them.
    if (!monster) return;
    setText(row, "Label_EnemyName", monster->data2);
    setPicture(row, "ImageView_Enemy", numberedHead(monster->data6));
    setPicture(row, "ImageView_Quality", QualityFrameImage(monster->data3));
    // Comes last, when the head to be fitted is already in place.
    fitIcon(widget(row, "ImageView_Enemy"), widget(row, "ImageView_EnemyBg"));
}

}  // namespace

NewGuildLevelInfoLayer::NewGuildLevelInfoLayer() : GuildPopup("NewGuildLevelInfoLayer") {
    load("ui/NewVersionUI/NewGuildBattleLayer_Battle.json");
    // Needs the widgets of the layout, so it must follow load.
    initLevelInfo();
    onClick("Button_Attack", &NewGuildLevelInfoLayer::onBtnAttack);
    onClick("Button_Close", &NewGuildLevelInfoLayer::onBtnClose);
    popUp();
}

void NewGuildLevelInfoLayer::initLevelInfo() {
    GuildManager* store = GuildManager::getGuildManager();
    if (const GuildBattle* stage = CLoadXml::GetXml()->getGuildBattleById(store->getCurLevel())) {
        setPicture("Label_LevelName1", "ui/NewVersionUI/Common/" + stage->data15);
    }
    auto list = widget<ScrollView>("ScrollView_EnemyList");
    if (!list) return;
    for (const VArmy& army : store->getArmyList()) {
        Ref<Widget> row = layouts::load("ui/NewVersionUI/NewGuildBattleLayer_EnemyItem.json");
        if (!row) return;
        fillEnemy(row, army);
        list->addChild(row);
    }
    // Once for all rows, after the last is added.
    list->layOut();
}

void NewGuildLevelInfoLayer::onBtnAttack() {
    LOG_DEBUG("attack");
    addChild(NewGeneralsArray::create(ShowGenPosType_GuildBattle,
                                      {this, &NewGuildLevelInfoLayer::onGenArrayCalledBack}),
             2);
}

void NewGuildLevelInfoLayer::onGenArrayCalledBack() {
    LOG_DEBUG("attack");
    // Read anew, because the guild may have moved to another stage while the lineup was open.
    // FlightMSG and the request must get the same number.
    const int stage = GuildManager::getGuildManager()->getCurLevel();
    FlightMSG::getFlightMSGIndance()->guildStageId = stage;
    ReqBattleGuildCheckMsg request;
    request.set_stageid(stage);
    GameApi::SendMsg(request);
}
