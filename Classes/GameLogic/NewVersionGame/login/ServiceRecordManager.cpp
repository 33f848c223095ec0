/*
 * Keeps a short list of zone ids in memory, which is read from the settings when the list is
 * created and written back whole after each addition.
 */
#include "login/ServiceRecordManager.h"

#include "core/GameApi.h"
#include "engine/settings/Settings.h"
#include "login/PutFirst.h"

using namespace engine;

namespace {
// Loading and saving share this key, slot 0 being "RecentServiceId_0"; with another spelling the
// lists already stored would no longer be found.
std::string zoneKey(size_t slot) { return "RecentServiceId_" + itostr(static_cast<int>(slot)); }
}  // namespace

ServiceRecordManager* ServiceRecordManager::getIndance() {
    static auto records = new ServiceRecordManager;  // outlives every static
    return records;
}

ServiceRecordManager::ServiceRecordManager() {
    for (size_t slot = 0; slot < zones_.size(); ++slot) zones_[slot] = settings::getInt(zoneKey(slot));
}

int ServiceRecordManager::getOneRecord(int slot) const {
    return slot >= 0 && slot < static_cast<int>(zones_.size()) ? zones_[static_cast<size_t>(slot)] : 0;
}

// Counts by subtraction: with the ids 12, 7, 0, 0, 0 it is 5 - 3 = 2.
int ServiceRecordManager::getServiceNum() const {
    return static_cast<int>(zones_.size() - static_cast<size_t>(std::ranges::count(zones_, 0)));
}

void ServiceRecordManager::addOneRecord(int zoneId) {
    putFirst(zones_, zoneId);
    writeRecordToFile();
}

void ServiceRecordManager::writeRecordToFile() const {
    for (size_t slot = 0; slot < zones_.size(); ++slot) settings::setInt(zoneKey(slot), zones_[slot]);
    settings::flush();
}
