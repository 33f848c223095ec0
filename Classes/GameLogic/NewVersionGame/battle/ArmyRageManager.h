#pragma once
#include <map>

#include "data/BattleRows.h"

// How fast the rage of each soldier type grows.
class ArmyRageManager {
  public:
    static ArmyRageManager* getArmyRageManager();
    void addArmyRageData(const ArmyRageData& row) { rows_[row.data1] = row; }
    // Zeros for a type without a row.
    const ArmyRageData& getArmyRage(int soldierType) { return rows_[soldierType]; }

  private:
    std::map<int, ArmyRageData> rows_;
};
