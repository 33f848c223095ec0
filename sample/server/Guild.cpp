/*
 * Searches the guild's member list and fills two messages: the membership, whose contribution
 * comes from the player, and a member row worked out from a role.
 */
#include "Guild.h"

#include <algorithm>

#include "Clock.h"

namespace server {

// The pointer leads into `members`, so it holds only until that vector grows or loses an element;
// null when no member has the id.
GuildMemberShow* Guild::member(int roleId) {
    auto found = std::ranges::find(members, roleId, &GuildMemberShow::roleid);
    return found == members.end() ? nullptr : &*found;
}

const GuildMemberShow* Guild::chief() const {
    auto found = std::ranges::find(members, EGuildPermission_Chief, &GuildMemberShow::guildpermission);
    return found == members.end() ? nullptr : &*found;
}

VGuild membershipOf(Player& player) {
    VGuild result = guild(player).membership;
    result.set_contribute(player.contribution);
    result.set_expolit(player.contribution);
    return result;
}

GuildMemberShow memberRow(const VRole& role, EGuildPermission rank) {
    GuildMemberShow row;
    row.set_roleid(role.id());
    row.set_name(role.name());
    row.set_level(role.level());
    row.set_guildpermission(rank);
    row.set_contribute(4680 * role.level());
    row.set_viplevel(role.viplevel());
    // Online gives 0; an offline role of level 12 was last there 5000 * 12 = 60000 seconds ago.
    row.set_lasttime(role.isonline() ? 0 : static_cast<int>(now()) - 5000 * role.level());
    return row;
}

}  // namespace server
