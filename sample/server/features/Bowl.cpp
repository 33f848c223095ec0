// The treasure bowl: gold becomes coin, dearer with every use of a day.
#include <random>

#include "data/ShopRows.h"
#include "Feature.h"
#include "msg/KqMTreasureBowl.pb.h"

namespace {

// Uses count for the stored day alone. Day 0 makes the first access start afresh.
struct Bowl {
    int used = 0, day = 0;
};

// Reading the state may also reset it, which is why callers such as price need a player they can
// change.
Bowl& bowl(Player& player) {
    Bowl& state = player.part<Bowl>();
    if (state.day != server::today()) state = {0, server::today()};
    return state;
}

// Uses allowed per day; a VIP level without a row allows none.
int most(const Player& player) {
    const VIP_Level* level = server::tables().GetVipLevel(player.role.viplevel());
    return level ? level->data4 : 0;
}
// The integer division raises the price after every second use: 10, 10, 20, 20, 30.
int price(Player& player) { return 10 * (1 + bowl(player).used / 2); }
// Coin before any critical hit: 8000 at level 30.
int coin(const Player& player) { return 2000 + 200 * player.role.level(); }
bool tooYoung(const Player& player) {
    return player.role.level() < server::setting("Cornucopia_opened_rating");
}

void show(Player& player, const ReqTreasureBowlRemainMsg&, RespTreasureBowlRemainMsg& reply) {
    using Reply = RespTreasureBowlRemainMsg;
    const int used = bowl(player).used;
    // Too low a level is reported ahead of a used-up day.
    reply.set_status(tooYoung(player)       ? Reply::FAILED_LEVEL_LIMIT
                     : used >= most(player) ? Reply::FAILED_MAX
                                            : Reply::SUCC);
    reply.set_usecount(used);
    reply.set_maxcount(most(player));
    reply.set_needgold(price(player));
    reply.set_canbegetcoin(coin(player));
}

void use(Player& player, const ReqTreasureBowlRechargeMsg&, RespTreasureBowlRechargeMsg& reply) {
    using Reply = RespTreasureBowlRechargeMsg;
    std::mt19937& random = server::chance();
    constexpr int crit = 2, oneIn = 5;
    if (tooYoung(player)) {
        reply.set_status(Reply::FAILED_LEVEL_LIMIT);
    } else if (bowl(player).used >= most(player)) {
        reply.set_status(Reply::FAILED_RECHARGE_MAX);
    } else if (!player.payGold(price(player))) {
        reply.set_status(Reply::FAILED_GOLD_NOT_ENOUGH);
    } else {
        // One use in five doubles the coin. The draw happens after payment, so refusals don't
        // consume a random number.
        const bool lucky = random() % oneIn == 0;
        const int gained = coin(player) * (lucky ? crit : 1);
        bowl(player).used++;
        player.role.set_coin(player.role.coin() + gained);
        reply.set_status(lucky ? Reply::CRIT : Reply::SUCC);
        reply.set_addcoin(gained);
        // The factor itself, sent with every success, not just a lucky one.
        reply.set_critrate(crit);
    }
    // Refusals get these figures too. After a success the count has already risen, so the price is
    // that of the next use.
    reply.set_usecount(bowl(player).used);
    reply.set_curcoin(player.role.coin());
    reply.set_curgold(player.role.gold());
    reply.set_nextaddcoin(coin(player));
    reply.set_nextcostgold(price(player));
}

// Ties the two handlers to their messages; they aren't visible outside the file.
const Answers answers{show, use};

}  // namespace
