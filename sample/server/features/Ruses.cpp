// The ruses of the player himself: those that his level has opened, and which of them he takes into battle.
#include "data/GeneralRows.h"
#include "Feature.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMRoleSkill.pb.h"

namespace {

// Keeps the ruses a player has learnt, lets him put them into places and raises their level with
// the souls of generals. Each handler gets them through ruses, which first adds whatever his level
// has opened since the last call, so nothing has to be done when the role rises. The same list is
// put into the answer when the player enters the game.
constexpr int places = 6, topLevel = 25;

struct Ruses {
    std::map<int, VRoleSkill> known;
};

std::map<int, VRoleSkill>& ruses(Player& player) {
    auto& known = player.part<Ruses>().known;
    for (int id = 1;; ++id) {
        RuseSkillOpenLevel row = server::tables().getRuseSkillOpenInfoById(id);
        // A row whose data1 is 0 ends the search, so the ids have to run from 1 without a gap;
        // rows behind a gap would not be reached.
        if (row.data1 == 0) return known;
        // Skips the row instead of stopping, since a later one may ask for a lower level. A ruse
        // already known keeps its level, experience and place.
        if (row.data2 > player.role.level() || known.contains(id)) continue;
        VRoleSkill& ruse = known[id];
        ruse.set_skillid(id);
        ruse.set_skillgirdindex(0);
        ruse.set_skilllv(1);
        ruse.set_skillexp(0);
    }
}

void show(Player& player, const ReqOpenSkillMsg&, RespOpenSkillMsg& reply) {
    for (const auto& [id, ruse] : ruses(player)) *reply.add_vroleskill() = ruse;
}

void dress(Player& player, const ReqDressSkillMsg& request, RespDressSkillMsg& reply) {
    auto& known = ruses(player);
    int place = request.skillgirdindex();
    if (!known.contains(request.skillid()) || place < 1 || place > places) {
        return reply.set_status(RespDressSkillMsg::DRESS_SKILL_FAILED_UNKNOW);
    }
    for (auto& [id, ruse] : known) {
        // Whichever ruse held the place loses it, so two can't share it after this. The ruse being
        // placed has just one index and so leaves its former place by itself.
        if (ruse.skillgirdindex() == place) ruse.set_skillgirdindex(0);
    }
    known[request.skillid()].set_skillgirdindex(place);
    reply.set_status(RespDressSkillMsg::DRESS_SKILL_SUCC);
}

void undress(Player& player, const ReqUnLoadSkillMsg& request, RespUnLoadSkillMsg& reply) {
    auto ruse = ruses(player).find(request.skillid());
    // The second call can't disturb the iterator: inserting into a std::map leaves existing
    // iterators valid.
    bool known = ruse != ruses(player).end();
    if (known) ruse->second.set_skillgirdindex(0);
    reply.set_status(known ? RespUnLoadSkillMsg::UNLOAD_SKILL_SUCC
                           : RespUnLoadSkillMsg::UNLOAD_SKILL_FAILED_UNKNOW);
}

void improve(Player& player, const ReqUpdateSkillMsg& request, RespUpdateSkillMsg& reply) {
    auto ruse = ruses(player).find(request.roleskillid());
    if (ruse == ruses(player).end()) return reply.set_status(RespUpdateSkillMsg::UPDATE_FAILED_UNKNOW);
    std::map<int, int> spent;
    // Entries for the same general are added up, so two of 30 souls are checked as 60 and not as
    // 30 twice. A negative number counts as 0, or the deduction below would add souls.
    for (const VGenSoul& soul : request.vgensoul()) spent[soul.genid()] += std::max(soul.num(), 0);
    int exp = ruse->second.skillexp(), level = ruse->second.skilllv();
    for (auto [id, count] : spent) {
        const GEN_ID_CONFIG* general = server::tables().GetGenIDConfig(id);
        if (!general || player.soulsOf(id).num() < count) {
            // Leaves before anything has been taken: the experience so far is only in a local
            // variable, and the souls go in a second loop.
            return reply.set_status(RespUpdateSkillMsg::UPDATE_FAILED_SOULNOTENOUGH);
        }
        exp += general->data22 * count;
    }
    for (auto [id, count] : spent) {
        player.souls[id] -= count;
        *reply.add_vgensoul() = player.soulsOf(id);
    }
    // Each level has its own experience.
    for (int needed;
         level < topLevel && (needed = server::tables().getRuseSkillLevelExpById(level)) > 0 && exp >= needed;
         ++level) {
        // With 270 points and two levels that need 100 and 150, the ruse rises twice and keeps 20.
        // At the top level, or where the table gives nothing above 0, the rest stays as
        // experience.
        exp -= needed;
    }
    ruse->second.set_skillexp(exp);
    ruse->second.set_skilllv(level);
    *reply.mutable_vroleskill() = ruse->second;
    reply.set_status(RespUpdateSkillMsg::UPDATE_SUCC);
}

const Answers answers{show, dress, undress, improve};

const Order wear{"ruse", "ID PLACE: the role takes it into battle", [](std::istream& in) -> std::string {
                     auto ruse = ruses(server::player()).find(server::number(in));
                     if (ruse == ruses(server::player()).end()) throw std::runtime_error("not learnt");
                     ruse->second.set_skillgirdindex(server::number(in));
                     return "ok";
                 }};

const Entering entering{[](Player& player, RespEnterGameMsg& reply) {
    for (const auto& [id, ruse] : ruses(player)) *reply.add_vroleskill() = ruse;
}};

}  // namespace
