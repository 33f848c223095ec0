#include "FlightManager.h"

#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "msg/KqMFight.pb.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVMonster.pb.h"
#include "vo/KqVReward.pb.h"
#include "vo/KqVSimpleGen.pb.h"

struct FlightManager::Record {
    FightMsg fight;
    VHurdle hurdle;
    VReward reward;
    std::vector<VSimpleGen> generals;
};

FlightManager::FlightManager() : record_(std::make_unique<Record>()) {}
FlightManager::~FlightManager() = default;

FlightManager* FlightManager::getFlightManagerIndance() {
    static FlightManager* manager = [] {
        auto created = new FlightManager;  // outlives every static
        CLoadXml* tables = CLoadXml::GetXml();
        tables->sendRowsTo<Monster>([=](const Monster& row) { created->addBossData(row); });
        tables->sendRowsTo<FlightSceneResData>(
            [=](const FlightSceneResData& row) { created->addOneFlightSceneResData(row); });
        tables->sendRowsTo<GuideBossData>([=](const GuideBossData& row) { created->addGuideBossData(row); });
        return created;
    }();
    return manager;
}

// ---- Tables

const Monster* FlightManager::getOneBossData(int id) const {
    auto found = monsters_.find(id);
    return found == monsters_.end() ? nullptr : &found->second;
}

const FlightSceneResData* FlightManager::getFlightSceneResData(int sceneId) const {
    auto found = scenes_.find(sceneId);
    return found == scenes_.end() ? nullptr : &found->second;
}

void FlightManager::addGuideBossData(const GuideBossData& row) { guideBosses_[row.data2] = row; }

const GuideBossData* FlightManager::getGuideBossData(int generalId) const {
    auto found = guideBosses_.find(generalId);
    return found == guideBosses_.end() ? nullptr : &found->second;
}

VMonster convertToVMonster(const Monster& row) {
    VMonster monster;
    monster.set_id(row.data1);
    monster.set_skillid(row.data8);
    monster.set_level(row.data9);
    monster.set_attack(row.data10);
    monster.set_defend(row.data11);
    monster.set_soldiernum(row.data12);
    monster.set_soldiertotalnum(row.data12);
    monster.set_speed(row.data13);
    monster.set_crit(row.data14);
    monster.set_miss(row.data15);
    monster.set_hit(row.data16);
    return monster;
}

// ---- A battle that the server worked out

void FlightManager::SetFightData(const FightMsg& record) {
    state_ = FLIGHT_STORED;
    record_->fight = record;
}

void FlightManager::setBattleData(const FightMsg& record, int stars, const VReward& reward) {
    SetFightData(record);
    stars_ = stars;
    record_->reward = reward;
}

void FlightManager::setHurdleBattleData(const FightMsg& record, const VHurdle& hurdle,
                                        const VReward& reward) {
    setBattleData(record, hurdle.star(), reward);
    record_->hurdle = hurdle;
}

const FightMsg& FlightManager::GetFightData() const { return record_->fight; }
const VHurdle& FlightManager::getVHurdle() const { return record_->hurdle; }
void FlightManager::setVHurdle(const VHurdle& hurdle) { record_->hurdle = hurdle; }
const VReward& FlightManager::getVReward() const { return record_->reward; }
void FlightManager::setVReward(const VReward& reward) { record_->reward = reward; }
std::vector<VSimpleGen>* FlightManager::getUpdateSimpleGen() { return &record_->generals; }

int FlightManager::getHurdleBuildId() const {
    if (type_ != FLIGHT_TYPE_HURDLE) return -1;
    return CLoadXml::GetXml()->GetNewMapBuildId(record_->hurdle.hurdleid());
}

void FlightManager::getRewardToPlayer() const {
    for (const VItem& item : record_->reward.itemlist()) {
        GameBagManager::getIndance()->addItemToBag(item, false);
    }
}
