/*
 * Tests a time against rows 1 and 2 of the feast table; both ends count as inside, and a missing
 * row is passed over.
 */
#include "GameLogic/NewVersionGame/activity/NewGameActivity.h"

#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"

bool NewGameActivity::isInPhysicPowerTakeTime(int time) {
    for (int feast : {1, 2}) {
        const CHICKEN_DATE* row = CLoadXml::GetXml()->GetChicken(feast);
        if (row && NewDateAndTimeUtil::parseTime(row->data2, TIME_HOUR) <= time &&
            time <= NewDateAndTimeUtil::parseTime(row->data3, TIME_HOUR)) {
            return true;
        }
    }
    return false;
}
