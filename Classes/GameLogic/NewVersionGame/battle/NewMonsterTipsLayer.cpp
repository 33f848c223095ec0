/*
 * Fills the tip from the row that FlightManager's boss data holds for the id: the frame by
 * quality, the type label, then five figures through show() of the base. An unknown id is logged
 * and leaves the tip without them.
 */
#include "battle/NewMonsterTipsLayer.h"

#include "battle/FlightManager.h"
#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/BattleRows.h"
#include "engine/base/Log.h"

NewMonsterTipsLayer::NewMonsterTipsLayer(int monsterId) : PersonTipLayer("NewMonsterTipsLayer") {
    setVisible("ImageView_Soul", false);
    const Monster* monster = FlightManager::getFlightManagerIndance()->getOneBossData(monsterId);
    if (!monster) {
        LOG_WARNING("No monster %d", monsterId);
        return;
    }
    setPicture("ImageView_Quality", QualityFrameImage(monster->data3));
    setText("Label_DataType", GameApi::GetString(1213));
    show(monster->data5, monster->data17, monster->data4, monster->data9, monster->data7);
}
