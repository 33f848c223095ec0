/*
 * Makes opponents out of the people of the zone: a ladder by level with the player at its end, and
 * for each rival an army that follows from his level and his place in people(). No chance is
 * involved, so the same rival brings the same generals.
 */
#include "Rivals.h"

#include <algorithm>

#include "People.h"

namespace server {
namespace {

struct Ladder {
    std::vector<int> roles;
};

}  // namespace

std::vector<int>& ladder(Player& player) {
    // Built once and kept with the player, so changes made through the returned reference last.
    std::vector<int>& roles = player.part<Ladder>().roles;
    if (!roles.empty()) return roles;
    std::vector<VRole> byLevel = people();
    std::ranges::sort(byLevel, std::greater(), &VRole::level);
    for (const VRole& role : byLevel) roles.push_back(role.id());
    roles.push_back(player.role.id());
    return roles;
}

int rankOf(Player& player, int roleId) {
    const std::vector<int>& roles = ladder(player);
    auto found = std::ranges::find(roles, roleId);
    return found == roles.end() ? 0 : static_cast<int>(found - roles.begin()) + 1;
}

const VRole& roleOf(const Player& player, int roleId) {
    const VRole* role = person(roleId);
    return role ? *role : player.role;
}

// His own general, and with growing level those whom his neighbours have too.
std::vector<VGenInfo> generalsOf(const VRole& rival) {
    // Level 9 gives one general, level 25 three, and from level 40 on there are five.
    const size_t count = std::min<size_t>(5, 1 + static_cast<size_t>(rival.level()) / 10);
    const auto& all = people();
    const auto first = static_cast<size_t>(std::ranges::find(all, rival.id(), &VRole::id) - all.begin());
    std::vector<VGenInfo> generals;
    for (size_t i = 0; i < count; ++i) {
        // Past the last of the people it goes on with the first.
        generals.push_back(Player::makeGeneral(all[(first + i) % all.size()].roleiconid(), rival.level()));
    }
    return generals;
}

void addArmyOf(const VRole& rival, List<VGenInfo>& generals, List<VGeneralPos>& places) {
    int place = 0;
    for (const VGenInfo& general : generalsOf(rival)) {
        *generals.Add() = general;
        VGeneralPos& position = *places.Add();
        position.set_genid(general.genid());
        position.set_pos(static_cast<EGeneralBattlePos>(++place));
    }
}

}  // namespace server
