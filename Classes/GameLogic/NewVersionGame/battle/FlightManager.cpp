/*
 * Keeps monsters and battle backgrounds from the tables, looked up by their data1, and turns a
 * monster row into the message form that armies are made of. The first call of the accessor
 * creates the manager and has the table loader hand over both kinds of rows; later calls return
 * the same object.
 */
#include "battle/FlightManager.h"

#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "vo/KqVMonster.pb.h"

FlightManager* FlightManager::getFlightManagerIndance() {
    static FlightManager* manager = [] {
        auto created = new FlightManager;  // outlives every static
        CLoadXml* tables = CLoadXml::GetXml();
        tables->sendRowsTo<Monster>([=](const Monster& row) { created->addBossData(row); });
        tables->sendRowsTo<FlightSceneResData>(
            [=](const FlightSceneResData& row) { created->addOneFlightSceneResData(row); });
        return created;
    }();
    return manager;
}

// Gives null for an unknown id, so callers must check. The pointer leads into the map and is not
// the caller's to delete.
const Monster* FlightManager::getOneBossData(int id) const {
    auto found = monsters_.find(id);
    return found == monsters_.end() ? nullptr : &found->second;
}

const FlightSceneResData* FlightManager::getFlightSceneResData(int sceneId) const {
    auto found = scenes_.find(sceneId);
    return found == scenes_.end() ? nullptr : &found->second;
}

VMonster convertToVMonster(const Monster& row) {
    VMonster monster;
    monster.set_id(row.data1);
    monster.set_skillid(row.data8);
    monster.set_level(row.data9);
    monster.set_attack(row.data10);
    monster.set_defend(row.data11);
    monster.set_soldiernum(row.data12);
    // The same column fills the current and the total number, so a monster starts with all its
    // soldiers.
    monster.set_soldiertotalnum(row.data12);
    monster.set_speed(row.data13);
    monster.set_crit(row.data14);
    monster.set_miss(row.data15);
    monster.set_hit(row.data16);
    return monster;
}
