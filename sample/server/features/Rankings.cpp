// The rankings, the cards of who stands in them, and duels.
#include <algorithm>
#include <map>

#include "data/GeneralRows.h"
#include "Feature.h"
#include "Friends.h"
#include "Guild.h"
#include "msg/KqMCharts.pb.h"
#include "msg/KqMSoloWithPlayerOnChart.pb.h"
#include "People.h"
#include "Rivals.h"

namespace {

// Answers requests for the charts, for the cards of those who stand in them, and for duels. A role
// is either a person of the zone, known to server::person(), or else taken to be the player, whose
// generals are then read from Player itself. Charts are built anew for each request and nothing is
// kept here in between. A rank is the place in the ordered list, counted from 1, and the player's
// own row is also copied into mychart.
bool isFriend(Player& player, int roleId) { return player.part<server::Friends>().friends.contains(roleId); }

// For the player these are the fighters alone, while collectionOf() counts all the generals he
// owns. The result holds copies, so changing it leaves the player's generals as they are.
std::vector<VGenInfo> generalsOf(Player& player, const VRole& role) {
    if (server::person(role.id())) return server::generalsOf(role);
    std::vector<VGenInfo> own;
    for (VGenInfo* general : player.fighters()) own.push_back(*general);
    return own;
}

// By camp: 1 none of the three, 2 Wei, 3 Shu, 4 Wu.
std::map<int, int> collectionOf(const Player& player, const VRole& role) {
    std::map<int, int> camps;
    const auto count = [&](int general) {
        const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(general);
        // Ids without a row are passed over and add to no camp.
        if (row) camps[row->data19]++;
    };
    if (!server::person(role.id())) {
        for (const auto& [id, general] : player.generals) count(id);
    } else {
        // No collection is stored for people of the zone, so it follows from their level: at level
        // 30 they have the generals 1 to 30, less the ids without a row. It comes out the same
        // each time.
        for (int id = 1; id <= role.level(); ++id) count(id);
    }
    return camps;
}

int sum(const std::map<int, int>& camps) {
    int total = 0;
    for (auto [camp, generals] : camps) total += generals;
    return total;
}

// ---- Charts

// All of the zone with the player's, the best first.
std::vector<GuildShow> allGuilds(Player& player) {
    std::vector<GuildShow> all = server::guildsOfZone();
    const server::Guild& own = server::guild(player);
    // Added only if the zone's list lacks it, or it would stand there twice, and only if the
    // player has a guild.
    if (std::ranges::find(all, own.membership.guildid(), &GuildShow::guildid) == all.end() && own.exists()) {
        GuildShow& row = all.emplace_back();
        row.set_guildid(own.membership.guildid());
        row.set_guildname(own.membership.guildname());
        // A guild may have no chief at hand; its name is then left empty.
        row.set_chairmanname(own.chief() ? own.chief()->name() : "");
        row.set_guildlevel(own.level);
        row.set_curmembercount(static_cast<int>(own.members.size()));
    }
    // Stable, so equals keep their order and an own guild that was added above comes after them.
    // With levels 5, 3 and 3 in the zone and an own guild of 3, the own one is fourth.
    std::ranges::stable_sort(all, std::greater(), &GuildShow::guildlevel);
    return all;
}

void showGuilds(Player& player, RespViewChartMsg& reply) {
    int rank = 0;
    for (const GuildShow& guild : allGuilds(player)) {
        VChartEntity& entry = *reply.add_vchartentity();
        entry.set_rank(++rank);
        entry.set_id(guild.guildid());
        entry.set_name(guild.guildname());
        entry.set_level(guild.guildlevel());
        // Copied last, when the rank and all the other fields are in the entry.
        if (guild.guildid() == server::guild(player).membership.guildid()) *reply.mutable_mychart() = entry;
    }
}

void showChart(Player& player, const ReqViewChartMsg& request, RespViewChartMsg& reply) {
    reply.set_type(request.type());
    if (request.type() == ViewChartType_Guilds) return showGuilds(player, reply);

    const bool collections = request.type() == ViewChartType_Generals;
    // What a chart goes by: the size of the collection for generals, the level otherwise. The same
    // number orders the rows and is sent in their level field.
    const auto worth = [&](const VRole& role) {
        return collections ? sum(collectionOf(player, role)) : role.level();
    };
    std::vector<VRole> roles;
    for (int id : server::ladder(player)) roles.push_back(server::roleOf(player, id));
    // The ladder already has the order of the battle chart, so that one is left as it is. In the
    // others, roles of equal worth stay in ladder order.
    if (request.type() != ViewChartType_Battle) std::ranges::stable_sort(roles, std::greater(), worth);
    int rank = 0;
    for (const VRole& role : roles) {
        VChartEntity& entry = *reply.add_vchartentity();
        entry.set_rank(++rank);
        entry.set_id(role.id());
        entry.set_iconid(role.roleiconid());
        entry.set_name(role.name());
        entry.set_level(worth(role));
        entry.set_viplevel(role.viplevel());
        if (role.id() == player.role.id()) *reply.mutable_mychart() = entry;
    }
}

// ---- Cards

void showPlayer(Player& player, const ReqViewChartPlayerMsg& request, RespViewChartPlayerMsg& reply) {
    // Rank 0 means that the role isn't on the ladder. This is settled first, since the card below
    // is filled without further checks.
    if (server::rankOf(player, request.roleid()) == 0) {
        return reply.set_status(RespViewChartPlayerMsg::FAILED_UNKNOWN_ERR);
    }
    const VRole& role = server::roleOf(player, request.roleid());
    ChartPlayer& card = *reply.mutable_player();
    card.set_roleid(role.id());
    card.set_iconid(role.roleiconid());
    card.set_name(role.name());
    card.set_level(role.level());
    int power = 0;
    // The total is summed over the same generals that the card lists, so the two agree.
    for (const VGenInfo& general : generalsOf(player, role)) {
        power += Player::strength(general);
        *card.add_simplegen() = Player::simple(general);
    }
    card.set_combatpowertotal(power);
    const std::vector<GuildShow> guilds = allGuilds(player);
    // Searched by the chairman's name, so the card of a guild's head gets the guild name, and for
    // others the field stays unset.
    auto guild = std::ranges::find(guilds, role.name(), &GuildShow::chairmanname);
    if (guild != guilds.end()) card.set_guildname(guild->guildname());
    reply.set_isfriend(isFriend(player, role.id()));
}

void showCollector(Player& player, const ReqViewCollectGeneralPlayerMsg& request,
                   RespViewCollectGeneralPlayerMsg& reply) {
    const VRole& role = server::roleOf(player, request.roleid());
    std::map<int, int> camps = collectionOf(player, role);
    CollectGeneralPlayer& card = *reply.mutable_player();
    card.set_roleid(role.id());
    card.set_iconid(role.roleiconid());
    card.set_name(role.name());
    card.set_level(role.level());
    // Summed over all camps, those of generals who belong to none of the three included.
    card.set_generalamount(sum(camps));
    // The brackets give 0 for a camp without generals, and since they may add that entry, the map
    // can't be const.
    card.set_weicampgeneral(camps[2]);
    card.set_shucampgeneral(camps[3]);
    card.set_wucampgeneral(camps[4]);
    card.set_herogroupgeneral(camps[1]);
    reply.set_isfriend(isFriend(player, role.id()));
}

void showGuild(Player& player, const ReqViewGuildChartGuildMsg& request, RespViewGuildChartGuildMsg& reply) {
    const std::vector<GuildShow> guilds = allGuilds(player);
    auto guild = std::ranges::find(guilds, request.guildid(), &GuildShow::guildid);
    if (guild == guilds.end()) return reply.set_status(RespViewGuildChartGuildMsg::FAILED_UNKNOWN_ERR);
    GuildDetail& card = *reply.mutable_guilddetail();
    card.set_name(guild->guildname());
    card.set_guildlevel(guild->guildlevel());
    card.set_chairmanname(guild->chairmanname());
    card.set_num(guild->curmembercount());
    const server::Guild& own = server::guild(player);
    const bool isOwn = guild->guildid() == own.membership.guildid();
    // The player's guild shows its own notice, the others this common one.
    card.set_notice(isOwn ? own.notice
                          : "新人多捐獻，老人多提攜。每晚八點軍團戰，請諸位將軍提前布陣；"
                            "連續三日不至者，請另投明主。");
    // Tells whether the player is in some guild, not whether he is in this one.
    reply.set_isjoinguild(own.exists());
}

void duel(Player& player, const ReqSoloWithPlayerOnChartMsg& request, RespSoloWithPlayerOnChartMsg& reply) {
    // The player isn't among the people of the zone, so his own id is refused like an unknown one.
    const VRole* rival = server::person(request.roleid());
    if (!rival) return reply.set_status(RespSoloWithPlayerOnChartMsg::FAILED_UNKNOWN_ERR);
    // The reply carries the two armies and no result. Ours stands as the player's lineup for duels
    // has it.
    server::addArmy(player, ShowGenPosType_Duel, *reply.mutable_ourgeninfolist(),
                    *reply.mutable_ourvgenposlist());
    server::addArmyOf(*rival, *reply.mutable_othergeninfolist(), *reply.mutable_othervgenposlist());
}

const Answers answers{showChart, showPlayer, showCollector, showGuild, duel};

}  // namespace
