#pragma once

struct NEWMAP_DATA;

// How far the player has come, stage by stage.
namespace campaign {

enum Difficulty { normal = 1, legend = 2 };

Difficulty difficultyOf(int stage);
bool isWon(int stage);
bool isReached(int stage);  // the one before it is won, or there is none
// The last stage of the map up to which all can be fought; the one before the first when none can.
int lastReached(const NEWMAP_DATA& map);
bool isLegendOpen(int chapter);  // the chapter is won
int levelOf(int chapter);        // that the role needs to enter it

}  // namespace campaign
