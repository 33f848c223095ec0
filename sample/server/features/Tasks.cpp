// The task board: six slots with a task each, new ones after a while, and twenty rewards a day.
#include <algorithm>
#include <array>
#include <random>

#include "data/ActivityRows.h"
#include "Feature.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMRoleTask.pb.h"
#include "Progress.h"
#include "RedDots.h"

namespace {

// Runs a board of tasks for each player. A slot is filled by draw, counts up through count and
// advance until it reaches its goal, pays out in take, and then holds a new task that has to wait
// before it counts. Handlers reach the slots through board or slotOf, which set up the first
// tasks, start the daily count of rewards again and end waits that are over. There is no timer:
// all of this happens on the next access.
constexpr int slots = 6, rewardsADay = 20, wait = 600, firstStage = 1101;
enum Kind { campaign = 1, training, beasts, market, forge, guild };

struct Board {
    std::array<RoleTask, slots> tasks;
    int taken = 0, day = 0;
};

const RoleTaskDetail& rowOf(const RoleTask& task) {
    // The task must already hold the id of an existing row, as it does after fill; the result is
    // dereferenced without a check.
    return *server::tables().getRoleTaskById(task.taskallocationid());
}

void fill(Player& player, RoleTask& task, int id) {
    task.set_taskallocationid(id);
    task.set_curprogress(0);
    task.set_status(RoleTask::NOT_REACHED_STATUS);
    task.set_refreshtime(0);
    // Stays 0 for every kind but campaign. The comparison in count relies on this, as its stage is
    // 0 for the other kinds too.
    task.set_hurdleid(0);
    if (rowOf(task).data3 != campaign) return;
    const std::vector<int> won = server::wonStages(player, 1);
    // A campaign task asks for the last stage in the list of those won, or for the first stage of
    // all when none has been won yet.
    task.set_hurdleid(won.empty() ? firstStage : won.back());
}

bool canBeDone(const Player& player, int id) {
    static const std::map<int, const char*> levels{{training, "Training_field_open_grade"},
                                                   {beasts, "Grade_four_images_open_array"},
                                                   {guild, "Legion_turned_rating"}};
    auto level = levels.find(server::tables().getRoleTaskById(id)->data3);
    // Kinds that are not in the map have no level of their own and can be done at once.
    return level == levels.end() || player.role.level() >= server::setting(level->second);
}

void draw(Player& player, Board& board, RoleTask& task) {
    std::mt19937& random = server::chance();
    std::vector<int> others;
    // The first id without a row ends the search, so the ids have to run from 1 without a gap.
    for (int id = 1; server::tables().getRoleTaskById(id); ++id) {
        // The task being replaced is still on the board here, so it can't be drawn again straight
        // away. Slots not yet filled hold id 0, which matches nothing.
        const bool shown = std::ranges::any_of(
            board.tasks, [id](const RoleTask& each) { return each.taskallocationid() == id; });
        if (!shown) others.push_back(id);
    }
    // What isn't open yet comes only when nothing else is left.
    const auto closed = std::ranges::stable_partition(others, [&](int id) { return canBeDone(player, id); });
    // If the closed part begins at the front, no open task is left, and the closed ones stay as
    // the choice.
    if (closed.begin() != others.begin()) others.erase(closed.begin(), others.end());
    // The list must not be empty, or the remainder would divide by zero. With all six slots
    // filled, the table therefore needs at least a seventh task.
    fill(player, task, others[random() % others.size()]);
}

Board& board(Player& player) {
    Board& state = player.part<Board>();
    // A slot number of 0 in the first task marks a board that was never filled; fill leaves the
    // number alone, so this happens once.
    if (state.tasks.front().taskid() == 0) {
        for (int slot = 1; slot <= slots; ++slot) {
            RoleTask& task = state.tasks[static_cast<size_t>(slot - 1)];
            task.set_taskid(slot);
            draw(player, state, task);
        }
    }
    if (state.day != server::today()) {
        state.day = server::today();
        // A new day only frees the rewards again; the tasks and their progress stay.
        state.taken = 0;
    }
    for (RoleTask& task : state.tasks) {
        if (task.status() == RoleTask::AWAIT_REFRESH_STATUS && task.refreshtime() <= server::now()) {
            task.set_status(RoleTask::NOT_REACHED_STATUS);
        }
    }
    return state;
}

// Gives null for a slot outside 1 to 6, which callers have to check. Going through board means
// that a wait which is over has already ended when the caller looks at the status.
RoleTask* slotOf(Player& player, int slot) {
    return slot >= 1 && slot <= slots ? &board(player).tasks[static_cast<size_t>(slot - 1)] : nullptr;
}

void advance(RoleTask& task, int progress) {
    const int goal = rowOf(task).data8;
    task.set_curprogress(std::min(progress, goal));
    // The cap above makes the comparison exact: progress 7 towards a goal of 5 becomes 5 and
    // finishes the task.
    if (task.curprogress() == goal) task.set_status(RoleTask::CAN_GET_STATUS);
}

bool isOpen(const Player& player) { return player.role.level() >= server::setting("Task_turned_rating"); }

// ---- Answers

void show(Player& player, const ReqShowTaskMsg&, RespShowTaskMsg& reply) {
    if (!isOpen(player)) return reply.set_status(RespShowTaskMsg::FAILED_LEVEL_LIMIT);
    for (const RoleTask& task : board(player).tasks) *reply.add_task() = task;
    reply.set_todaygetrewardtimes(board(player).taken);
}

void take(Player& player, const ReqGetTaskRewardMsg& request, RespGetTaskRewardMsg& reply) {
    using Reply = RespGetTaskRewardMsg;
    RoleTask* task = slotOf(player, request.taskid());
    if (!task) return reply.set_status(Reply::FAILED_UNKNOWN_ERROR);
    if (task->status() != RoleTask::CAN_GET_STATUS) return reply.set_status(Reply::FAILED_TASK_NOT_REACHED);
    // A finished task stays in its slot when the limit is reached, so its reward can be fetched on
    // another day.
    if (board(player).taken >= rewardsADay) return reply.set_status(Reply::FAILED_GET_REWARD_TIMES_LIMIT);
    if (!player.hasRoom()) return reply.set_status(Reply::FAILED_BAG_NOT_ENOUGH);
    const RoleTaskDetail& row = rowOf(*task);
    for (const auto& [item, count] : server::goodsIn(row.data9)) {
        for (const VItem& stack : player.addItem(item, count)) *reply.mutable_vitem() = stack;
    }
    player.role.set_coin(player.role.coin() + row.data10);
    player.role.set_gold(player.role.gold() + row.data11);
    player.role.set_energy(player.role.energy() + row.data12);
    board(player).taken++;
    // Has to come after the payout and before the two lines below: fill resets the status and the
    // refresh time, and would wipe out the wait if it ran later.
    draw(player, board(player), *task);
    task->set_status(RoleTask::AWAIT_REFRESH_STATUS);
    task->set_refreshtime(static_cast<int>(server::now()) + wait);
    reply.set_curcoin(player.role.coin());
    reply.set_curgold(player.role.gold());
    reply.set_curenergy(player.role.energy());
    *reply.mutable_task() = *task;
}

void replace(Player& player, const ReqResetTaskMsg& request, RespResetTaskMsg& reply) {
    RoleTask* task = slotOf(player, request.taskid());
    if (!task) return reply.set_status(RespResetTaskMsg::FAILED_UNKNOWN_ERROR);
    if (task->status() == RoleTask::AWAIT_REFRESH_STATUS) {
        return reply.set_status(RespResetTaskMsg::FAILED_AWAIT_REFRESH);
    }
    // The old task goes together with its progress, and the new one counts at once, without a
    // wait.
    draw(player, board(player), *task);
    *reply.mutable_task() = *task;
}

void hurry(Player& player, const ReqShrinkRefreshTimeMsg& request, RespShrinkRefreshTimeMsg& reply) {
    using Reply = RespShrinkRefreshTimeMsg;
    RoleTask* task = slotOf(player, request.taskid());
    if (!task) return reply.set_status(Reply::FAILED_UNKNOWN_ERROR);
    if (task->status() != RoleTask::AWAIT_REFRESH_STATUS) {
        return reply.set_status(Reply::FAILED_AWAIT_REFRESH_TIME_OVER);
    }
    // Two for each minute that has begun, ten at most.
    const int left = task->refreshtime() - static_cast<int>(server::now());
    // With 130 seconds left, 130 / 60 is 2, so the price is 2 * 3 = 6. From 240 seconds on it is
    // 10, also for the full 600.
    if (!player.payGold(std::min(2 * (left / 60 + 1), 10))) {
        return reply.set_status(Reply::FAILED_GOLD_NOT_ENOUGH);
    }
    // The old refresh time may stay, because board looks at it only while the status says that the
    // task waits.
    task->set_status(RoleTask::NOT_REACHED_STATUS);
    reply.set_curgold(player.role.gold());
    *reply.mutable_task() = *task;
}

const Answers answers{show, take, replace, hurry};

// ---- Progress

void count(Player& player, const std::string& request, std::string_view body) {
    static const std::map<std::string, int> kinds{
        {"ReqTrainingLevelUpMsg", training}, {"ReqBattleFourBeastCheckMsg", beasts},
        {"ReqSweepFourBeastMsg", beasts},    {"ReqBuyMarketItemMsg", market},
        {"ReqGenEquipStrengthenMsg", forge}, {"ReqGuildDonateMsg", guild}};
    int kind = 0, stage = 0;
    // A body that can't be decoded falls through to the table, which doesn't hold these names, so
    // the kind stays 0 and nothing is counted.
    if (ReqFinalHurdleBattleNewMsg won; request == won.GetTypeName() && decode(won, body)) {
        kind = campaign;
        stage = won.hurdleid();
    } else if (ReqRaidHurdleMsg sweep; request == sweep.GetTypeName() && decode(sweep, body)) {
        kind = campaign;
        stage = sweep.hurdleid();
    } else if (auto found = kinds.find(request); found != kinds.end()) {
        kind = found->second;
    }
    if (kind == 0) return;
    for (RoleTask& task : board(player).tasks) {
        // Finished and waiting tasks don't move. If several slots ask for the same kind and stage,
        // one request advances each of them by one.
        if (task.status() == RoleTask::NOT_REACHED_STATUS && rowOf(task).data3 == kind &&
            task.hurdleid() == stage) {
            advance(task, task.curprogress() + 1);
        }
    }
}

const Deeds deeds{count};
const RedDot dot{RespPushRedDotStatus::HAS_TASK_REWARD, [](Player& player) {
                     // The dot follows the checks in take: once the twenty rewards are used up, a
                     // finished task no longer lights it.
                     return isOpen(player) && board(player).taken < rewardsADay &&
                            std::ranges::any_of(board(player).tasks, [](const RoleTask& task) {
                                return task.status() == RoleTask::CAN_GET_STATUS;
                            });
                 }};

const Order order{"task", "SLOT ID PROGRESS: that task is in the slot, so far done",
                  [](std::istream& in) -> std::string {
                      RoleTask* task = slotOf(server::player(), server::number(in));
                      // SLOT and ID are read in separate statements, which fixes their order in
                      // the input.
                      const int id = server::number(in);
                      if (!task || !server::tables().getRoleTaskById(id))
                          throw std::runtime_error("no such task");
                      fill(server::player(), *task, id);
                      // Comes after fill, which sets progress and status back; a progress at or
                      // above the goal makes the reward ready at once.
                      advance(*task, server::number(in));
                      return "ok";
                  }};

}  // namespace
