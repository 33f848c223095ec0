#pragma once
#include <array>
#include <map>

#include "data/BattleRows.h"

// Where units stand before the battle, and the units that can be called into it.
class FlightXmlConfig {
  public:
    using Points = std::array<engine::Vec2, 5>;
    static FlightXmlConfig* getFlihtConfigIndance();

    void addGenPointData(const GenStation& row) { generals_[row.data1] = row.points; }
    void addSoildPointData(const SooildStation& row) { soldiers_[row.data1] = row.points; }
    void addOneReinforcementData(const ReinforcementData& row) { reinforcements_[row.data1] = row; }

    // Of a row picked at random, none when it is missing: the places of the five generals, and those of five
    // soldiers seen from their general.
    const Points* getGenPointData() const;
    const Points* getSoildPointData() const;
    const ReinforcementData* getReinforcementData(int id) const;

  private:
    std::map<int, Points> generals_, soldiers_;
    std::map<int, ReinforcementData> reinforcements_;
};
