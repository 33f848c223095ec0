#pragma once

// Ways into the campaign. A text says why when the player can't go there yet.
namespace campaign {

void EnterLatestWar(int difficulty);  // the newest chapter
void OnStage(int chapter, int difficulty);
void OnStage(int hurdleId);

}  // namespace campaign
