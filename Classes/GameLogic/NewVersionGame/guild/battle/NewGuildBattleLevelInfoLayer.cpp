/*
 * Builds a popup from the battle layout, wires its attack and close buttons and opens it; the
 * attack handler writes a debug line and nothing else.
 */
#include "guild/battle/NewGuildBattleLevelInfoLayer.h"

#include "engine/base/Log.h"

NewGuildBattleLevelInfoLayer::NewGuildBattleLevelInfoLayer() : GuildPopup("NewGuildBattleLevelInfoLayer") {
    load("ui/NewVersionUI/NewGuildBattleLayer_Battle.json");
    onClick("Button_Attack", &NewGuildBattleLevelInfoLayer::onBtnAttack);
    onClick("Button_Close", &NewGuildBattleLevelInfoLayer::onBtnClose);
    popUp();
}

void NewGuildBattleLevelInfoLayer::onBtnAttack() { LOG_DEBUG("Button_Attack"); }
