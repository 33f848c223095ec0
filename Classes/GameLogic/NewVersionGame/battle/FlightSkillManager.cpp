/*
 * Holds the skill rows of the tables by id and works out the numbers shown for a general's skill
 * at a level. The rows are loaded once, on first access. parsePairs reads the lists packed into
 * table cells; it needs no instance, and the ruses and the unit skills use it too.
 */
#include "battle/FlightSkillManager.h"

#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"

FlightSkillManager* FlightSkillManager::getFlightSkillManager() {
    static FlightSkillManager* manager = [] {
        auto created = new FlightSkillManager;  // outlives every static
        CLoadXml::GetXml()->sendRowsTo<_FlightSkill_>(
            [=](const _FlightSkill_& row) { created->addFlightSkillData(row); });
        return created;
    }();
    return manager;
}

const _FlightSkill_* FlightSkillManager::getFlightSkillData(int id) const {
    auto found = rows_.find(id);
    return found == rows_.end() ? nullptr : &found->second;
}

// Splits "1_50,2_30" into (1, 50) and (2, 30). An entry without a second number gets 0 for it, so
// "7" gives (7, 0). Both an empty text and "0" mean no entries.
std::vector<std::pair<int, int>> FlightSkillManager::parsePairs(const std::string& text) {
    std::vector<std::pair<int, int>> pairs;
    if (text.empty() || text == "0") return pairs;
    for (std::string_view entry : cells::split(text, ',')) {
        auto numbers = cells::split(entry, '_');
        pairs.emplace_back(cells::number(numbers[0]), numbers.size() > 1 ? cells::number(numbers[1]) : 0);
    }
    return pairs;
}

std::vector<float> FlightSkillManager::getSkillLevelUpCountArr(int generalId, int, int level,
                                                               int previousLevel, bool gainOnly) const {
    std::vector<float> values;
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    // The way leads from the general to its skill id in data8 and then to the row; a gap anywhere
    // gives an empty list.
    const _FlightSkill_* row = general ? getFlightSkillData(general->data8) : nullptr;
    if (!row) return values;

    // With gainOnly just the levels gained count: from level 3 to 5 that is 2 instead of 5.
    const int levels = gainOnly ? level - previousLevel : level;
    if (row->data25 != 0) values.push_back(static_cast<float>(row->data25 / 100 * levels));
    auto amounts = parsePairs(row->data26), modes = parsePairs(row->data11);
    for (size_t i = 0; i < amounts.size(); ++i) {
        // An amount without a mode at the same place gets mode 0 and adds the value 0, whereas a
        // zero amount adds no entry.
        const int amount = amounts[i].second, mode = i < modes.size() ? modes[i].first : 0;
        if (amount == 0) continue;
        values.push_back(mode == 1   ? static_cast<float>(levels * amount / 100)
                         : mode == 2 ? static_cast<float>(levels * amount / 100.0)
                                     : 0);
    }
    // The debuff values come last, after the data25 and data26 ones. Since zero amounts are
    // dropped, a value's place in the list does not tell which column it came from.
    for (auto [id, amount] : parsePairs(row->data27)) {
        if (amount != 0)
            values.push_back(static_cast<float>(gainOnly ? levels * amount / 100 : amount / 100 * level));
    }
    return values;
}
