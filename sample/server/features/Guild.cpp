// Guilds: those of the zone, founding and joining one, its members and officers.
#include "Guild.h"

#include <algorithm>
#include <set>

#include "data/TownRows.h"
#include "engine/base/Utf8.h"
#include "Feature.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMGuildAlertLevel.pb.h"
#include "msg/kqMGuildApply.pb.h"
#include "msg/kqMGuildChangeNotice.pb.h"
#include "msg/KqMGuildChat.pb.h"
#include "msg/kqMGuildCreate.pb.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/KqMGuildDissolution.pb.h"
#include "msg/kqMGuildExit.pb.h"
#include "msg/KqMGuildInvit.pb.h"
#include "msg/kqMGuildLevelUp.pb.h"
#include "msg/kqMGuildMemberAppoint.pb.h"
#include "msg/kqMGuildMemberDetail.pb.h"
#include "msg/kqMGuildMemberKickOut.pb.h"
#include "msg/KqMGuildRefuse.pb.h"
#include "msg/KqMPushVGuild.pb.h"
#include "People.h"

namespace {

using server::guild, server::Guild;

// Lies apart from the ids of the neighbours, which run from 1 to 5, so the player's own guild
// can't be mistaken for one of them.
constexpr int ownGuildId = 100;
// The two limits have different units: a name is measured in characters, a notice in bytes. With
// three bytes to a usual Chinese character, 135 bytes hold 45 of them.
constexpr size_t longestName = 8, longestNotice = 135;

// ---- The guilds of the zone

struct Neighbour {
    int id;
    const char* name;
    // The chief is a role id, as are the others below, and isn't repeated among them. Each id must
    // be known to server::person, because its result is used without a check.
    int chief, level, wealth, lowestLevel;
    bool isClosed;
    std::vector<int> others;  // members
};
const std::vector<Neighbour> neighbours{
    {1, "臥龍書院", 101, 4, 1215000, 35, false, {105, 112}}, {2, "虎牢鐵騎", 108, 5, 3360000, 0, true, {111}},
    {3, "江東水師", 103, 3, 294000, 10, false, {107, 109}},  {4, "白帝夜話", 106, 2, 31000, 0, false, {104}},
    {5, "長坂義從", 102, 2, 26000, 0, false, {110}},
};
// Gives null for an unknown id, the player's own guild included. The pointer stays valid, since
// the list doesn't change.
const Neighbour* neighbour(int id) {
    auto found = std::ranges::find(neighbours, id, &Neighbour::id);
    return found == neighbours.end() ? nullptr : &*found;
}

struct Invitations {
    // A new player starts with one invitation, from guild 3.
    std::set<int> guilds{3};
};

GuildShow show(const Neighbour& other) {
    const VRole* chief = server::person(other.chief);
    GuildShow row;
    row.set_guildid(other.id);
    row.set_guildname(other.name);
    row.set_chairmanname(chief->name());
    row.set_charimanviplevel(chief->viplevel());
    row.set_guildlevel(other.level);
    row.set_wealth(other.wealth);
    // The chief is added to the others: guild 1 has two others and shows 3 members.
    row.set_curmembercount(static_cast<int>(other.others.size()) + 1);
    // A guild of level 4 has room for 40.
    row.set_membercountmax(20 + 5 * other.level);
    row.set_status(other.isClosed ? GuildShow::CANNOT_APPLY : GuildShow::CAN_APPLY);
    row.set_guildinvitename(chief->name());
    return row;
}

}  // namespace

// Stands outside the unnamed namespace because other files may call it; the rows are built anew at
// each call.
std::vector<GuildShow> server::guildsOfZone() {
    std::vector<GuildShow> rows;
    std::ranges::transform(neighbours, std::back_inserter(rows), show);
    return rows;
}

namespace {

void list(Player& player, const ReqGuildShowListMsg&, RespGuildShowListMsg& reply) {
    const auto& invitations = player.part<Invitations>().guilds;
    // A guild goes into one of the two lists, never both: those that have invited the player apart
    // from the rest.
    for (const Neighbour& other : neighbours) {
        *(invitations.contains(other.id) ? reply.add_inviteguildlist() : reply.add_guildshowlist()) =
            show(other);
    }
}

// ---- Founding and joining

void enter(Player& player, int id, const std::string& name, EGuildPermission rank) {
    // Starts from an empty guild and replaces the old one whole at the end, so no members, notice
    // or records of an earlier guild remain.
    Guild fresh;
    fresh.membership.set_guildid(id);
    fresh.membership.set_guildname(name);
    fresh.membership.set_permission(rank);
    // The player is the first and only member here; join puts the others in front of him
    // afterwards.
    fresh.members.push_back(server::memberRow(player.role, rank));
    fresh.members[0].set_contribute(player.contribution);
    fresh.members[0].set_lasttime(0);
    guild(player) = fresh;
}

void found(Player& player, const ReqCreateGuildMsg& request, RespCreateGuildMsg& reply) {
    using Reply = RespCreateGuildMsg;
    const std::string& name = request.name();
    // Set before the checks, so that a refusal carries the player's gold too. It is set again at
    // the end, when the price has been paid.
    reply.set_surplusgold(player.role.gold());
    if (guild(player).exists()) return reply.set_status(Reply::FAILED_HAS_BEEN_IN_GUILD);
    if (name.empty() || engine::utf8::length(name) > longestName) {
        return reply.set_status(Reply::FAILED_NAME_ILLEGAL_PARAMS);
    }
    // Only the neighbours' names can be taken, and only an exact match counts.
    if (std::ranges::find(neighbours, name, &Neighbour::name) != neighbours.end()) {
        return reply.set_status(Reply::FAILED_NAME_ALREADY_EXISTS);
    }
    if (player.role.level() < server::setting("create_guild_need_level"))
        return reply.set_status(Reply::FAILED_LEVEL_LIMIT);
    // Paying is the last check, so no refusal comes after the gold is gone.
    if (!player.payGold(server::setting("create_guild_need_gold")))
        return reply.set_status(Reply::FAILED_NOT_ENOUGH_GOLD);
    enter(player, ownGuildId, name, EGuildPermission_Chief);
    *reply.mutable_vguild() = server::membershipOf(player);
    reply.set_surplusgold(player.role.gold());
}

// What the members gave before the player came.
void addRecords(Guild& joined, int newcomer) {
    // Four rounds over all members but the newcomer. In guild 1, with three members before him,
    // that makes 12 donations and 12 worships.
    for (int day = 0; day < 4; ++day) {
        for (const GuildMemberShow& member : joined.members) {
            if (member.roleid() == newcomer) continue;
            VDonate& donation = joined.donations.emplace_back();
            donation.set_roleid(member.roleid());
            donation.set_rolename(member.name());
            // Rounds 0 and 2 give 1000, rounds 1 and 3 give 100, so each member has given 2200.
            donation.set_donatevalue(day % 2 ? 100 : 1000);
            RoleGuildWorship& worship = joined.worships.emplace_back();
            worship.set_roleid(member.roleid());
            worship.set_name(member.name());
            // Each comparison adds 0 or 1: VIP level 1 gives 1, level 5 gives 2 and level 8 gives
            // 3.
            worship.set_recentlv(1 + (member.viplevel() > 1) + (member.viplevel() > 7));
        }
    }
}

// The common end of applying and of accepting an invitation. It checks nothing itself: the callers
// must have made sure that the player has no guild, since enter overwrites it.
void join(Player& player, const Neighbour& other) {
    // Has to come first, because it replaces the whole guild and would wipe the level, wealth and
    // notice set below.
    enter(player, other.id, other.name, EGuildPermission_Member);
    Guild& joined = guild(player);
    joined.level = other.level;
    joined.wealth = other.wealth;
    joined.notice = "每晚八時齊聚虎牢關，先破糧倉，再取武庫；新入團者先捐獻，再祭拜。未到者罰酒三杯！";
    for (int id : other.others) {
        // Inserting at the front turns the order round. Others 105 and 112 under chief 101 end as
        // 101, 112, 105 and then the player. The first in the neighbour's list, here 105, becomes
        // warlord.
        joined.members.insert(
            joined.members.begin(),
            server::memberRow(*server::person(id),
                              id == other.others[0] ? EGuildPermission_Warlord : EGuildPermission_Member));
    }
    joined.members.insert(joined.members.begin(),
                          server::memberRow(*server::person(other.chief), EGuildPermission_Chief));
    // Needs the finished member list, as the records are made from it.
    addRecords(joined, player.role.id());
    // Used up by either way in; a player who leaves later has to apply like anyone else.
    player.part<Invitations>().guilds.erase(other.id);
}

// An application is decided at once: whoever passes the checks is a member when the reply goes
// out.
void apply(Player& player, const ReqGuildApplyMsg& request, RespGuildApplyMsg& reply) {
    using Reply = RespGuildApplyMsg;
    const Neighbour* other = neighbour(request.guildid());
    if (!other) return reply.set_status(Reply::FAILED_UNKNOWN_ERR);
    if (guild(player).exists()) return reply.set_status(Reply::FAILED_NOT_ALLOW);
    if (other->isClosed) return reply.set_status(Reply::FAILED_REFUSE_JOIN);
    if (player.role.level() < other->lowestLevel) {
        // Tells the client which level is asked for; the other refusals leave this field unset.
        reply.set_levellimit(other->lowestLevel);
        return reply.set_status(Reply::FAILED_LEVEL_LIMIT);
    }
    join(player, *other);
    *reply.mutable_vguild() = server::membershipOf(player);
}

void answerInvitation(Player& player, const ReqProcessGuildInviteMsg& request,
                      RespProcessGuildInviteMsg& reply) {
    using Reply = RespProcessGuildInviteMsg;
    auto& invitations = player.part<Invitations>().guilds;
    // Refusing comes before the guild check, so a player who has a guild can still clear his
    // invitations. Refusing one that doesn't exist succeeds too.
    if (request.isagree() == ReqProcessGuildInviteMsg::REFUSE) {
        invitations.erase(request.guildid());
        return reply.set_status(Reply::REFUSE_SUCC);
    }
    if (guild(player).exists()) return reply.set_status(Reply::AGREEGUILD_FAILED_HAVEGUILD);
    const Neighbour* other = neighbour(request.guildid());
    // The invitation stands in for the conditions of apply: guild 3 asks for level 10, yet an
    // invited player of level 5 gets in.
    if (!other || !invitations.contains(other->id)) return reply.set_status(Reply::AGREEGUILD_FAILED_UNKNOW);
    join(player, *other);
    *reply.mutable_vguild() = server::membershipOf(player);
    reply.set_status(Reply::AGREEGUILD_SUCC);
}

void isInvited(Player& player, const ReqGuildInvitedOrNotMsg& request, RespGuildInvitedOrNotMsg& reply) {
    const bool invited = player.part<Invitations>().guilds.contains(request.guildid());
    reply.set_status(invited ? RespGuildInvitedOrNotMsg::SUCC : RespGuildInvitedOrNotMsg::FAILED);
}

// ---- The house

void detail(Player& player, const ReqGuildDetailMsg&, RespGuildDetailMsg& reply) {
    const Guild& own = guild(player);
    if (!own.exists()) return reply.set_status(RespGuildDetailMsg::FAILED_NOT_ALLOW);
    GuildDetail& detail = *reply.mutable_guilddetail();
    detail.set_guildlevel(own.level);
    detail.set_name(own.membership.guildname());
    // Counts on a guild having a chief at all times. enter and join set one, and appoint, kickOut
    // and leave keep one.
    detail.set_chairmanname(own.chief()->name());
    detail.set_chairmanroleid(own.chief()->roleid());
    detail.set_num(static_cast<int>(own.members.size()));
    detail.set_nummax(own.mostMembers());
    detail.set_wealth(own.wealth);
    detail.set_notice(own.notice);
}

void members(Player& player, const ReqGuildMemberShowListMsg&, RespGuildMemberShowListMsg& reply) {
    // Without a guild there are no members, and the reply is an empty list.
    for (const GuildMemberShow& member : guild(player).members) *reply.add_guildmembershowlist() = member;
}

void memberDetail(Player& player, const ReqGuildMemberDetailMsg& request, RespGuildMemberDetailMsg& reply) {
    const GuildMemberShow* member = guild(player).member(request.targetroleid());
    if (!member) return reply.set_status(RespGuildMemberDetailMsg::FAILED_NULL);
    GuildMemberDetail& detail = *reply.mutable_guildmemberdetail();
    detail.set_roleid(member->roleid());
    detail.set_name(member->name());
    detail.set_level(member->level());
    detail.set_guildpermission(member->guildpermission());
}

void levelUp(Player& player, const ReqGuildLevelUpMsg&, RespGuildLevelUpMsg& reply) {
    Guild& own = guild(player);
    const auto& levels = server::tables().GetGuildConfig();
    // The price of a level stands in the row of that level, so a guild of level 2 looks at row 3.
    // No such row means the highest level is reached.
    const auto next = levels.find(own.level + 1);
    // Any rank above plain member may raise the level.
    if (!own.exists() || own.membership.permission() == EGuildPermission_Member) {
        reply.set_status(RespGuildLevelUpMsg::FAILED_NOT_ALLOW);
    } else if (next == levels.end()) {
        reply.set_status(RespGuildLevelUpMsg::FAILED_HAS_LEVEL_MAX);
    } else if (own.wealth < next->second.data2) {
        reply.set_status(RespGuildLevelUpMsg::FAILED_WEALTH_NOT_ENOUGH);
    } else {
        own.wealth -= next->second.data2;
        own.level++;
    }
    // Sent after a refusal as well, with the unchanged numbers, so the client can set its display
    // right either way.
    reply.set_wealth(own.wealth);
    reply.set_curlevel(own.level);
}

// Doesn't read the message itself; the reply brings only the guild's name and its member counts.
void chat(Player& player, const ReqGuildChatMsg&, RespGuildChatMsg& reply) {
    const Guild& own = guild(player);
    if (!own.exists()) return reply.set_status(RespGuildChatMsg::ERROR_UNKNOW);
    reply.set_status(RespGuildChatMsg::GUILD_CHAT_INFO_SUCC);
    reply.set_guuildname(own.membership.guildname());
    reply.set_guildcountnum(static_cast<int>(own.members.size()));
    reply.set_guildmaxnum(own.mostMembers());
}

// ---- Officers

void tell(Player& player, RespPushVGuildMsg::Event event, int roleId) {
    // Pushes the membership as it is at the moment of the call, so callers must make their changes
    // first.
    RespPushVGuildMsg news;
    news.set_event(event);
    news.set_targetroleid(roleId);
    *news.mutable_guild() = server::membershipOf(player);
    server::push(news);
}

bool leads(Player& player) { return guild(player).membership.permission() == EGuildPermission_Chief; }

// Whoever is invited comes at once.
void invite(Player& player, const ReqGuildInviteRoleMsg& request, RespGuildInviteRoleMsg& reply) {
    using Reply = RespGuildInviteRoleMsg;
    Guild& own = guild(player);
    const VRole* role = server::person(request.targetid());
    if (!role || !own.exists() || own.membership.permission() == EGuildPermission_Member) {
        return reply.set_status(Reply::INVITE_FAILED_UNKNOW);
    }
    // Keeps a role from standing in the list twice, which the lookups by role id rely on.
    if (own.member(role->id())) return reply.set_status(Reply::INVITE_FAILED_HAVEGUILD);
    if (static_cast<int>(own.members.size()) >= own.mostMembers()) {
        return reply.set_status(Reply::INVITE_FAILED_ROLE_FULL);
    }
    // Joins at the end of the list, whereas join builds its list from the front.
    own.members.push_back(server::memberRow(*role, EGuildPermission_Member));
    reply.set_status(Reply::INVITE_SUCC);
    tell(player, RespPushVGuildMsg::JOIN, role->id());
}

void appoint(Player& player, const ReqGuildMemberAppointMsg& request, RespGuildMemberAppointMsg& reply) {
    using Reply = RespGuildMemberAppointMsg;
    Guild& own = guild(player);
    // Points into the member list. It stays good to the end because nothing here adds or removes
    // members.
    GuildMemberShow* member = own.member(request.targetroleid());
    if (!leads(player)) return reply.set_status(Reply::FAILED_PERMISSION_NOT_ALLOW);
    // The chief can't appoint himself. Otherwise naming himself chief would run into the handover
    // below and leave the guild without one.
    if (!member || member->roleid() == player.role.id()) return reply.set_status(Reply::FAILED_UNKNOW_ERROR);
    constexpr int mostWarlords = 2;
    const auto isWarlord = [](const GuildMemberShow& other) {
        return other.guildpermission() == EGuildPermission_Warlord;
    };
    // Two warlords at most. One who is a warlord already passes, since appointing him again
    // doesn't raise the count.
    if (request.guildpermission() == EGuildPermission_Warlord && !isWarlord(*member) &&
        std::ranges::count_if(own.members, isWarlord) >= mostWarlords) {
        return reply.set_status(Reply::FAILED_PERMISSION_FULL);
    }
    member->set_guildpermission(request.guildpermission());
    // Only naming a new chief goes on from here: the old one steps down to member, so that there
    // is a single chief.
    if (request.guildpermission() != EGuildPermission_Chief) return;
    own.member(player.role.id())->set_guildpermission(EGuildPermission_Member);
    // The player's rank is kept twice, in his member row and in his membership. Both must change
    // together, because leads reads the membership and the member list shows the row.
    own.membership.set_permission(EGuildPermission_Member);
    tell(player, RespPushVGuildMsg::PERMISSION, player.role.id());
}

void kickOut(Player& player, const ReqGuildMemberKickOutMsg& request, RespGuildMemberKickOutMsg& reply) {
    Guild& own = guild(player);
    const GuildMemberShow* member = own.member(request.targetroleid());
    // A smaller permission value is the higher rank. The player must stand strictly above the
    // target, so he can remove neither his equals nor himself.
    if (!member || own.membership.permission() >= member->guildpermission()) {
        return reply.set_status(RespGuildMemberKickOutMsg::FAILED_PERMISSION_NOT_ALLOW);
    }
    // Compares with the id from the request, not through member, which points into the very list
    // being shifted.
    std::erase_if(own.members, [&](const auto& other) { return other.roleid() == request.targetroleid(); });
    tell(player, RespPushVGuildMsg::KICKOUT, request.targetroleid());
}

void changeNotice(Player& player, const ReqGuildChangeNoticeMsg& request, RespGuildChangeNoticeMsg& reply) {
    if (!leads(player)) return reply.set_status(RespGuildChangeNoticeMsg::FAILED_PERMISSION_NOT_ALLOW);
    // Counts bytes, unlike the check of a guild's name.
    if (request.content().size() > longestNotice) {
        return reply.set_status(RespGuildChangeNoticeMsg::FAILED_UNKNOW_ERROR);
    }
    guild(player).notice = request.content();
}

void limitLevel(Player& player, const reqAlertLevelMsg& request, respAlertLevelMsg& reply) {
    using Reply = respAlertLevelMsg;
    // The rank is judged before the level, and levels from 0 to 99 pass. The status then decides
    // whether anything is stored.
    reply.set_status(!leads(player)                                ? Reply::ALERT_GUILE_LEVEL_FAILED_NO_ALLOW
                     : request.level() < 0 || request.level() > 99 ? Reply::ALERT_GUILE_LEVEL_FAILED_LEVEL_ERR
                                                                   : Reply::ALERT_GUILE_LEVEL_SUCC);
    if (reply.status() != Reply::ALERT_GUILE_LEVEL_SUCC) return;
    guild(player).membership.set_limitlv(request.level());
    // Setting a level opens the guild again after refuseAll has closed it.
    guild(player).membership.set_isrefuse(0);
}

void refuseAll(Player& player, const ReqRefuseApplyGuildMsg&, RespRefuseApplyGuildMsg& reply) {
    reply.set_status(leads(player) ? RespRefuseApplyGuildMsg::REFUSE_SUCC
                                   : RespRefuseApplyGuildMsg::REFUSE_FAILED_UNKNOW);
    // Stays in force until limitLevel sets the mark back to 0.
    if (leads(player)) guild(player).membership.set_isrefuse(1);
}

// ---- The end

void leave(Player& player, const ReqGuildExitMsg&, RespGuildExitMsg& reply) {
    // A chief has to name another chief first, or dissolve the guild if he is alone in it.
    if (!guild(player).exists() || leads(player)) return reply.set_status(RespGuildExitMsg::FAILED_NOT_ALLOW);
    guild(player) = {};
}

void dissolve(Player& player, const ReqDissolutionGuild&, RespDissolutionGuild& reply) {
    // The last member must be the chief himself, so he has to send the others away before this
    // succeeds.
    const bool isAlone = leads(player) && guild(player).members.size() == 1;
    reply.set_status(isAlone ? RespDissolutionGuild::DISSOLUTION_SUCC
                             : RespDissolutionGuild::DISSOLUTION_FAILED_UNKNOW);
    if (isAlone) guild(player) = {};
}

// The handlers are hidden in the unnamed namespace and are reached through this object, so a new
// one has to be added here.
const Answers answers{list,         found,     apply, answerInvitation, isInvited, detail,  members,
                      memberDetail, levelUp,   chat,  invite,           appoint,   kickOut, changeNotice,
                      limitLevel,   refuseAll, leave, dissolve};

// Gives the client its guild along with the reply to entering the game; without a guild the field
// stays unset.
const Entering entering{[](Player& player, RespEnterGameMsg& reply) {
    if (guild(player).exists()) *reply.mutable_guild() = server::membershipOf(player);
}};

const Order order{"guild", "LEVEL [WEALTH]: the level of the player's guild; without one he founds it",
                  [](std::istream& in) -> std::string {
                      Player& player = server::player();
                      // Founds the guild directly through enter, without the level, gold and name
                      // checks of found.
                      if (!guild(player).exists())
                          enter(player, ownGuildId, "桃園義社", EGuildPermission_Chief);
                      guild(player).level = server::number(in);
                      // The wealth may be left out: if no number follows, the reading fails and
                      // the old wealth stays.
                      if (int wealth; in >> wealth) guild(player).wealth = wealth;
                      // Comes last, so that the running client learns of the guild as it now is.
                      tell(player, RespPushVGuildMsg::JOIN, player.role.id());
                      return "ok";
                  }};

}  // namespace
