// The four beasts: five stages for each of four difficulties, battles a day, sweeps, and the exchange of what
// they give.
#include <algorithm>
#include <map>

#include "Army.h"
#include "data/TownRows.h"
#include "Feature.h"
#include "msg/KqMFourBeast.pb.h"

namespace {

// Difficulties run from 0 to `hardest`, which makes four, while stages count from 1.
constexpr int stages = 5, hardest = 3, timesGold = 50;

// A stage's three parts packed into one decimal id: beast 2, difficulty 1, stage 3 is 213.
// Difficulty and number must stay single digits, or they would spill into their neighbours.
struct Stage {
    int beast, difficulty, number;
    int id() const { return beast * 100 + difficulty * 10 + number; }
};
// The inverse of id(): 213 gives 213 / 100 = 2, 21 % 10 = 1 and 213 % 10 = 3. It doesn't check
// that such a stage exists.
Stage stageOf(int id) { return {id / 100, id / 10 % 10, id % 10}; }

// Where the player stands in one difficulty. Passed but not received means that a reward is
// waiting and blocks the next battle. Once it is received, `current` moves on with both flags
// cleared, except after stage 5, where both stay set until a reset.
struct Progress {
    int current = 1;  // stage 1 to 5
    bool isPassed = false, isReceived = false;
};

// `progress` can be reset by the player, while `farthest` only grows; it decides which
// difficulties are open and how far a sweep may go. `fighting` holds the id of the stage being
// fought, 0 for none, and `last` the answer to the latest finished battle.
struct Beasts {
    std::map<int, Progress> progress;  // by beast * 10 + difficulty
    std::map<int, int> farthest;       // stage ever passed, the same way
    int day = 0, battles = 0, bought = 0;
    int fighting = 0;
    RespBattleFourBeastNewMsg last;
};

// All access goes through here, so the first call of a new day refills the battles and forgets the
// purchases. Unused battles don't carry over. Progress and a battle still being fought outlast the
// change of day.
Beasts& beastsOf(Player& player) {
    Beasts& beasts = player.part<Beasts>();
    if (beasts.day != server::today()) {
        beasts.day = server::today();
        beasts.battles = server::setting("Grade_four_battle_num_limit");
        beasts.bought = 0;
    }
    return beasts;
}
// Beast 2 at difficulty 1 has key 21. A missing entry is created at stage 1 with nothing passed.
Progress& progressOf(Beasts& beasts, const Stage& stage) {
    return beasts.progress[stage.beast * 10 + stage.difficulty];
}

// A beast without a row counts as closed, so a true result also promises callers that the row
// exists.
bool isOpen(const Player& player, int beast) {
    const FourBigMatrixInfo* row = server::tables().getFourBigMatrixInfoById(beast);
    return row && player.role.level() >= row->data3;
}

int purchasesLeft(Player& player) {
    const std::vector<int>& allowed = server::tables().getFourBeastBuyTime();
    const auto vip = static_cast<size_t>(player.role.viplevel());
    // A VIP level beyond the end of the table allows no purchases, and the result doesn't fall
    // below 0.
    return vip < allowed.size() ? std::max(allowed[vip] - beastsOf(player).bought, 0) : 0;
}

// A difficulty opens when all stages of the one before have been passed.
int hardestOpen(Player& player, int beast) {
    // Climbs while the difficulty reached is complete: with farthest 5 at difficulty 0 and 3 at
    // difficulty 1 the answer is 1. The bound is tested first, so the result is at most 3.
    int difficulty = 0;
    while (difficulty < hardest && beastsOf(player).farthest[beast * 10 + difficulty] == stages) ++difficulty;
    return difficulty;
}

void show(Player& player, const ReqShowFourBeastDifficultyMsg& request,
          RespShowFourBeastDifficultyMsg& reply) {
    if (!isOpen(player, request.fourbeasttypeid())) {
        return reply.set_status(RespShowFourBeastDifficultyMsg::FAILED_LEVEL_LIMIT);
    }
    reply.set_maxdifficulty(hardestOpen(player, request.fourbeasttypeid()));
    reply.set_surplusbattletimes(beastsOf(player).battles);
    reply.set_surplusbuytimes(purchasesLeft(player));
}

void open(Player& player, const ReqOpenFourBeastBattleMsg& request, RespOpenFourBeastBattleMsg& reply) {
    using Reply = RespOpenFourBeastBattleMsg;
    // Success is set up front and overwritten by a refusal.
    reply.set_status(Reply::OPEN_SUCC);
    Stage stage{request.fourbeasttypeid(), request.difficulty(), 0};
    if (!isOpen(player, stage.beast)) return reply.set_status(Reply::OPEN_FAILED_LV_NOT_ENOUGH);
    // The difficulty comes straight from the request rather than out of an id, so negative values
    // are ruled out as well.
    if (stage.difficulty < 0 || stage.difficulty > hardestOpen(player, stage.beast)) {
        return reply.set_status(Reply::OPEN_FAILED_DIFFICULTY_LIMIT);
    }
    Beasts& beasts = beastsOf(player);
    const Progress& progress = progressOf(beasts, stage);
    // The same Stage is filled twice to build two ids, first the current stage and then the
    // farthest one.
    stage.number = progress.current;
    reply.set_maxfourbeastid(stage.id());
    reply.set_ispass(progress.isPassed);
    reply.set_isrecived(progress.isReceived);
    reply.set_surplusbattletimes(beasts.battles);
    stage.number = beasts.farthest[stage.beast * 10 + stage.difficulty];
    // Number 0 means that no stage was ever passed; id() would then give something like 210, which
    // is no stage, so 0 is sent instead.
    reply.set_maxfourbeastidhistory(stage.number == 0 ? 0 : stage.id());
}

// ---- Battles

RespBattleFourBeastCheckMsg::Status judge(Player& player, int id) {
    using Reply = RespBattleFourBeastCheckMsg;
    const Stage stage = stageOf(id);
    // The table comes first: unknown ids end here, before their parts are used as keys.
    if (!server::tables().getFourMatrixInfoById(id)) return Reply::ATTACK_FAILED_NO_HURDLE_ERROR;
    if (!isOpen(player, stage.beast)) return Reply::ATTACK_FAILED_LEVEL_LIMIT;
    if (stage.difficulty > hardestOpen(player, stage.beast)) return Reply::ATTACK_FAILED_DIFFICULTY_LIMIT;
    Beasts& beasts = beastsOf(player);
    const Progress& progress = progressOf(beasts, stage);
    // The order decides the answer. At stage 3, passed with its reward waiting, asking for 2 gives
    // HAD_GONE and for 4 NO_RECEIVE. If stage 3 isn't passed yet, 4 gives CONT_BAATLE_ERROR, and
    // so does stage 5 once passed and received.
    if (stage.number < progress.current) return Reply::ATTACK_FAILED_HAD_GONE;
    if (progress.isPassed && !progress.isReceived) return Reply::ATTACK_FAILED_NO_RECEIVE;
    if (stage.number > progress.current || progress.isPassed) return Reply::CONT_BAATLE_ERROR;
    return beasts.battles > 0 ? Reply::SUCC : Reply::ATTACK_FAILED_TIMES_FULL;
}

void check(Player& player, const ReqBattleFourBeastCheckMsg& request, RespBattleFourBeastCheckMsg& reply) {
    reply.set_status(judge(player, request.fourbeastid()));
    if (reply.status() != RespBattleFourBeastCheckMsg::SUCC) return;
    // Remembers which result finish may accept. No battle is deducted yet: pass does that, so a
    // defeat costs none.
    beastsOf(player).fighting = request.fourbeastid();
    server::addArmy(player, ShowGenPosType_FourBeasts, *reply.mutable_vgeninfolist(),
                    *reply.mutable_ourvgeneralposlist());
    const Stage stage = stageOf(request.fourbeastid());
    // Levels rise by 8 per difficulty and 1 per stage, and stage 5 of difficulty 0 is exactly at
    // the level that opens the beast. With data3 of 30, difficulty 2 and stage 3 it is 30 + 16 + 3
    // - 5 = 44. The row exists, because judge has asked isOpen.
    const int level = server::tables().getFourBigMatrixInfoById(stage.beast)->data3 + 8 * stage.difficulty +
                      stage.number - 5;
    std::array<int, 5> monsters{};
    // Stage 1 has two monsters, stages 2 and 3 have three, 4 and 5 have four; the other places
    // stay 0. Types go round from 1 to 5: stage 4 brings 5, 1, 2, 3.
    for (int place = 0; place < std::min(2 + stage.number / 2, 5); ++place) {
        const int type = 1 + (stage.number + place) % 5;
        monsters[static_cast<size_t>(place)] = server::guard(type, level);
    }
    server::addMonsters(monsters, *reply.mutable_vmonsterlist(), *reply.mutable_monsterposlist());
}

// Books a won stage for both battles and sweeps and uses up one battle, so callers make sure
// beforehand that one is left.
void pass(Beasts& beasts, const Stage& stage, bool isReceived) {
    int& farthest = beasts.farthest[stage.beast * 10 + stage.difficulty];
    // After a reset, early stages are passed again; the maximum keeps that from closing
    // difficulties already open.
    farthest = std::max(farthest, stage.number);
    Progress& progress = progressOf(beasts, stage);
    progress = {.current = stage.number, .isPassed = true, .isReceived = isReceived};
    // A sweep hands over the reward at once, so the next stage becomes current. After stage 5
    // there is none, and the finished state stays.
    if (isReceived && stage.number < stages) progress = {.current = stage.number + 1};
    --beasts.battles;
}

void finish(Player& player, const ReqBattleFourBeastNewMsg& request, RespBattleFourBeastNewMsg& reply) {
    Beasts& beasts = beastsOf(player);
    // A result whose answer was lost with the line comes again: it has been counted.
    if (beasts.fighting == 0 && beasts.last.has_status()) {
        reply = beasts.last;
        return;
    }
    if (beasts.fighting == 0 || request.fourbeastid() != beasts.fighting) {
        return reply.set_status(RespBattleFourBeastNewMsg::UNKNOW_ERROR);
    }
    // Cleared before the win is booked, so a repeat of the same result finds 0 and gets the stored
    // answer instead of counting twice.
    beasts.fighting = 0;
    const bool won = request.vfightmsg().win();
    reply.set_status(won ? RespBattleFourBeastNewMsg::WIN : RespBattleFourBeastNewMsg::LOSE);
    if (won) pass(beasts, stageOf(request.fourbeastid()), false);
    for (VGenInfo* general : player.fighters(ShowGenPosType_FourBeasts)) {
        // Experience comes with a win, 600 for each general at role level 30, but the fighters are
        // listed after a defeat too.
        if (won) player.addGeneralExp(*general, 20 * player.role.level());
        *reply.add_simplegenlist() = Player::simple(*general);
    }
    // Stored last, when the answer is complete, for it may be sent again word for word.
    beasts.last = reply;
}

// ---- Rewards

VItem rewardOf(int stageId) {
    // The stage must have a row, which holds for stages already passed. Just the first entry of
    // its goods is given; an empty list would make at(0) throw.
    const auto goods = server::goodsIn(server::tables().getFourMatrixInfoById(stageId)->data11);
    VItem item;
    item.set_itemid(goods.at(0).itemId);
    item.set_num(goods.at(0).num);
    return item;
}

void receive(Player& player, const ReqReceiveMsg& request, RespReceiveMsg& reply) {
    using Reply = RespReceiveMsg;
    const Stage stage = stageOf(request.fourbeastid());
    Progress& progress = progressOf(beastsOf(player), stage);
    reply.set_status(Reply::REC_SUCC);
    if (stage.number < progress.current) return reply.set_status(Reply::REC_FAILED_ALREADY);
    // A reward belongs to the current stage once it is passed. This also ensures that rewardOf
    // gets an id that was fought.
    if (stage.number != progress.current || !progress.isPassed)
        return reply.set_status(Reply::REC_FAILED_NOWIN);
    if (progress.isReceived) return reply.set_status(Reply::REC_FAILED_ALREADY);
    if (!player.hasRoom()) return reply.set_status(Reply::REC_FAILED_GRID_NOTENOUGH);
    const VItem reward = rewardOf(request.fourbeastid());
    for (const VItem& stack : player.addItem(reward.itemid(), reward.num())) *reply.add_rewarditem() = stack;
    // For stage 5 this flag is what stops a second reward. Earlier stages replace it at once by
    // moving on, and then the smaller number is what gets refused.
    progress.isReceived = true;
    if (stage.number < stages) progress = {.current = stage.number + 1};
}

void reset(Player& player, const ReqResetMsg& request, RespResetMsg& reply) {
    if (!isOpen(player, request.fourbeasttypeid())) {
        return reply.set_status(RespResetMsg::RESET_FAILED_LEVEL_LIMIT_NOT_OPEN);
    }
    // Back to stage 1, and a reward still waiting is dropped. `farthest` is left alone, so the
    // difficulties stay open and the stages can be swept.
    progressOf(beastsOf(player), {request.fourbeasttypeid(), request.difficulty(), 0}) = {};
    reply.set_status(RespResetMsg::RESET_SUCC);
}

void sweep(Player& player, const ReqSweepFourBeastMsg& request, RespSweepFourBeastMsg& reply) {
    using Reply = RespSweepFourBeastMsg;
    Stage stage = stageOf(request.fourbeastid());
    if (!isOpen(player, stage.beast)) return reply.set_status(Reply::FAILED_LEVEL_LIMIT);
    Beasts& beasts = beastsOf(player);
    const Progress& progress = progressOf(beasts, stage);
    const int farthest = beasts.farthest[stage.beast * 10 + stage.difficulty];
    // A sweep starts exactly at the current, unpassed stage and needs that stage to have been
    // passed before, which is the case after a reset.
    if (stage.number != progress.current || progress.isPassed || stage.number > farthest) {
        return reply.set_status(Reply::FAILED_NOT_PASS);
    }
    if (beasts.battles == 0) return reply.set_status(Reply::FAILED_TIMES_OVER);
    const auto before = player.bag;
    // Runs until the farthest stage or the last battle: from stage 2 with farthest 5 and three
    // battles it takes 2, 3 and 4. pass lowers `battles` on each turn, which the condition relies
    // on.
    for (; stage.number <= farthest && beasts.battles > 0; ++stage.number) {
        const VItem reward = rewardOf(stage.id());
        player.addItem(reward.itemid(), reward.num());
        FourBeastSweepRes& result = *reply.add_fourbeastsweepreslist();
        result.set_fourbeastid(stage.id());
        *result.add_showvitem() = reward;
        pass(beasts, stage, true);
    }
    for (const VItem& stack : player.changesSince(before)) *reply.add_vitems() = stack;
    reply.set_surplusbattletimes(beasts.battles);
}

void buyTimes(Player& player, const ReqBuyFourBeastBattleTimesMsg&, RespBuyFourBeastBattleTimesMsg& reply) {
    using Reply = RespBuyFourBeastBattleTimesMsg;
    // The limit is tested before payGold, so a refused purchase costs nothing.
    if (purchasesLeft(player) == 0) return reply.set_status(Reply::FAILED_BUY_TIMES_LIMIT);
    if (!player.payGold(timesGold)) return reply.set_status(Reply::FAILED_GOLD_NOT_ENOUGH);
    Beasts& beasts = beastsOf(player);
    // Both counters belong to the day: a bought battle that isn't used is gone tomorrow.
    ++beasts.bought;
    ++beasts.battles;
    reply.set_curgold(player.role.gold());
    reply.set_surplusbattletimes(beasts.battles);
    reply.set_surplusbuytimes(purchasesLeft(player));
}

void exchange(Player& player, const ReqFourBeastExchangeMsg& request, RespFourBeastExchangeMsg& reply) {
    using Reply = RespFourBeastExchangeMsg;
    const std::array<int, 3>* row = nullptr;
    // Rows are read by index until the table returns null, so `row` is null afterwards exactly
    // when no row offers the item.
    for (int index = 0; (row = server::tables().getFourBeastsConversion(index)); ++index) {
        if ((*row)[0] == request.exchangeitemid()) break;
    }
    if (!row) return reply.set_status(Reply::FAILED_UNKNOWN_ERR);
    // A row names the item received, the item given and how many of the latter one piece costs.
    const auto [gets, gives, count] = *row;
    if (player.itemCount(gives) < count) return reply.set_status(Reply::FAILED_NEED_ITEM_NOT_ENOUGH);
    if (!player.hasRoom()) return reply.set_status(Reply::FAILED_BAG_NOT_ENOUGH);
    // Copied before the payment, so the comparison covers what left the bag as well as what came.
    const auto before = player.bag;
    player.takeItem(gives, count);
    player.addItem(gets, 1);
    for (const VItem& stack : player.changesSince(before)) *reply.add_vitem() = stack;
    reply.mutable_showvitem()->set_itemid(gets);
    reply.mutable_showvitem()->set_num(1);
}

const Answers answers{show, open, check, finish, receive, reset, sweep, buyTimes, exchange};

}  // namespace
