#pragma once
#include "battle/FlightMSG.h"
#include "core/GameApi.h"
#include "core/Refusals.h"

// Leads both armies to the battlefield, once the server has agreed. Enemy is VMonster, or VGenInfo for those
// of another player.
template <class Enemy>
void startBattle(BattleMode mode, const FlightMSG::List<VGenInfo>& own, const FlightMSG::List<Enemy>& enemy,
                 const FlightMSG::List<VGeneralPos>& ownPlaces,
                 const FlightMSG::List<VGeneralPos>& enemyPlaces) {
    using refusals::somethingWentWrong;
    if (own.empty() && enemy.empty()) return GameApi::SendError(somethingWentWrong);  // nobody would end it
    if (GameApi::isBattleUnderWay()) return;  // what was asked twice is answered twice
    FlightMSG* battle = FlightMSG::getFlightMSGIndance();
    battle->battleMode = mode;
    battle->setFlightUnit(own, enemy, ownPlaces, enemyPlaces);
    GameApi::ReplaceNewBattleScene(mode == BATTLE_ARENA || mode == BATTLE_DUEL || mode == BATTLE_GUILD);
}
