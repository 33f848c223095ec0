/*
 * Stores the record, stars, reward and campaign stage of a battle for the screens that show them
 * later. The three setters build on each other, from the bare record up to the campaign stage, and
 * each leaves the parts it is not given as they were. A value from an earlier battle can therefore
 * still be read after a plain SetFightData.
 */
#include "battle/FlightRecord.h"

#include "data/CLoadXml.h"
#include "items/GameBagManager.h"
#include "msg/KqMFight.pb.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVReward.pb.h"
#include "vo/KqVSimpleGen.pb.h"

struct FlightRecord::Record {
    FightMsg fight;
    VHurdle hurdle;
    VReward reward;
    std::vector<VSimpleGen> generals;
};

FlightRecord::FlightRecord() : record_(std::make_unique<Record>()) {}
FlightRecord::~FlightRecord() = default;

void FlightRecord::SetFightData(const FightMsg& record) {
    // Every way of storing a battle passes through here, so the state is set in this one place.
    state_ = FLIGHT_STORED;
    record_->fight = record;
}

void FlightRecord::setBattleData(const FightMsg& record, int stars, const VReward& reward) {
    SetFightData(record);
    stars_ = stars;
    record_->reward = reward;
}

void FlightRecord::setHurdleBattleData(const FightMsg& record, const VHurdle& hurdle, const VReward& reward) {
    // The stars come from the stage itself, so getFlightStarNum() and getVHurdle() agree after
    // this call.
    setBattleData(record, hurdle.star(), reward);
    record_->hurdle = hurdle;
}

const FightMsg& FlightRecord::GetFightData() const { return record_->fight; }
const VHurdle& FlightRecord::getVHurdle() const { return record_->hurdle; }
void FlightRecord::setVHurdle(const VHurdle& hurdle) { record_->hurdle = hurdle; }
const VReward& FlightRecord::getVReward() const { return record_->reward; }
void FlightRecord::setVReward(const VReward& reward) { record_->reward = reward; }
std::vector<VSimpleGen>* FlightRecord::getUpdateSimpleGen() { return &record_->generals; }

int FlightRecord::getHurdleBuildId() const {
    // The stage may be left from an earlier battle, so the type decides whether it counts.
    // setFlightType must have been called before.
    if (type_ != FLIGHT_TYPE_HURDLE) return -1;
    return CLoadXml::GetXml()->GetNewMapBuildId(record_->hurdle.hurdleid());
}

void FlightRecord::getRewardToPlayer() const {
    // The reward is kept after it is handed out, so a second call adds the same items again.
    for (const VItem& item : record_->reward.itemlist()) {
        GameBagManager::getIndance()->addItemToBag(item, false);
    }
}
