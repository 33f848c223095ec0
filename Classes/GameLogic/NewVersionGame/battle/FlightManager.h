#pragma once
#include <map>

#include "battle/FlightRecord.h"
#include "data/BattleRows.h"

class VMonster;

// Battle data that outlives a battle: monsters and backgrounds of the tables.
class FlightManager : public FlightRecord {
  public:
    static FlightManager* getFlightManagerIndance();

    // None before the login has read them.
    void addBossData(const Monster& row) { monsters_[row.data1] = row; }
    void addOneFlightSceneResData(const FlightSceneResData& row) { scenes_[row.data1] = row; }
    const Monster* getOneBossData(int id) const;
    const FlightSceneResData* getFlightSceneResData(int sceneId) const;

  private:
    std::map<int, Monster> monsters_;
    std::map<int, FlightSceneResData> scenes_;
};

// A row as the server would send it.
VMonster convertToVMonster(const Monster& row);
