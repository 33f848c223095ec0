// The daily routines: what was done today, the points for it, and the four boxes that they open.
#include <algorithm>
#include <array>

#include "data/ActivityRows.h"
#include "Feature.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMRoleActive.pb.h"
#include "RedDots.h"

namespace {

// Counts certain requests as routines of the day, turns finished routines into points and lets the
// points open boxes. A request goes through routineOf, which finds its routine, into the Day of
// the player; show, take and the red dot read it back through points and stateOf. Points aren't
// stored, but added up from the counts each time they are needed. All of this reaches the Day
// through day, which clears it once the date has changed.
constexpr int pointsARoutine = 5, pointsABox = 10, boxes = 4;
constexpr int legend = 6;

struct Day {
    int number = 0;
    std::map<int, int> done;  // by routine
    // One place more than there are boxes, so that a box number from 1 to 4 is the index itself;
    // place 0 stays unused.
    std::array<bool, boxes + 1> taken{};
};

Day& day(Player& player) {
    Day& state = player.part<Day>();
    // The first access on another day replaces the whole state, so counts and taken boxes are
    // cleared together. Code that fetched the Day without this function could still see
    // yesterday's.
    if (state.number != server::today()) state = {server::today(), {}, {}};
    return state;
}

// The hundreds digit decides: 1203 / 100 is 12, which ends in 2, so it is one; 1101 gives 11,
// which ends in 1, so it isn't.
bool isLegend(int stage) { return stage / 100 % 10 == 2; }

// 0 for what is no routine.
int routineOf(const std::string& request, std::string_view body) {
    static const std::map<std::string, int> routines{{"ReqRecruitGeneralMsg", 1},
                                                     {"ReqRecruitGeneralTenTimesMsg", 1},
                                                     {"ReqBuyEnergy", 2},
                                                     {"ReqCheckAlticBattleMsg", 3},
                                                     {"ReqCheckKomingBattleMsg", 4},
                                                     {"ReqKomingPianoMsg", 4},
                                                     {"ReqBattleFourBeastCheckMsg", 5},
                                                     {"ReqSweepFourBeastMsg", 5},
                                                     {"ReqTreasureBowlRechargeMsg", 7},
                                                     {"ReqGiveGrainMsg", 8}};
    // Battles and sweeps are looked at before the table because the stage in their body decides
    // whether they count. A body that can't be decoded counts as no routine.
    if (ReqFinalHurdleBattleNewMsg won; request == won.GetTypeName()) {
        return decode(won, body) && isLegend(won.hurdleid()) ? legend : 0;
    }
    if (ReqRaidHurdleMsg sweep; request == sweep.GetTypeName()) {
        return decode(sweep, body) && isLegend(sweep.hurdleid()) ? legend : 0;
    }
    auto found = routines.find(request);
    return found == routines.end() ? 0 : found->second;
}

int done(Player& player, const GENERAL_ACTIVE_TASK& row) {
    // Capped at the goal of the row, so 7 deeds towards a goal of 5 give 5. The comparison with ==
    // in points relies on this cap.
    return std::min(day(player).done[row.data1], row.data4);
}

int points(Player& player) {
    int sum = 0;
    for (const auto& [id, row] : server::tables().GetActiveTask()) {
        // A routine brings its points only when it is complete; half of it brings nothing.
        if (done(player, row) == row.data4) sum += pointsARoutine;
    }
    return sum;
}

ActiveReward::ActiveRewardStatus stateOf(Player& player, int box) {
    if (day(player).taken[static_cast<size_t>(box)]) return ActiveReward::HAS_BEEN_GET_STATUS;
    // Box 3, for example, needs 30 points, which is six complete routines at 5 points each.
    return points(player) >= box * pointsABox ? ActiveReward::CAN_GET_STATUS
                                              : ActiveReward::NOT_REACHED_STATUS;
}

bool isOpen(const Player& player) { return player.role.level() >= server::setting("Open_daily_rating"); }

void show(Player& player, const ReqShowActiveReward&, RespShowActiveReward& reply) {
    if (!isOpen(player)) return reply.set_status(RespShowActiveReward::LEVEL_LIMIT);
    for (const auto& [id, row] : server::tables().GetActiveTask()) {
        Active& routine = *reply.add_activelist();
        routine.set_activeid(id);
        routine.set_curnum(done(player, row));
        routine.set_maxnum(row.data4);
    }
    for (int box = 1; box <= boxes; ++box) {
        ActiveReward& state = *reply.add_activerewardlist();
        state.set_rewardid(box);
        state.set_activerewardstatus(stateOf(player, box));
    }
    reply.set_curactivepoint(points(player));
}

void take(Player& player, const ReqExchangeActiveReward& request, RespExchangeActiveReward& reply) {
    using Reply = RespExchangeActiveReward;
    reply.set_curactivepoint(points(player));
    reply.set_id(request.id());
    const GENERAL_ACTIVE_AWARD* row = server::tables().GetActiveRewardById(request.id());
    // This has to come before stateOf, which uses the number as an index into taken without
    // checking it.
    if (!row || request.id() < 1 || request.id() > boxes)
        return reply.set_status(Reply::ACTIVE_REWARD_STATUS_ERROR);
    const auto state = stateOf(player, request.id());
    if (state == ActiveReward::HAS_BEEN_GET_STATUS) {
        return reply.set_status(Reply::ACTIVE_REWARD_STATUS_HASBEEN_HAVE_RECEIVED);
    }
    if (state != ActiveReward::CAN_GET_STATUS) return reply.set_status(Reply::ACTIVE_REWARD_STATUS_ERROR);
    if (!player.hasRoom()) return reply.set_status(Reply::ACTIVE_REWARD_STATUS_BAG_FULL_ERROR);
    // Everything that can refuse the request stands above this line; from here on the state of the
    // player changes.
    day(player).taken[static_cast<size_t>(request.id())] = true;
    // The reply holds a single stack, so when the item fills several, the last one stays in it.
    for (const VItem& stack : player.addItem(row->data3, row->data4)) *reply.mutable_vitem() = stack;
    reply.set_rewarditemnum(row->data4);
    player.role.set_coin(player.role.coin() + row->data5);
    player.role.set_gold(player.role.gold() + row->data6);
    player.addExp(row->data7);
    *reply.mutable_vrole() = player.role;
    reply.set_status(Reply::ACTIVE_REWARD_STATUS_SUCC);
}

const Answers answers{show, take};
const Deeds deeds{[](Player& player, const std::string& request, std::string_view body) {
    // Routine 0 counts as false, so other requests leave the Day untouched.
    if (int routine = routineOf(request, body)) day(player).done[routine]++;
}};
const RedDot dot{RespPushRedDotStatus::HAS_ACTIVE_REWARD, [](Player& player) {
                     if (!isOpen(player)) return false;
                     for (int box = 1; box <= boxes; ++box) {
                         if (stateOf(player, box) == ActiveReward::CAN_GET_STATUS) return true;
                     }
                     return false;
                 }};

const Order routine{"routine", "ID COUNT: so often was it done today", [](std::istream& in) -> std::string {
                        const int id = server::number(in);
                        if (!server::tables().GetActiveTaskById(id))
                            throw std::runtime_error("no such routine");
                        day(server::player()).done[id] = server::number(in);
                        return "ok";
                    }};

}  // namespace
