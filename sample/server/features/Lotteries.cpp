// The lucky lottery, and raw stones that are cut open.
#include <iterator>
#include <random>

#include "data/ShopRows.h"
#include "Feature.h"
#include "Mailing.h"
#include "msg/KqMLotteryDraw.pb.h"
#include "msg/KqMStoneReward.pb.h"
#include "People.h"

namespace {

// Serves two games of chance, a daily draw for gold and the cutting of stones, both of which pick
// rows at random from the server's tables. The handlers fetch the player's own state through
// lottery() or stones(), which renew or fill it first. Those that cost gold settle the payment
// before they pick a prize. A prize goes into the bag when there is room and by mail otherwise,
// and the status tells which. The counts of draws last one day, while the lists of prizes and
// winners grow on.
std::mt19937& chance = server::chance();
// Gives an iterator, so callers take ->first for the key or ->second for the row. The remainder
// keeps the step within the rows: with 7 of them and a random 23, it goes 23 % 7 = 2 steps from
// the start. There must be at least one row, as the size is the divisor.
template <class Rows>
auto any(const Rows& rows) {
    return std::next(rows.begin(), static_cast<long>(chance() % rows.size()));
}

// ---- The lucky lottery

constexpr int drawsADay = 20, drawPrice = 50, drawsForExtra = 6;

struct Lottery {
    int drawn = 0, extrasTaken = 0, extra = 0, day = -1;
    std::vector<int> won;
};

// Nothing runs at midnight: the first request of a new day finds another day number and resets the
// counts then. The won list is left alone and so spans days.
Lottery& lottery(Player& player) {
    Lottery& state = player.part<Lottery>();
    if (state.day != server::today()) {
        state.drawn = state.extrasTaken = 0;
        // This is a key of the table, not an item. It has to be set before show() and takeExtra()
        // look it up, because at() throws for a key that is missing.
        state.extra = any(server::tables().GetContinue())->first;
        state.day = server::today();
    }
    return state;
}

void show(Player& player, const ReqLotteryDrawInfoMsg&, RespLotteryDrawInfoMsg& reply) {
    const Lottery& state = lottery(player);
    reply.set_hastimes(drawsADay);
    reply.set_surplustimes(drawsADay - state.drawn);
    reply.set_extraawardtimes(drawsForExtra);
    reply.set_extraaward(server::tables().GetContinue().at(state.extra).data2);
    reply.set_reccontinuetimes(state.extrasTaken);
}

void draw(Player& player, const ReqLottryDrawMsg&, RespLotteryDrawMsg& reply) {
    using Reply = RespLotteryDrawMsg;
    Lottery& state = lottery(player);
    // Set before the checks so that a refusal carries the true numbers too, and set again once the
    // draw has changed them.
    reply.set_surplustimes(drawsADay - state.drawn);
    reply.set_rolegold(player.role.gold());
    if (state.drawn == drawsADay) return reply.set_status(Reply::LOTTERY_DRAW_FAILED_TIMEFULL);
    if (!player.payGold(drawPrice)) return reply.set_status(Reply::LOTTERY_DRAW_FAILED_GOLD_NOTENOUGH);
    const GENERAL_LUCKY& prize = any(server::tables().GetLucky())->second;
    state.drawn++;
    state.won.push_back(prize.data1);
    reply.set_rawardid(prize.data1);
    reply.set_surplustimes(drawsADay - state.drawn);
    reply.set_rolegold(player.role.gold());
    if (player.hasRoom()) {
        *reply.mutable_rewarditem() = player.addItem(prize.data2, prize.data3).back();
        return reply.set_status(Reply::LOTTERY_DRAW_SUCC_TOBAG);
    }
    server::mailItem("抽籤所得", "行囊已滿，改以郵件送上。", prize.data2, prize.data3);
    reply.set_status(Reply::LOTTERY_DRAW_SUCC_TOEMAIL);
}

void takeExtra(Player& player, const ReqReceiveContinueMsg&, RespReceiveContinueMsg& reply) {
    using Reply = RespReceiveContinueMsg;
    Lottery& state = lottery(player);
    // Each extra asks for six more draws: 6 * 1 = 6 for the first, then 12 and 18. A fourth would
    // need 24, more than the 20 of a day.
    if (state.drawn < drawsForExtra * (state.extrasTaken + 1)) {
        return reply.set_status(Reply::RECEIVE_FAILED_NOT_DRAW);
    }
    // Read before a new extra is picked below, or the player would get something other than what
    // was shown.
    const int item = server::tables().GetContinue().at(state.extra).data2;
    state.extrasTaken++;
    state.extra = any(server::tables().GetContinue())->first;
    reply.set_newrandomid(state.extra);
    if (player.hasRoom()) {
        *reply.mutable_rawarditem() = player.addItem(item, 1).back();
        return reply.set_status(Reply::RECEIVE_SUCC_TOBAG);
    }
    server::mailItem("連抽好禮", "行囊已滿，改以郵件送上。", item, 1);
    reply.set_status(Reply::RECEIVE_SUCC_TOEMAIL);
}

void listWon(Player& player, const ReqLotteryListMsg&, RespLotteryListMsg& reply) {
    for (int prize : lottery(player).won) reply.add_lotterylist(prize);
}

// ---- Stones

constexpr int cutPrice = 30;

struct Stones {
    int freeUsedOn = -1;  // a day
    std::vector<vStoneGetShow> winners;
};

void remember(Stones& stones, int roleId, const std::string& name, int itemId) {
    vStoneGetShow& winner = stones.winners.emplace_back();
    winner.set_roleid(roleId);
    winner.set_rolename(name);
    winner.set_itemid(itemId);
}

Stones& stones(Player& player) {
    Stones& state = player.part<Stones>();
    // The first use gives each person of the zone one random find, so the board has names on it
    // before the player has cut anything.
    if (state.winners.empty()) {
        for (const auto& person : server::people()) {
            remember(state, person.id(), person.name(), any(server::tables().GetDisStone())->second.data2);
        }
    }
    return state;
}

void showStones(Player& player, const ReqStoneRewardShowMsg&, RespStoneRewardShowMsg& reply) {
    for (const vStoneGetShow& winner : stones(player).winners) *reply.add_stonegetlist() = winner;
    reply.set_remainfreecount(stones(player).freeUsedOn != server::today());
}

void cut(Player& player, const ReqStoneRewardMsg& request, RespStoneRewardMsg& reply) {
    using Reply = RespStoneRewardMsg;
    Stones& state = stones(player);
    const int count = request.cuttype() == ReqStoneRewardMsg::STONE_CUT_5 ? 5 : 1;
    // The free cut is for a single stone. Five at once cost 5 * 30 = 150 gold and leave the free
    // one for later.
    const bool free = count == 1 && state.freeUsedOn != server::today();
    const bool paid = free || player.payGold(count * cutPrice);
    reply.set_curgold(player.role.gold());
    if (!paid) return reply.set_status(Reply::FAILED_GOLD_NOT_ENOUGH);
    if (free) state.freeUsedOn = server::today();
    // Asked once for the whole batch, before anything is added: the stones go all into the bag or
    // all by mail, and one status fits them all.
    const bool room = player.hasRoom(count);
    for (int i = 0; i < count; ++i) {
        const int gem = any(server::tables().GetDisStone())->second.data2;
        remember(state, player.role.id(), player.role.name(), gem);
        if (room) {
            *reply.add_vitem() = player.addItem(gem, 1).back();
        } else {
            server::mailItem("石中美玉", "行囊已滿，改以郵件送上。", gem, 1);
        }
    }
    reply.set_status(room ? Reply::SUCC : Reply::SUCC_SEND_TO_MAIL);
}

const Answers answers{show, draw, takeExtra, listWon, showStones, cut};

}  // namespace
