#pragma once
#include <map>
#include <memory>
#include <vector>

#include "data/BattleRows.h"

class FightMsg;
class VHurdle;
class VMonster;
class VReward;
class VSimpleGen;
struct GuideBossData;

enum FlightState { FLIGHT_NOT_STORED = 0, FLIGHT_STORED = 1 };
enum FlightType {
    FLIGHT_TYPE_HURDLE = 1,
    FLIGHT_TYPE_ARENA = 2,
    FLIGHT_TYPE_KONGMING = 3,
    FLIGHT_TYPE_WORLD_BOSS = 5,
    FLIGHT_TYPE_GUILD = 6,
    FLIGHT_TYPE_FOUR_BEASTS = 7,
};

// Battle data that outlives a battle: monsters and backgrounds of the tables, and the last battle that the
// server worked out itself.
class FlightManager {
  public:
    static FlightManager* getFlightManagerIndance();
    FlightManager();
    ~FlightManager();

    // ---- Tables; none before the login has read them.
    void addBossData(const Monster& row) { monsters_[row.data1] = row; }
    void addOneFlightSceneResData(const FlightSceneResData& row) { scenes_[row.data1] = row; }
    void addGuideBossData(const GuideBossData& row);
    const Monster* getOneBossData(int id) const;
    const FlightSceneResData* getFlightSceneResData(int sceneId) const;
    // The armies of the first battle, by the general that was chosen at the start.
    const GuideBossData* getGuideBossData(int generalId) const;

    // ---- A battle that the server worked out.
    void SetFightData(const FightMsg& record);
    void setBattleData(const FightMsg& record, int stars, const VReward& reward);
    void setHurdleBattleData(const FightMsg& record, const VHurdle& hurdle, const VReward& reward);
    const FightMsg& GetFightData() const;
    const VHurdle& getVHurdle() const;
    void setVHurdle(const VHurdle& hurdle);
    const VReward& getVReward() const;
    void setVReward(const VReward& reward);
    std::vector<VSimpleGen>* getUpdateSimpleGen();  // what it changed; result handlers fill and read it
    FlightState getFlightState() const { return state_; }
    void setFlightState(FlightState state) { state_ = state; }
    FlightType getFlightType() const { return type_; }
    void setFlightType(FlightType type) { type_ = type; }
    int getFlightStarNum() const { return stars_; }
    int getHurdleBuildId() const;  // its chapter; -1 when it was not of the campaign
    void getRewardToPlayer() const;
    int getFlightSpeedLevel() const { return speedLevel_; }
    void changeFlightSpeedLevel() { speedLevel_ = speedLevel_ % 3 + 1; }

    // ---- The chest that appears in the town.
    void setTownBoxes(int count) { boxAppeared_ = true, boxCount_ = count; }
    bool hasTownBoxAppeared() const { return boxAppeared_; }
    int townBoxCount() const { return boxCount_; }

  private:
    struct Record;
    std::unique_ptr<Record> record_;
    std::map<int, Monster> monsters_;
    std::map<int, FlightSceneResData> scenes_;
    std::map<int, GuideBossData> guideBosses_;
    FlightState state_ = FLIGHT_NOT_STORED;
    FlightType type_{};
    int stars_ = 0, speedLevel_ = 1, boxCount_ = 0;
    bool boxAppeared_ = false;
};

// A row as the server would send it.
VMonster convertToVMonster(const Monster& row);
