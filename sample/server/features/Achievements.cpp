// Achievements: of each category the first whose reward was not taken.
#include <algorithm>
#include <set>

#include "data/ActivityRows.h"
#include "data/GeneralRows.h"
#include "Feature.h"
#include "Mailing.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMRoleAchievement.pb.h"
#include "Progress.h"
#include "RedDots.h"

namespace {

// Measures how far a player has come in each category of achievement, lists the results and pays
// out a reward that was reached. current goes through the table and keeps one open row a category;
// show, take and the red dot all build on it. progress reads the player's present state, except
// for arena and tower, which the deeds below count up in Fame. The category numbers must agree
// with the table's data2; from firstCamp on they stand for the camps, one number each.
enum Category { level = 1, stages, gear, arena, tower, ruses, advancing, legends, firstCamp };

// Kept for each player; taken holds row ids, not categories.
struct Fame {
    std::set<int> taken;
    int arenaWins = 0, towerFloors = 0;
};

// Gives 0 for an empty collection, so a player without generals or gear simply has no progress.
int best(const auto& all, auto value) {
    int highest = 0;
    for (const auto& each : all) highest = std::max(highest, value(each));
    return highest;
}

// Looks through the bag and through what each general wears, so putting gear on or off does not
// change the result.
int strongest(const Player& player) {
    const auto levelOf = [](const VItem& item) { return item.equipment().stronglevel(); };
    return std::max(
        best(player.bag, [&](const auto& entry) { return levelOf(entry.second); }),
        best(player.generals, [&](const auto& entry) { return best(entry.second.wearitemlist(), levelOf); }));
}

int progress(Player& player, int category) {
    const Fame& fame = player.part<Fame>();
    switch (category) {
        case level: return player.role.level();
        case stages: return static_cast<int>(server::wonStages(player, 1).size());
        case gear: return strongest(player);
        case arena: return fame.arenaWins;
        case tower: return fame.towerFloors;
        case ruses: {
            // The levels are read from an entering message filled for this purpose alone; it is
            // not sent.
            RespEnterGameMsg state;
            Entering::all(player, state);
            return best(state.vroleskill(), [](const VRoleSkill& ruse) { return ruse.skilllv(); });
        }
        case advancing:
            return best(player.generals, [](const auto& entry) { return entry.second.generaladvance(); });
        case legends: return static_cast<int>(server::wonStages(player, 2).size());
    }
    // Categories from 9 on end up here: 9 counts the generals whose data19 is 1, 10 those with 2.
    // A general without a row is not counted.
    return static_cast<int>(std::ranges::count_if(player.generals, [category](const auto& entry) {
        const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(entry.first);
        return row && row->data19 == category - firstCamp + 1;
    }));
}

std::vector<Achievement> current(Player& player) {
    std::vector<Achievement> all;
    std::set<int> seen;
    for (int id = 1; id < 10000; ++id) {
        const ACHIEVENMENT* row = server::tables().GetAchieveMent(id);
        // The insert must stay last: a missing or taken row would otherwise use up its category.
        // If rows 1 and 2 share a category and 1 is taken, 2 is listed.
        if (!row || player.part<Fame>().taken.contains(id) || !seen.insert(row->data2).second) continue;
        const int reached = progress(player, row->data2);
        Achievement& entry = all.emplace_back();
        entry.set_id(id);
        // Capped for display: 12 reached of 10 shows as 10.
        entry.set_curprogress(std::min(reached, row->data4));
        entry.set_status(reached >= row->data4 ? Achievement::CAN_GET_STATUS
                                               : Achievement::NOT_REACHED_STATUS);
    }
    // What can be collected moves to the front; within both groups the order by id remains.
    std::ranges::stable_partition(
        all, [](const Achievement& entry) { return entry.status() == Achievement::CAN_GET_STATUS; });
    return all;
}

void show(Player& player, const ReqShowAchievementMsg&, RespShowAchievementMsg& reply) {
    for (const Achievement& entry : current(player)) *reply.add_achievement() = entry;
}

void take(Player& player, const ReqGetAchievementMsg& request, RespGetAchievementMsg& reply) {
    const std::vector<Achievement> before = current(player);
    // Searching the current list rather than the table means that a later row cannot be claimed
    // before the earlier ones of its category.
    const auto claimed = std::ranges::find(before, request.id(), &Achievement::id);
    if (claimed == before.end() || claimed->status() != Achievement::CAN_GET_STATUS) {
        return reply.set_status(RespGetAchievementMsg::FAILED_UNKNOW_ERROR);
    }
    // Must precede the call of current at the end, which would otherwise find this same row again.
    player.part<Fame>().taken.insert(request.id());
    // The row exists, since current lists only ids for which it found one.
    const ACHIEVENMENT& row = *server::tables().GetAchieveMent(request.id());
    for (const auto& [item, count] : server::goodsIn(row.data7)) {
        // Asked anew for each item, because the one before may have filled the bag. One mailed
        // item is enough to change the status of the whole reply.
        if (player.hasRoom(2)) {
            for (const VItem& stack : player.addItem(item, count)) *reply.add_vitem() = stack;
        } else {
            reply.set_status(RespGetAchievementMsg::SUCC_SEND_TO_MAIL);
            server::mailItem("成就獎勵", "行囊已滿，改以郵件送上。", item, count);
        }
    }
    for (const auto& [general, count] : server::goodsIn(row.data8)) {
        player.addSouls(general, count);
        *reply.add_vgensoul() = player.soulsOf(general);
    }
    player.role.set_coin(player.role.coin() + row.data9);
    player.role.set_gold(player.role.gold() + row.data10);
    reply.set_curcoin(player.role.coin());
    reply.set_curgold(player.role.gold());
    reply.set_achievementid(request.id());
    // Sends the row that now takes the place of the claimed one; after the last of a category the
    // field stays unset.
    for (const Achievement& next : current(player)) {
        if (server::tables().GetAchieveMent(next.id())->data2 == row.data2)
            *reply.mutable_achievement() = next;
    }
}

const Answers answers{show, take};
const Deeds deeds{[](Player& player, const std::string& request, std::string_view) {
    if (request == "ReqAthleticBattleNewMsg") player.part<Fame>().arenaWins++;
    if (request == "ReqExquisiteTowerBattleMsg") player.part<Fame>().towerFloors++;
}};
const RedDot dot{RespPushRedDotStatus::HAS_ACHIEVEMENT_REWARD, [](Player& player) {
                     return std::ranges::any_of(current(player), [](const Achievement& entry) {
                         return entry.status() == Achievement::CAN_GET_STATUS;
                     });
                 }};

}  // namespace
