// The pub: recruiting for coin, for gold, or ten at once.
#include <algorithm>
#include <deque>
#include <random>

#include "data/GeneralRows.h"
#include "Feature.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "RedDots.h"

namespace {

// Recruits generals one at a time for coin or gold, or ten at once for gold. The handlers settle
// the price, let drawn() choose a Guest, and pass him to receive(), which adds the general or
// books souls and fills in the result. The player's Pub keeps the waits, the free recruits of the
// day and whether the first of each kind was done. It also holds a queue of expected guests,
// filled by the guest order, which goes before all chance.
constexpr int freeADay = 5, freeCoinWait = 600, freeGoldWait = 172800;
constexpr int maDai = 78;  // stands behind all others in the lineup's list
constexpr int coinPrice = 1000, goldPrice = 100, tenPrice = 900;  // as the pub's layout shows them

struct Guest {
    int general = 0;
    int souls = 0;  // 0: he comes himself
};

// The two times are compared with server::now(); at 0 the wait counts as over from the start.
// expected is served from the front.
struct Pub {
    int day = 0, freeLeft = 0;
    double coinFreeAt = 0, goldFreeAt = 0;
    bool coinDone = false, goldDone = false;
    std::deque<Guest> expected;
};

Pub& pub(Player& player) {
    Pub& state = player.part<Pub>();
    // A new day renews the free recruits alone. Waits run on past midnight, and the marks for the
    // first time are kept.
    if (state.day != server::today()) {
        state.day = server::today();
        state.freeLeft = freeADay;
    }
    return state;
}

// Both ends can come up.
int dice(int from, int to) {
    std::mt19937& random = server::chance();
    return std::uniform_int_distribution(from, to)(random);
}

// Both bounds on data3 are included. If nobody fits, for instance because newOnly leaves no one,
// the general of the player's own icon is given, so even then the result may be one he already
// has.
int someGeneral(const Player& player, int lowest, int highest, bool newOnly) {
    std::vector<int> ids;
    for (const auto& [id, row] : server::tables().GetGenIDConfigData()) {
        if (row.data3 >= lowest && row.data3 <= highest && !(newOnly && player.generals.contains(id)))
            ids.push_back(id);
    }
    return ids.empty() ? player.role.roleiconid() : ids[static_cast<size_t>(dice(0, int(ids.size()) - 1))];
}

// The first for coin brings all the souls that one general needs, and the first for gold a new general.
Guest drawn(Player& player, bool forGold) {
    Pub& state = pub(player);
    // Looked at before the rules for the first time and before any dice.
    if (!state.expected.empty()) {
        Guest guest = state.expected.front();
        state.expected.pop_front();
        return guest;
    }
    const bool first = !(forGold ? state.goldDone : state.coinDone);
    // With one value in the braces the souls stay 0, which means that the general comes himself.
    if (first && forGold) return {someGeneral(player, 4, 6, true)};
    if (first) return {maDai, server::tables().GetGenIDConfig(maDai)->data10};
    // Of ten throws, 6 bring a general himself for gold and 2 for coin. The others bring souls, 3
    // to 8 for gold and 1 to 4 for coin.
    if (dice(1, 10) <= (forGold ? 6 : 2)) {
        return {someGeneral(player, forGold ? 4 : 1, forGold ? 9 : 3, false)};
    }
    return {someGeneral(player, forGold ? 5 : 1, forGold ? 11 : 5, false),
            dice(forGold ? 3 : 1, forGold ? 8 : 4)};
}

// Serves the single answer as well as each entry of the ten, which have the same fields but are
// different types.
template <class Result>
void receive(Player& player, Guest guest, Result& result) {
    if (guest.souls == 0 && !player.generals.contains(guest.general)) {
        const VGenInfo& general = player.addGeneral(guest.general);
        *result.mutable_gen() = general;
        *result.mutable_simplegen() = Player::simple(general);
        return result.set_recruitgettype(Result::RECRUIT_GEN);
    }
    // Set before the souls are filled in below, since their 0 is what tells a repeated general
    // from souls.
    result.set_recruitgettype(guest.souls == 0 ? Result::RECRUIT_GEN_REPEATED : Result::RECRUIT_SOUL);
    if (guest.souls == 0) {
        *result.mutable_gen() = player.generals[guest.general];
        // Half of what the general needs, rounded down but at least 1: 25 give 12, and 1 gives 1.
        guest.souls = std::max(1, server::tables().GetGenIDConfig(guest.general)->data10 / 2);
    }
    player.addSouls(guest.general, guest.souls);
    *result.mutable_vgensoul() = player.soulsOf(guest.general);
    *result.mutable_vaddgensoul() = player.soulsOf(guest.general);
    // Both fields start out with the player's new sum; this one is then cut to what was added just
    // now.
    result.mutable_vaddgensoul()->set_num(guest.souls);
}

void show(Player& player, const ReqRecruitShowMsg&, RespRecruitShowMsg& reply) {
    const Pub& state = pub(player);
    reply.set_lowmax(freeADay);
    reply.set_lowcur(state.freeLeft);
    // The moment at which the wait ends, not the seconds that remain, whatever the field's name
    // says.
    reply.set_lowremaintime(static_cast<int>(state.coinFreeAt));
    reply.set_highremaintime(static_cast<int>(state.goldFreeAt));
    reply.set_highfirst(!state.goldDone);
    reply.set_donehighfirst(state.goldDone);
}

void recruit(Player& player, const ReqRecruitGeneralMsg& request, RespRecruitGeneralMsg& reply) {
    using Reply = RespRecruitGeneralMsg;
    Pub& state = pub(player);
    const bool forGold = request.recruittype() == RecruitType_Gold;
    // A reference, so the new time set below lands in the pub itself.
    double& freeAt = forGold ? state.goldFreeAt : state.coinFreeAt;
    // Free once the wait is over, though for coin one of the day's five must be left as well. Only
    // a free recruit starts the wait again, 600 seconds for coin and two days for gold; a paid one
    // doesn't put off the next free one.
    if (server::now() >= freeAt && (forGold || state.freeLeft > 0)) {
        freeAt = server::now() + (forGold ? freeGoldWait : freeCoinWait);
        if (!forGold) state.freeLeft--;
    } else if (forGold && !player.payGold(goldPrice)) {
        return reply.set_status(Reply::RECRUIT_FAILED_GOLD_NOT_ENOUGH);
    } else if (!forGold && !player.payCoin(coinPrice)) {
        return reply.set_status(Reply::RECRUIT_FAILED_COIN_NOT_ENOUGH);
    }
    // Has to run before the mark on the next line is set, or drawn() would never see a first time.
    receive(player, drawn(player, forGold), reply);
    (forGold ? state.goldDone : state.coinDone) = true;
    reply.set_gold(player.role.gold());
    reply.set_curcoin(player.role.coin());
    reply.set_recruittype(forGold ? RecruitType_Gold : RecruitType_Coin);
    reply.set_cooldownendtimesec(static_cast<int>(freeAt));
    reply.set_curlowcount(state.freeLeft);
    reply.set_highfirst(!state.goldDone);
    reply.set_donehighfirst(state.goldDone);
    reply.set_status(Reply::RECRUIT_SUCC);
}

void recruitTen(Player& player, const ReqRecruitGeneralTenTimesMsg&, RespRecruitGeneralTenTimesMsg& reply) {
    using Reply = RespRecruitGeneralTenTimesMsg;
    if (!player.payGold(tenPrice)) return reply.set_status(Reply::RECRUIT_FAILED_GOLD_NOT_ENOUGH);
    // One place of the ten is sure to bring a general of 4 to 9 whom the player lacks, as long as
    // such a one exists. If a guest is expected when that place comes up, he goes first.
    const int surely = dice(0, 9);
    for (int i = 0; i < 10; ++i) {
        // Asked in each round, because drawn() takes guests out of the queue.
        const bool expected = !pub(player).expected.empty();
        receive(player,
                i == surely && !expected ? Guest{someGeneral(player, 4, 9, true)} : drawn(player, true),
                *reply.add_recruitgeneral());
    }
    reply.set_curgold(player.role.gold());
    reply.set_status(Reply::RECRUIT_SUCC);
}

const Answers answers{show, recruit, recruitTen};

const RedDot dot{RespPushRedDotStatus::HAS_FREE_RECRUIT, [](Player& player) {
                     const Pub& state = pub(player);
                     // The same test as in recruit(), so the dot is lit when the next one would be
                     // free.
                     const bool forCoin = state.freeLeft > 0 && server::now() >= state.coinFreeAt;
                     return forCoin || server::now() >= state.goldFreeAt;
                 }};

const Order guest{"guest", "GENERAL [SOULS]: who comes next when somebody is recruited",
                  [](std::istream& in) -> std::string {
                      Guest next{server::number(in)};
                      // Checked here because receive() uses the row without asking whether there
                      // is one.
                      if (!server::tables().GetGenIDConfig(next.general))
                          throw std::runtime_error("no such general");
                      in >> next.souls;
                      pub(server::player()).expected.push_back(next);
                      return "ok";
                  }};

}  // namespace
