#pragma once
#include <deque>
#include <string>
#include <vector>

#include "msg/kqMGuildMemberShowList.pb.h"
#include "msg/kqMGuildShowList.pb.h"
#include "msg/kqMGuildWorship.pb.h"
#include "Player.h"
#include "vo/KqVDonate.pb.h"
#include "vo/KqVGuild.pb.h"

namespace server {

// The player's guild, a part of him.
struct Guild {
    bool exists() const { return membership.guildid() != 0; }
    int mostMembers() const { return 20 + 5 * level; }
    GuildMemberShow* member(int roleId);
    const GuildMemberShow* chief() const;

    VGuild membership;  // contribution and exploit stand in the player's purse
    int level = 1, wealth = 0;
    std::string notice;
    std::vector<GuildMemberShow> members;  // the player among them
    std::deque<VDonate> donations;         // the latest first, as with the worships
    std::deque<RoleGuildWorship> worships;
    int lastWorship = 0;  // the day
};
inline Guild& guild(Player& player) { return player.part<Guild>(); }

std::vector<GuildShow> guildsOfZone();  // without the player's own

// As the game keeps it.
VGuild membershipOf(Player& player);
GuildMemberShow memberRow(const VRole& role, EGuildPermission rank);

}  // namespace server
