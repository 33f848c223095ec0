/*
 * Works out progress from two sources: the records of won stages and the data rows that name each
 * stage's predecessor. Nothing is stored here, so the answers follow the records as they change.
 */
#include "battle/campaign/CampaignProgress.h"

#include "battle/GameHurdleManager.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "vo/KqVHurdle.pb.h"

namespace campaign {

// The hundreds digit decides: 10203 gives 102, then 2, which is legend. Other digits count as
// normal.
Difficulty difficultyOf(int stage) { return stage / 100 % 10 == legend ? legend : normal; }

bool isWon(int stage) {
    const VHurdle* record = GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle(stage);
    return record && record->winenable();
}

bool isReached(int stage) {
    const FLIGHTLEVEL_CONF* row = CLoadXml::GetXml()->GetFlightLevelData(stage);
    return row && (row->data22 == 0 || isWon(row->data22));
}

int lastReached(const NEWMAP_DATA& map) {
    // Stops at the first stage not reached: if 101 and 102 are won in a chain from 101, 103 is
    // reached and 104 is not, so the result is 103.
    int stage = map.data4;
    while (stage <= map.data5 && isReached(stage)) ++stage;
    return stage - 1;
}

bool isLegendOpen(int chapter) {
    const NEWMAP_DATA* map = CLoadXml::GetXml()->GetNewMapDataForBuildId(chapter, normal);
    return map && isWon(map->data5);
}

int levelOf(int chapter) {
    const MAP_DATA* gate = CLoadXml::GetXml()->GetMapData((chapter - 1000) * 2);
    return gate ? gate->data13 : 0;
}

}  // namespace campaign
