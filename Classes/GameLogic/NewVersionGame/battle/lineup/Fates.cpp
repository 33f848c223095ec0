/*
 * Reads the bonds of generals from the tables and tells which of them a lineup brings to life. The
 * list for one general does the filtering; the other two functions build on it and use a fate's
 * name to tell whether they have it already.
 */
#include "battle/lineup/Fates.h"

#include <algorithm>

#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "generals/GeneralManager.h"

namespace {

// "1_2,1_3": kind and general. None when it can't be met in a lineup.
std::vector<int> partnersOf(const std::string& condition) {
    constexpr int notOfGenerals = 2;
    std::vector<int> partners, parts;
    for (std::string_view entry : cells::split(condition, ',')) {
        CLoadXml::intParseUnderlineInt(std::string(entry), parts);
        // One entry that doesn't fit discards the whole condition: "1_2,2_7" gives no partners,
        // and genLuckList leaves out a fate without partners.
        if (parts.size() != 2 || parts[0] == notOfGenerals) return {};
        partners.push_back(parts[1]);
    }
    return partners;
}

bool raises(int bonus, int attribute) {
    const GenLuckAtt* row = CLoadXml::GetXml()->getGenLuckAttById(bonus);
    // An attribute of 0 accepts any bonus that has a row; a bonus without one raises nothing.
    return row && (attribute == 0 || row->attributes.at(static_cast<size_t>(attribute)) != 0);
}

}  // namespace

std::vector<Fate> genLuckList(int generalId, int attribute) {
    std::vector<Fate> fates;
    const GenLuck* row = CLoadXml::GetXml()->getGenLuckInfoById(generalId);
    // A general without a row gets an empty list. Names, conditions, bonuses and descriptions are
    // columns read at the same index, so they must be equally long.
    for (size_t i = 0; row && i < row->names.size(); ++i) {
        const std::vector<int> partners = partnersOf(row->conditions[i]);
        const bool within = std::ranges::all_of(
            partners, [](int id) { return GeneralManager::getInstance()->GetSimpleGen(id) != nullptr; });
        if (partners.empty() || !within || !raises(row->bonuses[i], attribute)) continue;
        fates.push_back({generalId, row->names[i], row->data2 + row->descriptions[i], partners});
    }
    return fates;
}

std::vector<Fate> genLuckList(std::vector<int> generals, int attribute) {
    std::vector<Fate> fates;
    // Sorting makes the result independent of the caller's order: a fate shared by generals 3 and
    // 8 is listed under 3.
    std::ranges::sort(generals);
    for (int general : generals) {
        for (Fate& fate : genLuckList(general, attribute)) {
            if (std::ranges::find(fates, fate.name, &Fate::name) == fates.end()) {
                fates.push_back(std::move(fate));
            }
        }
    }
    return fates;
}

std::string getActiveGenLuck(const std::vector<int>& own, const std::vector<int>& lineup) {
    std::vector<std::string> names;
    const auto stands = [&](int id) { return std::ranges::find(lineup, id) != lineup.end(); };
    for (int general : own) {
        for (const Fate& fate : genLuckList(general)) {
            const bool isNew = std::ranges::find(names, fate.name) == names.end();
            // Only the partners are looked for in the lineup; that the general itself stands there
            // is up to the caller.
            if (isNew && std::ranges::all_of(fate.partners, stands)) names.push_back(fate.name);
        }
    }
    std::string text;
    for (const std::string& name : names) text += name + "  ";
    return text;
}
