#pragma once
#include <memory>
#include <vector>

class FightMsg;
class VHurdle;
class VReward;
class VSimpleGen;

enum FlightState { FLIGHT_NOT_STORED = 0, FLIGHT_STORED = 1 };
enum FlightType {
    FLIGHT_TYPE_HURDLE = 1,
    FLIGHT_TYPE_ARENA = 2,
    FLIGHT_TYPE_KONGMING = 3,
    FLIGHT_TYPE_WORLD_BOSS = 5,
    FLIGHT_TYPE_GUILD = 6,
    FLIGHT_TYPE_FOUR_BEASTS = 7,
};

// The last battle that the server worked out itself, and what it brought. Part of FlightManager.
class FlightRecord {
  public:
    FlightRecord();
    ~FlightRecord();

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
    FlightState state_ = FLIGHT_NOT_STORED;
    FlightType type_{};
    int stars_ = 0, speedLevel_ = 1, boxCount_ = 0;
    bool boxAppeared_ = false;
};
