#pragma once
#include <utility>

#include "battle/FlightEnd.h"
#include "core/GamePlayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "generals/GeneralManager.h"

// Shows the outcome that the server has sent over its battle. Nothing for the answer to a result that was
// sent twice, or when the battle has been left meanwhile. Takes what FlightEnd::create takes.
template <class... Outcome>
void showResult(Outcome&&... outcome) {
    const GamePlayer* player = GamePlayer::GetPlayer();
    if (player->GetRegisterLayer("FlightEnd") || !player->GetRegisterLayer("FlightScene")) return;
    engine::director::runningScene()->addChild(FlightEnd::create(std::forward<Outcome>(outcome)...));
}

// The same; after a victory the generals keep what they have learnt.
template <class Generals>
void showLessons(bool win, const VReward& reward, const Generals& generals) {
    showResult(win, reward, generals);
    if (!win) return;
    for (const VSimpleGen& general : generals) GeneralManager::getInstance()->SetSimpleGen(general);
}
