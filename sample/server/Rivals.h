#pragma once
#include <vector>

#include "Army.h"
#include "Player.h"

// Whom the player can measure himself with: the people of the zone with their generals, and the ladder of the
// arena.
namespace server {

std::vector<int>& ladder(Player& player);  // role ids, the best first; a new player is the last
int rankOf(Player& player, int roleId);    // counted from 1; 0 for nobody
const VRole& roleOf(const Player& player, int roleId);

std::vector<VGenInfo> generalsOf(const VRole& rival);
void addArmyOf(const VRole& rival, List<VGenInfo>& generals, List<VGeneralPos>& places);

}  // namespace server
