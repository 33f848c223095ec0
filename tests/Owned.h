#pragma once
#include <map>
#include <ranges>
#include <string>
#include <vector>

#include "core/GamePlayer.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "sample/server/Inventory.h"
#include "vo/KqVGenSoul.pb.h"

// What the game believes that the player owns, in the words of the practice server's order "player all".
inline std::string ownedHere() {
    const GameBagManager* bag = GameBagManager::getIndance();
    std::vector<VItem> items;
    for (bool material : {false, true}) {
        for (const auto& [position, item] : bag->getItemToBag(material)) items.push_back(item);
    }
    const GeneralManager* generals = GeneralManager::getInstance();
    std::map<int, int> souls;
    for (const auto& [id, soul] : generals->GetGenSoulMap()) souls[id] = soul.num();
    return inventory(*GamePlayer::GetPlayer()->GetRole(), items,
                     std::views::values(generals->GetSimpleGenMap()), souls);
}
