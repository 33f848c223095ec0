// What the town asks for by itself when a player arrives: the bulletin and the gifts of the seven days.
#include "data/ActivityRows.h"
#include "Feature.h"
#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMOnlineServiceBulletin.pb.h"

namespace {

constexpr int days = 7;

struct Gifts {
    int reached = 0, lastDay = 0;
    // One place more than there are days, so that a day from 1 to 7 is its own index; place 0 is
    // unused.
    std::array<bool, days + 1> taken{};
};

// Counts today's visit and returns the state. Both handlers go through here, so whichever comes
// first on a day does the counting, and later calls that day change nothing.
Gifts& gifts(Player& player) {
    Gifts& state = player.part<Gifts>();
    int today = server::today();
    if (state.lastDay == today) return state;
    // A day without a visit ends the row.
    bool inRow = state.lastDay + 1 == today && state.reached < days;
    // Clears the taken gifts as well. After a third day, a visit on the next one makes reached 4,
    // while a day missed makes it 1. A full row of seven also starts again at 1.
    if (!inRow) state = {};
    state.reached++;
    state.lastDay = today;
    return state;
}

void showBulletin(Player&, const ReqOnlineServiceBulletinMsg&, RespOnlineServiceBulletinMsg&) {}

void showGifts(Player& player, const ReqOpenContinueLoginUIMsg&, RespOpenContinueLoginUIMsg& reply) {
    const Gifts& state = gifts(player);
    for (int day = 1; day <= days; ++day) {
        VContinueLogin& entry = *reply.add_vcontinuelogins();
        entry.set_days(day);
        // 2 is a day not reached yet, 1 a gift already taken, 0 a gift waiting.
        entry.set_state(day > state.reached ? 2 : state.taken[static_cast<size_t>(day)] ? 1 : 0);
    }
    reply.set_status(RespOpenContinueLoginUIMsg::OPEN_SUCC);
}

void takeGift(Player& player, const ReqRecContinueLoginMsg& request, RespRecContinueLoginMsg& reply) {
    using Reply = RespRecContinueLoginMsg;
    Gifts& state = gifts(player);
    const ContinuousLogin* row = server::tables().getContinuousLogin(request.days());
    // Must stand before the lookup in taken: reached is at most 7, so a day that passes is a valid
    // index.
    if (!row || request.days() < 1 || request.days() > state.reached) {
        return reply.set_status(Reply::REC_FALED_CANNOT_REC);
    }
    bool& taken = state.taken[static_cast<size_t>(request.days())];
    if (taken) return reply.set_status(Reply::REC_FALED_ALREADY);
    if (!player.hasRoom()) return reply.set_status(Reply::REC_FALED_BAG_FULL);
    // Set after the last refusal, so a player with a full bag can come back for the same gift.
    taken = true;
    player.role.set_coin(player.role.coin() + row->data2);
    player.role.set_gold(player.role.gold() + row->data3);
    for (const auto& [item, count] : server::goodsIn(row->data4)) {
        for (const VItem& stack : player.addItem(item, count)) *reply.mutable_vitem() = stack;
    }
    for (const auto& [general, count] : server::goodsIn(row->data5)) {
        player.addSouls(general, count);
        *reply.mutable_vgensoul() = player.soulsOf(general);
    }
    // The new totals, not what the gift added.
    reply.set_countcoin(player.role.coin());
    reply.set_countgold(player.role.gold());
    reply.set_status(Reply::REC_SUCC);
}

const Answers answers{showBulletin, showGifts, takeGift};

}  // namespace
