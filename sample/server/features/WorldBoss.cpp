// The world boss: two periods a day, in which all players fight the same enemy.
#include <algorithm>
#include <array>
#include <ctime>

#include "Army.h"
#include "data/BattleRows.h"
#include "data/TownRows.h"
#include "Feature.h"
#include "msg/KqMSoulsBattle.pb.h"
#include "People.h"
#include "RedDots.h"

namespace {

constexpr int restSeconds = 60, clearGold = 1;
// Inspiration is counted in percent, and inspireMost caps what all payments in one period add up
// to.
constexpr int inspireGold = 20, inspireCoin = 5000, inspireMost = 50;
// Coin for a battle is the damage divided by damageForACoin, with killCoin on top for the last
// blow.
constexpr int killCoin = 50000, damageForACoin = 500;
constexpr std::time_t day = 24 * 3600;

// Times are seconds since the epoch. A null row means that no period was found, so test it before
// using the rest.
struct Period {
    const SpiritInfo* row = nullptr;
    std::time_t opens = 0, closes = 0;
};

// The player's own copy of the fight. The period says which opening the numbers belong to;
// bossOf() starts them afresh when another one opens. Attack and defence are percentages gained by
// inspiration, and last keeps the latest counted result for a repeated request.
struct Boss {
    std::time_t period = 0;                   // when it opened
    int soldiers = 0, total = 0, damage = 0;  // the last is the player's
    int attack = 0, defence = 0, restsUntil = 0;
    bool isFighting = false;
    RespSoulsBattleNewMsg last;
    KillBossRecord record;
};

std::time_t clock() { return static_cast<std::time_t>(server::now()); }

// By the hours of the device, as the game reads them.
std::time_t timeOf(std::time_t date, const std::string& hours) {
    // Only the time of day is replaced, and the date stays that of the given moment in local time.
    // So timeOf(clock(), "0:0:0") is the midnight with which today began.
    std::tm local{};
    localtime_r(&date, &local);
    std::sscanf(hours.c_str(), "%d:%d:%d", &local.tm_hour, &local.tm_min, &local.tm_sec);
    return std::mktime(&local);
}

// The period that runs or comes next.
Period period(std::time_t after) {
    // Goes day by day from the given moment. The same hours of the day are kept in date, but only
    // its calendar day matters, as timeOf() sets the hours from the row.
    for (std::time_t date = after;; date += day) {
        std::tm local{};
        localtime_r(&date, &local);
        // Each weekday has two ids in a row: Monday, whose tm_wday is 1, gives 1 and 2, and
        // Saturday gives 11 and 12. The lower id is tried first, so it must hold the earlier
        // period.
        for (int id : {2 * local.tm_wday - 1, 2 * local.tm_wday}) {
            const SpiritInfo* row = server::tables().getSpiritInfoById(id);
            if (!row) continue;
            const Period found{row, timeOf(date, row->data8), timeOf(date, row->data9)};
            // A period counts until it closes, so one that is running is returned too; callers
            // compare opens with the clock to tell the two apart. Asking with the closing time
            // itself gives the following period.
            if (after < found.closes) return found;
        }
        // Ends the search when the table has nothing to offer for over a week; without it an empty
        // table would loop forever.
        if (date > after + 7 * day) return {};
    }
}

// The period must have a row: it is used here without a test.
const Monster& monsterOf(const Period& period) { return *server::monsterRow(period.row->data3); }

// Brings the player's state up to the given period. Before the period opens, the old state is
// returned as it stands, so the damage of the last fight can still be shown.
Boss& bossOf(Player& player, const Period& period) {
    Boss& boss = player.part<Boss>();
    if (boss.period == period.opens || clock() < period.opens) return boss;
    // Everything that isn't named here falls back to its default: damage, inspiration, rest, a
    // battle under way and the last reply. The record is carried over, as it tells of the last
    // kill, whichever period that was in.
    boss = {.period = period.opens, .record = boss.record};
    boss.total = boss.soldiers = monsterOf(period).data12;
    return boss;
}

bool isOpen(const VRole& role) { return role.level() >= server::setting("World_boss_turned_rating"); }

// Why the player can't deal with the boss now; 0 when nothing is in the way. The statuses differ by reply.
template <class Status>
bool refuse(Player& player, auto& reply, Status level, Status notInTime, Status dead) {
    // When this returns false, a period is running and bossOf() has already prepared the player's
    // state for it. The handlers that call it first may therefore take player.part<Boss>()
    // directly.
    const Period now = period(clock());
    if (!isOpen(player.role)) {
        reply.set_status(level);
    } else if (!now.row || clock() < now.opens) {
        reply.set_status(notInTime);
    } else if (bossOf(player, now).soldiers == 0) {
        reply.set_status(dead);
    } else {
        return false;
    }
    return true;
}

// ---- Ways in

void show(Player& player, const ReqShowSoulChallengeMsg&, RespShowSoulChallengeMsg& reply) {
    if (!isOpen(player.role)) return reply.set_status(RespShowSoulChallengeMsg::FAILED_LEVEL_LIMIT);
    Period next = period(clock());
    // period() never returns one that has closed, so having opened is enough to be running.
    const bool isRunning = next.row && next.opens <= clock();
    const bool isKilled = isRunning && bossOf(player, next).soldiers == 0;
    // For a player whose boss is dead, the running period is over, and the game is told of the one
    // after it.
    if (isKilled) next = period(next.closes);
    if (!next.row) return;
    SoulTodayStatus& today = *reply.mutable_soultodaystatus();
    today.set_soulid(next.row->data1);
    today.set_nextopensec(static_cast<int>(next.opens));
    // Compares with the first period counted from midnight. With periods at 12 and 19 o'clock, a
    // look at 9 finds the one at 12 both times and is waiting for the first; a look at 15 finds
    // the one at 19 and isn't.
    const bool isFirst = !isKilled && period(timeOf(clock(), "0:0:0")).opens == next.opens;
    today.set_status(isRunning && !isKilled ? SoulTodayStatus::OPENED
                     : isFirst              ? SoulTodayStatus::WAIT_FOR_FIRST_OPEN
                                            : SoulTodayStatus::WAIT_FOR_OPEN);
    *reply.mutable_lastkillrecord() = player.part<Boss>().record;
}

void enter(Player& player, const ReqSoulsEnterMsg&, RespSoulsEnterMsg& reply) {
    using Reply = RespSoulsEnterMsg;
    if (refuse(player, reply, Reply::LEVEL_LIMIT_ERR, Reply::NOT_IN_TIME_ERR, Reply::DIE_ERR)) return;
    const Period now = period(clock());
    const Boss& boss = bossOf(player, now);
    reply.set_soulid(now.row->data1);
    reply.set_soulcursoldier(boss.soldiers);
    reply.set_soultotalsoldier(boss.total);
    reply.set_inspireattadd(boss.attack);
    reply.set_inspiredefadd(boss.defence);
    reply.set_preparebattletime(boss.restsUntil);
}

// Works outside the periods too: it reads the state without bossOf(), so the ranking of the last
// fight stays until the next one is met.
void rank(Player& player, const ReqSoulsRankMsg&, RespSoulsRankMsg& reply) {
    const Boss& boss = player.part<Boss>();
    constexpr int usualTotal = 30000000;
    // The total is 0 until the player has met a boss, and the invented damage below needs some
    // size to go by.
    const int total = boss.total > 0 ? boss.total : usualTotal;
    reply.set_soultotalsoldier(total);
    reply.set_mykillsoldiernum(boss.damage);
    const auto add = [&](const VRole& role, int damage) {
        SoulRank& entry = *reply.add_ranklist();
        entry.set_roleid(role.id());
        entry.set_rolename(role.name());
        entry.set_viplevel(role.viplevel());
        entry.set_killsoldiernum(damage);
    };
    for (const VRole& other : server::people()) {
        // The others don't really fight; their damage follows from their level. With 30000000
        // soldiers, level 40 gives 15000 * 40 = 600000. Dividing first also keeps the product
        // small.
        if (isOpen(other)) add(other, total / 2000 * other.level());
    }
    if (boss.damage > 0) add(player.role, boss.damage);
    // Equal damage keeps the order of adding, so the player, who was added last, stands behind the
    // others in a tie.
    std::ranges::stable_sort(*reply.mutable_ranklist(), std::ranges::greater(), &SoulRank::killsoldiernum);
    int place = 0;
    for (SoulRank& entry : *reply.mutable_ranklist()) {
        entry.set_rank(++place);
        // The player's place is set only when the list has an entry for them; without damage none
        // was added for them above.
        if (entry.roleid() == player.role.id()) reply.set_myrank(place);
    }
}

// ---- In the hall

void inspire(Player& player, const ReqSoulEncourage& request, RespSoulEncourage& reply) {
    using Reply = RespSoulEncourage;
    if (refuse(player, reply, Reply::FAILED_LEVEL_LIMIT, Reply::FAILED_NOT_IN_TIME_ERR,
               Reply::FAILED_DIE_ERR))
        return;
    Boss& boss = player.part<Boss>();
    const bool forGold = request.costtype() == ReqSoulEncourage::COST_GOLD;
    // Tested before any payment, so nobody pays at the limit. Attack speaks for both values, since
    // they are always set together.
    if (boss.attack >= inspireMost) return reply.set_status(Reply::FAILED_ENCOURAGE_MAX);
    if (forGold && !player.payGold(inspireGold)) return reply.set_status(Reply::FAILED_GOLD_NOT_ENOUGH);
    if (!forGold && !player.payCoin(inspireCoin)) return reply.set_status(Reply::FAILED_COIN_NOT_ENOUGH);
    const int gain = forGold ? 10 : 5;
    // The last step may be a smaller one: 45 and a gain of 10 give 50, for the full price.
    boss.attack = boss.defence = std::min(boss.attack + gain, inspireMost);
    reply.set_attackencourage(boss.attack);
    reply.set_defendencourage(boss.defence);
    reply.set_coin(player.role.coin());
    reply.set_gold(player.role.gold());
}

void clearRest(Player& player, const ReqSoulClearCD&, RespSoulClearCD& reply) {
    Boss& boss = player.part<Boss>();
    // Somebody who isn't resting is turned away before paying. The moment at which the rest ends
    // counts as rested, here as in check().
    if (boss.restsUntil <= clock()) return reply.set_status(RespSoulClearCD::FAILED_CD_HAVE_DONE);
    if (!player.payGold(clearGold)) return reply.set_status(RespSoulClearCD::FAILED_NOT_ENOUGH_GOLD);
    boss.restsUntil = 0;
}

// ---- Battles

void check(Player& player, const ReqSoulsBattleCheckMsg&, RespSoulsBattleCheckMsg& reply) {
    using Reply = RespSoulsBattleCheckMsg;
    if (refuse(player, reply, Reply::LEVEL_LIMIT_ERR, Reply::OVER_ERR, Reply::DIE_ERR)) return;
    Boss& boss = player.part<Boss>();
    if (boss.restsUntil > clock()) return reply.set_status(Reply::TIME_LIMIT_ERR);
    server::addArmy(player, ShowGenPosType_WorldBoss, *reply.mutable_vgeninfolist(),
                    *reply.mutable_ourgeneralposlist());
    if (reply.vgeninfolist().empty()) return reply.set_status(Reply::HAS_NO_BATTLE_SOLDIER);
    // The inspiration goes onto the generals in the reply. An attack of 200 with 25 percent
    // becomes 200 * 125 / 100 = 250, and fractions are dropped.
    for (VGenInfo& general : *reply.mutable_vgeninfolist()) {
        general.set_attack(general.attack() * (100 + boss.attack) / 100);
        general.set_defend(general.defend() * (100 + boss.defence) / 100);
    }
    // The boss stands by itself in the second of the five places.
    const std::array<int, 5> alone{0, monsterOf(period(clock())).data1, 0, 0, 0};
    server::addMonsters(alone, *reply.mutable_vmonsterlist(), *reply.mutable_monsterposlist());
    // The battle starts with what earlier ones have left, not with the full number, so the damage
    // adds up over the period.
    reply.mutable_vmonsterlist(0)->set_soldiernum(boss.soldiers);
    // Set only when every check has passed. finish() takes a new result only while this is true.
    boss.isFighting = true;
}

void addGoods(VReward& reward, int item, int count) {
    VItem& goods = *reward.add_itemlist();
    goods.set_itemid(item);
    goods.set_num(count);
}

void finish(Player& player, const ReqSoulsBattleNewMsg& request, RespSoulsBattleNewMsg& reply) {
    using Reply = RespSoulsBattleNewMsg;
    Boss& boss = player.part<Boss>();
    // A result whose answer was lost with the line comes again: it has been counted.
    if (!boss.isFighting && boss.last.has_status()) {
        reply = boss.last;
        return;
    }
    // No battle was begun in this period and there is no earlier answer to repeat.
    if (!boss.isFighting) return reply.set_status(Reply::UNKNOW_ERROR);
    // Lowered before the counting, so one battle is counted once. The rest begins here too, even
    // when the result comes too late to matter.
    boss.isFighting = false;
    boss.restsUntil = static_cast<int>(clock()) + restSeconds;
    const Period now = period(clock());
    // The battle may have outlasted its period, in which case period() already gives another
    // opening, or the boss may have been killed by the order below in the meantime. Neither brings
    // damage or reward.
    const bool isOver = !now.row || now.opens != boss.period || boss.soldiers == 0;
    reply.set_status(isOver ? Reply::OVER_ERR : Reply::LOSE);
    if (!isOver) {
        int damage = 0;
        for (const VPosInfo& enemy : request.vfightmsg().enemyinfo()) damage += enemy.losesoldiernum();
        // The game reports the losses, so they are held between 0 and what is left: 900 reported
        // against 400 soldiers counts as 400. The number of soldiers can't fall below zero, and
        // the ranking and the coin use the same corrected figure.
        damage = std::clamp(damage, 0, boss.soldiers);
        boss.soldiers -= damage;
        boss.damage += damage;
        // Whole coins only: a damage of 1250 gives 2, and 499 gives none.
        int coin = damage / damageForACoin;
        // A boss that was dead before is dealt with above, so zero here means that this very
        // battle killed it.
        if (boss.soldiers == 0) {
            reply.set_status(Reply::WIN);
            coin += killCoin;
            addGoods(*reply.mutable_vreward(), 30003, 3);
            boss.record.set_killerrolename(player.role.name());
            boss.record.set_killrewardcoin(killCoin);
        }
        reply.mutable_vreward()->set_coinreward(coin);
        if (damage > 0) addGoods(*reply.mutable_vreward(), 30001, 5);
        player.take(*reply.mutable_vreward());
    }
    reply.set_cursoldiernum(boss.soldiers);
    reply.set_soultotalsoldier(boss.total);
    // Kept last, when the reply is complete, because a repeated request gets exactly this copy.
    boss.last = reply;
}

const Answers answers{show, enter, rank, inspire, clearRest, check, finish};

const RedDot dot{RespPushRedDotStatus::HAS_WORLD_BOSS, [](Player& player) {
                     // The row has to be tested before the rest, as bossOf() needs it once the
                     // period is open. Asking for the dot can also be what starts the player's
                     // state for a new period.
                     const Period now = period(clock());
                     return isOpen(player.role) && now.row && now.opens <= clock() &&
                            bossOf(player, now).soldiers > 0;
                 }};

const Order left{"boss", "N: soldiers that the world boss has left; 0: somebody else has killed it",
                 [](std::istream& in) -> std::string {
                     const int soldiers = server::number(in);
                     const Period now = period(clock());
                     if (!now.row || clock() < now.opens) throw std::runtime_error("no boss is there");
                     Boss& boss = bossOf(server::player(), now);
                     // Held between 0 and the total, so any number can be given. Soldiers above 0
                     // revive a boss that was already dead.
                     boss.soldiers = std::clamp(soldiers, 0, boss.total);
                     if (boss.soldiers > 0) return "ok";
                     // The first of the other people gets the kill, and their name goes both into
                     // the record and into the news pushed to the game.
                     boss.record.set_killerrolename(server::people().front().name());
                     boss.record.set_killrewardcoin(killCoin);
                     PushWorldBossKillMsg news;
                     news.set_killname(boss.record.killerrolename());
                     server::push(news);
                     return "ok";
                 }};

}  // namespace
