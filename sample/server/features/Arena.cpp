// The arena: opponents, the battles of the day and the rest after each, and the shop for what they earn.
#include <algorithm>

#include "data/ShopRows.h"
#include "Feature.h"
#include "msg/KqMAthleticBattleMsg.pb.h"
#include "msg/KqMAthleticBattleNewMsg.pb.h"
#include "msg/KqMAthleticBuyCount.pb.h"
#include "msg/KqMAthleticClearTimeMsg.pb.h"
#include "msg/KqMAthleticEnterMsg.pb.h"
#include "msg/KqMAthleticShop.pb.h"
#include "People.h"
#include "RedDots.h"
#include "Rivals.h"
#include "Shop.h"

namespace {

// Lists opponents from a ladder of role ids, admits and settles battles, and runs a shop paid with
// the points won. A battle takes two requests: check uses up a challenge, starts the rest and
// notes the rival, and finish settles only the battle noted there. The daily state is reached
// through arena, which renews the challenges when the day has changed. The shop keeps a shelf of
// its own and meets the battles only in the player's arenaPoints.
constexpr int pillOfExperience = 30001;
constexpr int challengesADay = 5, challengesPrice = 50, restSeconds = 300, secondsAGold = 60;
constexpr int pointsForVictory = 20, redrawPrice = 50;

// Day 0 makes the first use count as a new day. A fighting of 0 means that no battle is open, and
// last is the answer to the latest one settled.
struct Arena {
    int left = challengesADay, day = 0;
    int readyAt = 0;   // the rest is over
    int fighting = 0;  // a role
    RespAthleticBattleNewMsg last;
};

int now() { return static_cast<int>(server::now()); }

Arena& arena(Player& player) {
    Arena& state = player.part<Arena>();
    if (state.day != server::today()) {
        state.day = server::today();
        // Set, not added: 8 left over from yesterday become 5. The rest and an open battle carry
        // on past midnight.
        state.left = challengesADay;
    }
    return state;
}

bool isOpenTo(const Player& player) {
    return player.role.level() >= server::setting("athletic_role_level_limit");
}

// ---- The ladder

void addOpponent(Player& player, int rank, RespAthleticEnterMsg& reply) {
    // Ranks count from 1 and the ladder from 0; rank must lie between 1 and the ladder's size.
    const VRole& role = server::roleOf(player, server::ladder(player)[static_cast<size_t>(rank - 1)]);
    Match& opponent = *reply.add_matchlist();
    opponent.set_name(role.name());
    opponent.set_rank(rank);
    opponent.set_level(role.level());
    opponent.set_firstgenid(role.roleiconid());
    opponent.set_roleid(role.id());
}

void enter(Player& player, const ReqAthleticEnterMsg&, RespAthleticEnterMsg& reply) {
    constexpr int opponents = 5, listed = 20;
    if (!isOpenTo(player)) return reply.set_status(RespAthleticEnterMsg::LEVEL_LIMIT_ERR);
    const int own = server::rankOf(player, player.role.id());
    const int last = static_cast<int>(server::ladder(player).size());
    // The next ones above him; the best also meet those below.
    for (int rank = std::max(1, std::min(own - opponents, last - opponents)); rank <= last; ++rank) {
        // Rank 30 of 100 starts at 25 and meets 25 to 29. Rank 2 starts at 1 and, with himself
        // left out, meets 1, 3, 4, 5 and 6. The last of 100 meets 95 to 99.
        if (rank != own && reply.matchlist_size() < opponents) addOpponent(player, rank, reply);
    }
    for (int rank = 1; rank <= std::min(listed, last); ++rank) {
        const VRole& role = server::roleOf(player, server::ladder(player)[static_cast<size_t>(rank - 1)]);
        AthleticRank& entry = *reply.add_top20ranklist();
        entry.set_roleid(role.id());
        entry.set_rolename(role.name());
        entry.set_rank(rank);
        entry.set_rolelevel(role.level());
        entry.set_viplevel(role.viplevel());
    }
    reply.set_myrank(own);
    reply.set_mylavenum(arena(player).left);
    // The moment at which the rest ends, not the seconds left; 0 or a past time means ready.
    reply.set_mynextsecond(arena(player).readyAt);
}

// ---- Battles

RespCheckAlticBattleMsg::Status judge(Player& player, const ReqCheckAlticBattleMsg& request) {
    using Reply = RespCheckAlticBattleMsg;
    if (!isOpenTo(player)) return Reply::LEVEL_LIMIT_ERR;
    if (arena(player).left == 0) return Reply::FREQUENCE_LIMIT_ERR;
    if (now() < arena(player).readyAt) return Reply::TIME_LIMIT_ERR;
    // An unknown id is sorted out before its rank is asked. The rank must still be the one the
    // player saw, as the ladder may have changed since he opened the list.
    const bool known = server::person(request.roleid());
    return known && server::rankOf(player, request.roleid()) == request.rank() ? Reply::SUCC
                                                                               : Reply::RANG_ERR;
}

void check(Player& player, const ReqCheckAlticBattleMsg& request, RespCheckAlticBattleMsg& reply) {
    reply.set_status(judge(player, request));
    if (reply.status() != RespCheckAlticBattleMsg::SUCC) return;
    Arena& state = arena(player);
    // Paid at the start, so a battle that is broken off costs a challenge and a rest all the same.
    state.left--;
    // The 300 seconds run from the admission, not from the end of the battle.
    state.readyAt = now() + restSeconds;
    // Overwrites a battle that was never finished; its result would then no longer count.
    state.fighting = request.roleid();
    server::addArmy(player, ShowGenPosType_Arena, *reply.mutable_ourgeninfolist(),
                    *reply.mutable_ourvgenposlist());
    // The person exists: judge has just looked him up with the same id.
    server::addArmyOf(*server::person(request.roleid()), *reply.mutable_othergeninfolist(),
                      *reply.mutable_othervgenposlist());
}

// Goes out as a message of its own beside the reply. It has to follow the swap in finish, because
// it reads the player's present rank.
void tell(Player& player, const VRole& rival, bool won) {
    RespPushAthleticBattle report;
    report.set_attroleid(rival.id());
    report.set_attrolename(rival.name());
    report.set_rolecurrank(server::rankOf(player, player.role.id()));
    report.set_iswin(won);
    report.set_time(now());
    server::push(report);
}

void finish(Player& player, const ReqAthleticBattleNewMsg& request, RespAthleticBattleNewMsg& reply) {
    Arena& state = arena(player);
    if (state.fighting != request.roleid()) {
        // A result whose answer was lost with the line comes again: it has been counted.
        reply = state.last;
        // Without any settled battle last is empty, and the client would get an answer without a
        // status.
        if (!reply.has_status()) reply.set_status(RespAthleticBattleNewMsg::UNKNOW_ERROR);
        return;
    }
    // Cleared before anything is paid, so that the same result sent twice takes the branch above
    // and is rewarded once.
    state.fighting = 0;
    const bool won = request.vfightmsg().win();
    reply.set_status(won ? RespAthleticBattleNewMsg::WIN : RespAthleticBattleNewMsg::LOSE);
    if (won) {
        std::vector<int>& ladder = server::ladder(player);
        auto own = std::ranges::find(ladder, player.role.id());
        auto rival = std::ranges::find(ladder, request.roleid());
        // Earlier in the ladder is better. If rank 8 beats rank 5 they change places; if 5 beats 8
        // both stay.
        if (rival < own) std::iter_swap(own, rival);
        player.arenaPoints += pointsForVictory;
        reply.mutable_reward()->set_goldreward(2);
        VItem* prize = reply.mutable_reward()->add_itemlist();
        prize->set_itemid(pillOfExperience);
        prize->set_num(1);
        // Called once the reward is complete; goods added afterwards would be shown without having
        // passed through here.
        player.take(*reply.mutable_reward());
    }
    // Generals and role are copied after the reward was taken, so the client sees the state that
    // includes it.
    for (VGenInfo* general : player.fighters(ShowGenPosType_Arena))
        *reply.add_simplegenlist() = Player::simple(*general);
    *reply.mutable_role() = player.role;
    reply.set_openbattlegeneralposnum(player.openPlaces);
    // Kept only when the reply is finished, as a repeated result is answered with exactly this.
    state.last = reply;
    tell(player, server::roleOf(player, request.roleid()), won);
}

// ---- Purchases

void buyChallenges(Player& player, const ReqBuyAthleticCountMsg&, RespBuyAthleticCountMsg& reply) {
    const bool paid = player.payGold(challengesPrice);
    reply.set_status(paid ? RespBuyAthleticCountMsg::SUCC : RespBuyAthleticCountMsg::FAILED_GOLD_NOT_ENOUGH);
    // Added to what is left: 2 become 7. The call to arena renews a new day's challenges first, so
    // the purchase is not lost to the reset.
    if (paid) arena(player).left += challengesADay;
    reply.set_curgold(player.role.gold());
    reply.set_mylavenum(arena(player).left);
}

void endRest(Player& player, const ReqAthleticClearTimeMsg&, RespAthleticClearTimeMsg& reply) {
    Arena& state = arena(player);
    const int left = state.readyAt - now();
    if (left <= 0) return reply.set_status(RespAthleticClearTimeMsg::TIME_OVER_ERR);
    // One gold for each full minute and one more: 59 seconds cost 1, 60 cost 2, the whole rest of
    // 300 costs 6.
    const bool paid = player.payGold(left / secondsAGold + 1);
    reply.set_status(paid ? RespAthleticClearTimeMsg::SUCC : RespAthleticClearTimeMsg::GOLD_NOT_ENOUGH_ERR);
    // Any moment lies after 0, so the next check passes the test of time.
    if (paid) state.readyAt = 0;
    reply.set_rolegold(player.role.gold());
}

// ---- The shop

struct PointShop : server::Shelf {};

// Handed to the shelf as a function, which lets it turn the ids of this shop's table into goods.
std::optional<server::Goods> goods(int id) { return server::goodsOf(server::tables().getArenaShopById(id)); }

// The way to the shelf for each request, so that a due draw happens before anything is shown or
// sold. PointShop is a type of its own to be told apart from other shelves among the player's
// parts.
PointShop& shop(Player& player) {
    PointShop& found = player.part<PointShop>();
    found.drawWhenDue(goods);
    return found;
}

void openShop(Player& player, const ReqOpenAthleticShopMsg&, RespOpenAthleticShopMsg& reply) {
    shop(player).show(reply);
    reply.set_status(RespOpenAthleticShopMsg::OPEN_SUCC);
    reply.set_nextfreshtime(PointShop::nextDraw());
    reply.set_freshconsume(redrawPrice);
    reply.set_curathleticpoint(player.arenaPoints);
}

// Takes no payment and forces no new draw; the goods change only if shop finds that a draw is due.
void redraw(Player& player, const ReqAutoRefreshShopMsg&, RespAutoRefreshShopMsg& reply) {
    shop(player).show(reply);
    reply.set_status(RespAutoRefreshShopMsg::AUTO_REFRESH_SUCC);
    reply.set_nextfreshtime(PointShop::nextDraw());
}

void payForRedraw(Player& player, const ReqRefreshShopMsg&, RespRefreshShopMsg& reply) {
    const bool paid = player.payWith(MONEY_ARENA_POINTS, redrawPrice);
    reply.set_status(paid ? RespRefreshShopMsg::REFRESH_SUCC
                          : RespRefreshShopMsg::REFRESH_FAILED_ATHLETIC_POINT_NOT_ENOUGH);
    // Without payment the old shelf is shown again, so the client has a valid list either way.
    if (paid) shop(player).draw(goods);
    shop(player).show(reply);
    reply.set_curathleticpoint(player.arenaPoints);
}

void buy(Player& player, const ReqBuyShopItemMsg& request, RespBuyShopItemMsg& reply) {
    // The function ignores its argument and names the lack of points whatever it is given.
    shop(player).sell<RespBuyShopItemMsg>(player, request.id(), goods, reply, [](int) {
        return RespBuyShopItemMsg::BUY_FAILED_ATHLETIC_POINT_NOT_ENOUGH;
    });
    reply.set_curathleticpoint(player.arenaPoints);
}

const Answers answers{enter, check, finish, buyChallenges, endRest, openShop, redraw, payForRedraw, buy};

// The same conditions as in judge, apart from the rival, so a lit dot means that a challenge would
// be admitted.
const RedDot dot{RespPushRedDotStatus::HAS_ATHLETIC_CAN_BATTLE, [](Player& player) {
                     const Arena& state = arena(player);
                     return isOpenTo(player) && state.left > 0 && now() >= state.readyAt;
                 }};

// Replaces the balance instead of adding to it.
const Order points{"points", "N: the arena's points", [](std::istream& in) -> std::string {
                       server::player().arenaPoints = server::number(in);
                       return "ok";
                   }};

}  // namespace
