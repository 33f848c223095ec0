/*
 * Creates the single manager at the first call and has the XML loader feed it rows, stored by
 * data1; a repeated key replaces the earlier row.
 */
#include "battle/ArmyRageManager.h"

#include "data/BattleRows.h"
#include "data/CLoadXml.h"

ArmyRageManager* ArmyRageManager::getArmyRageManager() {
    static ArmyRageManager* manager = [] {
        auto created = new ArmyRageManager;  // outlives every static
        CLoadXml::GetXml()->sendRowsTo<ArmyRageData>(
            [=](const ArmyRageData& row) { created->addArmyRageData(row); });
        return created;
    }();
    return manager;
}
