// The cottage of KongMing: a zither to play once a day, and the waves that can be fought after it.
#include <algorithm>
#include <array>

#include "Army.h"
#include "data/TownRows.h"
#include "Feature.h"
#include "msg/KqMKoming.pb.h"
#include "RedDots.h"

namespace {

// Runs a daily zither and a ladder of fights that opens once it has been played that day. Three
// days of playing in a row earn gold, which must be collected before playing again. A fight goes
// through check, then finish, then takeCoin, and only takeCoin moves on to the next wave; after
// each counted fight a rest must pass or be bought off with clearRest. The state is one Cottage
// for each player, and the handlers read it through cottageOf, which first applies whatever a
// change of day resets.
constexpr int pianoDays = 3, pianoGold = 50, restSeconds = 600;

struct Cottage {
    int playedOn = 0, days = 0;  // in a row
    // Set by the third play and cleared by takeGold; while it is set, the streak cannot lapse.
    bool rewardWaits = false;
    // day tells which day the wave, the beaten flag and the rest belong to. wave starts at 1 and
    // reaches waves() + 1 when all are done.
    int day = 0, wave = 1;
    bool isBeaten = false;  // its reward waits
    int restsUntil = 0;
    // Zero while no fight is open.
    int fighting = 0;  // difficulty
    RespKomingBattleNewMsg last;
};

int waves() { return server::tables().getKongMingISOMapSize() / 4; }
// Rows lie in one block for each of the four difficulties. With 40 rows there are 10 waves, so
// difficulty 2, wave 3 is row 10 * 1 + 3 = 13.
const KongMingISO* rowOf(int difficulty, int wave) {
    return server::tables().GetKongMingData(waves() * (difficulty - 1) + wave);
}
int clock() { return static_cast<int>(server::now()); }

bool isOpen(const Player& player) {
    return player.role.level() >= server::setting("Ming_help_open_the_grade");
}

Cottage& cottageOf(Player& player) {
    Cottage& cottage = player.part<Cottage>();
    const int today = server::today();
    if (cottage.day != today) {
        cottage.day = today;
        cottage.wave = 1;
        cottage.isBeaten = false;
        cottage.restsUntil = 0;
    }
    // Yesterday's play keeps the streak alive: if today is 100, a last play on 99 counts on and
    // one on 98 breaks it.
    const bool isBroken = cottage.playedOn < today - 1;
    // A full streak stays visible for the rest of the day it was completed and starts over from
    // zero on a later day.
    const bool beginsAnew = cottage.days >= pianoDays && cottage.playedOn != today;
    if (!cottage.rewardWaits && (isBroken || beginsAnew)) cottage.days = 0;
    return cottage;
}

// ---- The zither

void enter(Player& player, const ReqKomingEnterMsg&, RespKomingEnterMsg& reply) {
    using Reply = RespKomingEnterMsg;
    if (!isOpen(player)) return reply.set_status(Reply::LEVEL_LIMIT_NOT_OPEN);
    const Cottage& cottage = cottageOf(player);
    const bool hasPlayed = cottage.playedOn == cottage.day;
    reply.set_pianostatus(cottage.rewardWaits ? Reply::CAN_REWARD
                          : hasPlayed         ? Reply::CONT_PAINO
                                              : Reply::CAN_PAINO);
    reply.set_countinuenum(cottage.days);
    reply.set_ispianoedtoday(hasPlayed);
    // PAINO_LOSS also covers a player who has played but not fought yet.
    reply.set_battlestatus(!hasPlayed         ? Reply::NO_PAINOED
                           : cottage.isBeaten ? Reply::PAINO_WIN
                                              : Reply::PAINO_LOSS);
    reply.set_curbattleid(cottage.wave <= waves() ? cottage.wave : -1);
    reply.set_cdtime(cottage.restsUntil);
}

void play(Player& player, const ReqKomingPianoMsg&, RespKomingPianoMsg& reply) {
    using Reply = RespKomingPianoMsg;
    if (!isOpen(player)) return reply.set_status(Reply::LEVEL_LIMIT_NOT_OPEN);
    Cottage& cottage = cottageOf(player);
    if (cottage.rewardWaits) return reply.set_status(Reply::REWARD_ERR);
    if (cottage.playedOn == cottage.day) return reply.set_status(Reply::PAINOED_ERR);
    cottage.playedOn = cottage.day;
    // Two days so far become three and the gold waits. Equality is enough, since cottageOf has
    // already set a finished streak back to zero.
    cottage.rewardWaits = ++cottage.days == pianoDays;
    reply.set_countinuenum(cottage.days);
}

void takeGold(Player& player, const ReqKomingRewardMsg&, RespKomingRewardMsg& reply) {
    using Reply = RespKomingRewardMsg;
    Cottage& cottage = cottageOf(player);
    if (!cottage.rewardWaits) {
        // After collecting on the day of the third play, days is still 3, which tells a reward
        // already taken from a streak too short.
        return reply.set_status(cottage.days < pianoDays ? Reply::NOT_ENOUGH_ERR : Reply::REWARDED_ERR);
    }
    cottage.rewardWaits = false;
    player.role.set_gold(player.role.gold() + pianoGold);
    reply.set_goldreward(pianoGold);
    reply.set_rolegold(player.role.gold());
}

// ---- Battles

RespCheckKomingBattleMsg::Status judge(Player& player, int difficulty) {
    using Reply = RespCheckKomingBattleMsg;
    if (!isOpen(player)) return Reply::LEVEL_LIMIT_NOT_OPEN;
    const Cottage& cottage = cottageOf(player);
    // The range is checked before the row is looked up, because a number outside it would give a
    // row outside the four blocks: with 10 waves, difficulty 0 gives row -9.
    const KongMingISO* first = difficulty >= 1 && difficulty <= 4 ? rowOf(difficulty, 1) : nullptr;
    if (!first) return Reply::FAILED_UNKNOWN_ERR;
    if (difficulty > 1 && player.role.level() < first->data17) return Reply::LEVEL_LIMIT_DIFFICULTY;
    if (cottage.playedOn != cottage.day) return Reply::NO_PIANO_ERR;
    if (cottage.wave > waves()) return Reply::OVER_BATTLE_ERR;
    if (cottage.isBeaten) return Reply::FAILED_NOT_GET_REWARD_BATTLE;
    if (cottage.restsUntil > clock()) return Reply::LIMIT_TIME_ERR;
    // A win can bring items, so room is required before the fight begins.
    return player.hasRoom() ? Reply::SUCC : Reply::FAILED_BAG_POS_NOT_ENOUGH;
}

void check(Player& player, const ReqCheckKomingBattleMsg& request, RespCheckKomingBattleMsg& reply) {
    reply.set_status(judge(player, request.difficulty()));
    if (reply.status() != RespCheckKomingBattleMsg::SUCC) return;
    Cottage& cottage = cottageOf(player);
    cottage.fighting = request.difficulty();
    server::addArmy(player, ShowGenPosType_KongMingHelp, *reply.mutable_geninfolist(),
                    *reply.mutable_ourvgenposlist());
    // Levels start two below data17 of the difficulty's first row and rise by one a wave: with 40
    // there, wave 1 has level 38 and wave 5 has 42.
    const int level = rowOf(cottage.fighting, 1)->data17 + cottage.wave - 3;
    std::array<int, 5> monsters{};
    // Wave 1 has two monsters, waves 2 and 3 have three, waves 4 and 5 have four, and from wave 6
    // on there are five. Steps of two modulo five never repeat a type within a wave: wave 1 gets
    // types 2 and 4. Unused places stay 0.
    for (int place = 0; place < std::min(2 + cottage.wave / 2, 5); ++place) {
        const int type = 1 + (cottage.wave + 2 * place) % 5;
        monsters[static_cast<size_t>(place)] = server::guard(type, level);
    }
    server::addMonsters(monsters, *reply.mutable_monsterlist(), *reply.mutable_monsterposlist());
}

VReward rewardOf(const KongMingISO& wave) {
    VReward reward;
    for (const auto& [id, count] : server::goodsIn(wave.data12)) {
        VItem& item = *reward.add_itemlist();
        item.set_itemid(id);
        item.set_num(count);
    }
    for (const auto& [general, count] : server::goodsIn(wave.data14)) {
        VGenSoul& souls = *reward.add_vgensoullist();
        souls.set_genid(general);
        souls.set_num(count);
    }
    reward.set_exploit(wave.data18);
    reward.set_genexpreward(20 * wave.data17);
    return reward;
}

void finish(Player& player, const ReqKomingBattleNewMsg& request, RespKomingBattleNewMsg& reply) {
    Cottage& cottage = cottageOf(player);
    // A result whose answer was lost with the line comes again: it has been counted.
    if (cottage.fighting == 0 && cottage.last.has_status()) {
        reply = cottage.last;
        return;
    }
    if (cottage.fighting == 0) return reply.set_status(RespKomingBattleNewMsg::UNKNOW_ERROE);
    // Reads the difficulty and closes the fight in one step, so the same result cannot be counted
    // twice.
    const KongMingISO* wave = rowOf(std::exchange(cottage.fighting, 0), cottage.wave);
    const bool won = request.vfightmsg().win() && wave;
    reply.set_status(won ? RespKomingBattleNewMsg::WIN : RespKomingBattleNewMsg::LOSE);
    // The rest follows a loss as well as a win.
    cottage.restsUntil = clock() + restSeconds;
    if (won) {
        cottage.isBeaten = true;
        *reply.mutable_reward() = rewardOf(*wave);
        player.take(*reply.mutable_reward());
    }
    for (VGenInfo* general : player.fighters(ShowGenPosType_KongMingHelp)) {
        // Experience is added before the general is copied into the reply, so the answer shows the
        // new state.
        if (won) player.addGeneralExp(*general, reply.reward().genexpreward());
        *reply.add_simplegenlist() = Player::simple(*general);
    }
    cottage.last = reply;
}

void takeCoin(Player& player, const ReqKomingBattleRewardMsg&, RespKomingBattleRewardMsg& reply) {
    Cottage& cottage = cottageOf(player);
    if (!cottage.isBeaten) return reply.set_status(RespKomingBattleRewardMsg::ERR);
    // The coin comes from the first difficulty's row, whichever difficulty was fought. It is read
    // before the wave moves on, as it belongs to the wave just beaten.
    player.role.set_coin(player.role.coin() + rowOf(1, cottage.wave)->data11);
    cottage.isBeaten = false;
    ++cottage.wave;
    reply.set_curcoin(player.role.coin());
}

void clearRest(Player& player, const ReqKomingClearTimeMsg&, RespKomingClearTimeMsg& reply) {
    using Reply = RespKomingClearTimeMsg;
    Cottage& cottage = cottageOf(player);
    const int left = cottage.restsUntil - clock();
    if (left <= 0) return reply.set_status(Reply::FAILED_TIME_OVER);
    // Two gold for each full minute left, plus two: 600 seconds cost (10 + 1) * 2 = 22, and 30
    // seconds cost 2.
    if (!player.payGold((left / 60 % 60 + 1) * 2)) return reply.set_status(Reply::FAILED_GOLD_NOT_ENOUGH);
    cottage.restsUntil = 0;
    reply.set_curgold(player.role.gold());
}

const Answers answers{enter, play, takeGold, check, finish, takeCoin, clearRest};

const RedDot dot{RespPushRedDotStatus::HAS_KOMING_PIANO, [](Player& player) {
                     const Cottage& cottage = cottageOf(player);
                     return isOpen(player) && (cottage.rewardWaits || cottage.playedOn != cottage.day);
                 }};

const Order zither{"zither", "N: played the zither of the cottage on so many days up to yesterday",
                   [](std::istream& in) -> std::string {
                       Cottage& cottage = server::player().part<Cottage>();
                       cottage.days = server::number(in);
                       // Dated yesterday so that cottageOf keeps the streak and today's play is
                       // still free: with N = 2, the next play completes the three days.
                       cottage.playedOn = server::today() - 1;
                       return "ok";
                   }};

}  // namespace
