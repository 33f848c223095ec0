/*
 * Keeps the battle's starting places and the reinforcement rows, filled from the XML tables when
 * the instance is first asked for. Lookups hand out pointers into its maps, or null when there is
 * no such row.
 */
#include "battle/FlightXmlConfig.h"

#include "battle/FlightArmy.h"
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"

namespace {

using Points = FlightXmlConfig::Points;

// Row ids are expected to run on from 1, since the random number is used as an id. One that has no
// row gives null, so callers must test the result.
const Points* anyRow(const std::map<int, Points>& rows) {
    int row = random(0, static_cast<int>(rows.size())) + 1;
    LOG_DEBUG("DataLine = %d", row);
    auto found = rows.find(row);
    return found == rows.end() ? nullptr : &found->second;
}

}  // namespace

FlightXmlConfig* FlightXmlConfig::getFlihtConfigIndance() {
    // The static initialiser fills the tables once, before any caller can see the object.
    static FlightXmlConfig* config = [] {
        auto created = new FlightXmlConfig;  // outlives every static
        CLoadXml* tables = CLoadXml::GetXml();
        tables->sendRowsTo<GenStation>([=](const GenStation& row) { created->addGenPointData(row); });
        tables->sendRowsTo<SooildStation>([=](const SooildStation& row) { created->addSoildPointData(row); });
        tables->sendRowsTo<ReinforcementData>(
            [=](const ReinforcementData& row) { created->addOneReinforcementData(row); });
        return created;
    }();
    return config;
}

const Points* FlightXmlConfig::getGenPointData() const { return anyRow(generals_); }
const Points* FlightXmlConfig::getSoildPointData() const { return anyRow(soldiers_); }

const ReinforcementData* FlightXmlConfig::getReinforcementData(int id) const {
    auto found = reinforcements_.find(id);
    return found == reinforcements_.end() ? nullptr : &found->second;
}
