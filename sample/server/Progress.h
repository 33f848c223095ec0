#pragma once
#include <vector>

#include "Player.h"

// How far the player has come in the campaign.
namespace server {

std::vector<int> wonStages(Player& player, int difficulty);  // 1 normal, 2 legend; in their order

}  // namespace server
