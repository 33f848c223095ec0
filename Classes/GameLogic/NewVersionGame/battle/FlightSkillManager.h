#pragma once
#include <map>
#include <vector>

#include "data/BattleRows.h"

// The skills of generals. A general's skill has the general's own id.
class FlightSkillManager {
  public:
    static FlightSkillManager* getFlightSkillManager();

    void addFlightSkillData(const _FlightSkill_& row) { rows_[row.data1] = row; }
    const _FlightSkill_* getFlightSkillData(int id) const;
    // Columns such as "7_25,8_30"; "0" and nothing are empty lists, a missing second number is 0.
    static std::vector<std::pair<int, int>> parsePairs(const std::string& text);
    // The numbers of the texts of a general's skill, in their order: addition, buff values, debuff values.
    // With gainOnly what the level has more than the previous one.
    std::vector<float> getSkillLevelUpCountArr(int generalId, int skillId, int level, int previousLevel,
                                               bool gainOnly) const;

  private:
    std::map<int, _FlightSkill_> rows_;
};
