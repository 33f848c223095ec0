// The campaign: battles for its stages, what they bring, attempts a day, and sweeps.
#include <algorithm>
#include <map>
#include <random>

#include "Army.h"
#include "data/CampaignRows.h"
#include "Feature.h"
#include "msg/KqMBuyEpicHurdle.pb.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMOpenEpic.pb.h"

namespace {

// A sweep costs one book, or `sweepGold` for each book missing. `attemptsWithoutLimit` is what a
// stage without a daily limit reports as left, and `mostSweeps` caps one request.
constexpr int sweepBook = 50010, sweepGold = 2, attemptGold = 50, attemptsWithoutLimit = 10, mostSweeps = 10;

// Being in `stages` is what makes a stage won, so a lookup with [] on an unwon stage would win it;
// code that just asks uses find or contains. `last` keeps the answer to the latest finished battle
// for repeats.
struct Campaign {
    std::map<int, VHurdle> stages;  // that were won
    std::map<int, int> bought;      // attempts, today
    int day = 0;
    int fighting = 0;  // the stage of the battle that is on
    RespFinalHurdleBattleNewMsg last;
};

// The first access of a day clears the purchases and each stage's count of today. Stars, victories
// and a battle still going on are kept.
Campaign& campaign(Player& player) {
    Campaign& state = player.part<Campaign>();
    if (state.day != server::today()) {
        state.day = server::today();
        state.bought.clear();
        for (auto& [id, stage] : state.stages) stage.set_todaynum(0);
    }
    return state;
}

int attemptsLeft(Player& player, const FLIGHTLEVEL_CONF& row) {
    Campaign& state = campaign(player);
    // Searched with find, since [] would add the stage and make it count as won.
    auto stage = state.stages.find(row.data1);
    int used = stage == state.stages.end() ? 0 : stage->second.todaynum();
    if (row.data4 == 0) return attemptsWithoutLimit;
    // With 3 attempts a day, 1 bought and 2 used, 2 are left.
    return std::max(row.data4 + state.bought[row.data1] - used, 0);
}

// Stage 0 stands for "no stage needed before", as in a row whose data22 is 0.
bool isWon(Player& player, int stage) { return stage == 0 || campaign(player).stages.contains(stage); }

// ---- Rewards

// A list "ID_COUNT_CHANCE,…"; the chance counts in 10000.
void draw(const std::string& list, const std::function<void(int id, int count)>& won) {
    std::mt19937& random = server::chance();
    std::vector<std::string> entries;
    CLoadXml::ParseCommaString(list, entries);
    for (const std::string& entry : entries) {
        std::vector<int> parts;
        CLoadXml::intParseUnderlineInt(entry, parts);
        if (parts.size() == 3 && static_cast<int>(random() % 10000) < parts[2]) won(parts[0], parts[1]);
    }
}

// Rolls the dice on each call, so it is called once per victory and the result is then used for
// both the player and the reply.
VReward rewardOf(const FLIGHTLEVEL_CONF& row) {
    VReward reward;
    reward.set_coinreward(row.data12);
    reward.set_roleexpreward(row.data13);
    // Generals get twice the role's experience: 120 for the role means 240 for each of them.
    reward.set_genexpreward(2 * row.data13);
    draw(row.data14, [&](int id, int count) {
        VItem& item = *reward.add_itemlist();
        item.set_itemid(id);
        item.set_num(count);
    });
    draw(row.data26, [&](int id, int count) {
        VGenSoul& soul = *reward.add_vgensoullist();
        soul.set_genid(id);
        soul.set_num(count);
        soul.set_type(VGenSoul::SOUL);
    });
    return reward;
}

// The player wins the stage once more; the generals who fought are in `grown` afterwards.
VReward win(Player& player, const FLIGHTLEVEL_CONF& row, int stars, server::List<VSimpleGen>& grown) {
    // Energy is paid here, at the victory, so a lost battle costs none.
    player.payEnergy(row.data3);
    // The first victory creates the entry, and with that opens the stages that require this one.
    VHurdle& stage = campaign(player).stages[row.data1];
    stage.set_hurdleid(row.data1);
    stage.set_winenable(true);
    stage.set_todaynum(stage.todaynum() + 1);
    // A weaker repeat doesn't lower the stars already earned.
    stage.set_star(std::max(stage.star(), stars));
    VReward reward = rewardOf(row);
    player.take(reward);
    // A sweep passes the same list for every round; emptied each time, it ends up holding each
    // general once, in the final state.
    grown.Clear();
    for (VGenInfo* general : player.fighters()) {
        player.addGeneralExp(*general, reward.genexpreward());
        *grown.Add() = Player::simple(*general);
    }
    return reward;
}

// ---- Battles

void fill(Player& player, const FLIGHTLEVEL_CONF& row, RespFinalCheckHurdleBattleMsg& reply) {
    // Remembers the stage so that finish accepts its result. Both a battle the player asked for
    // and one begun by order come through here.
    campaign(player).fighting = row.data1;
    server::addArmy(player, ShowGenPosType_Campaign, *reply.mutable_geninfolist(),
                    *reply.mutable_ourvgenposlist());
    server::addMonsters(row.monsters, *reply.mutable_vmonsterlist(), *reply.mutable_monstervgenposlist());
}

RespFinalCheckHurdleBattleMsg::Status judge(Player& player, const FLIGHTLEVEL_CONF* row) {
    using Reply = RespFinalCheckHurdleBattleMsg;
    // The null test must stay first, as the rest reads the row; success therefore guarantees a row
    // to the caller.
    if (!row) return Reply::NO_HURDLE_ERROR;
    if (!isWon(player, row->data22)) return Reply::CONT_BAATLE_ERROR;
    if (player.role.level() < row->data21) return Reply::LEVEL_LIMIT;
    // Energy regained since the last look has to be added before the comparison.
    player.refreshEnergy();
    if (player.role.energy() < row->data3) return Reply::ENERGY_LIMIT_ERROR;
    if (attemptsLeft(player, *row) == 0) return Reply::ZANDOR_ATTACK_FAILED_TIMEFULL;
    return player.hasRoom() ? Reply::SUCC : Reply::BAG_FULL_ERROR;
}

void check(Player& player, const ReqFinalCheckHurdleBattleMsg& request,
           RespFinalCheckHurdleBattleMsg& reply) {
    const FLIGHTLEVEL_CONF* row = server::tables().GetFlightLevelData(request.hurdleid());
    reply.set_status(judge(player, row));
    if (reply.status() == RespFinalCheckHurdleBattleMsg::SUCC) fill(player, *row, reply);
}

void finish(Player& player, const ReqFinalHurdleBattleNewMsg& request, RespFinalHurdleBattleNewMsg& reply) {
    Campaign& state = campaign(player);
    // Of a battle that came unasked the game doesn't know the stage.
    const int stage = request.hurdleid() != 0 ? request.hurdleid() : state.fighting;
    // A result whose answer was lost with the line comes again: it has been counted.
    if (state.fighting == 0 && (stage == 0 || state.last.hurdle().hurdleid() == stage)) {
        reply = state.last;
        return;
    }
    const FLIGHTLEVEL_CONF* row = server::tables().GetFlightLevelData(stage);
    // A result counts just for the stage that was begun. When no battle is on, `fighting` is 0 and
    // a stage with a row fails here.
    if (!row || state.fighting != stage) {
        return reply.set_status(RespFinalHurdleBattleNewMsg::UNKOW_ERROR);
    }
    // Cleared before the rewards, so the same result sent again is answered from `last` and not
    // paid twice.
    state.fighting = 0;
    bool won = request.vfightmsg().win();
    reply.set_status(won ? RespFinalHurdleBattleNewMsg::WIN : RespFinalHurdleBattleNewMsg::LOSE);
    if (won) {
        *reply.mutable_reward() =
            win(player, *row, request.vfightmsg().fightstar(), *reply.mutable_simplegenlist());
        *reply.mutable_hurdle() = state.stages[row->data1];
    } else {
        // The id is set after a defeat as well, because a repeat is recognised by the stage in the
        // stored answer. Reading `stages` here would mark the lost stage as won.
        reply.mutable_hurdle()->set_hurdleid(row->data1);
    }
    *reply.mutable_role() = player.role;
    reply.set_openbattlegeneralposnum(player.openPlaces);
    reply.set_laverecoverenergytime(player.secondsToNextEnergy());
    // Kept last, once role, energy and rewards in the answer are final.
    state.last = reply;
}

// ---- Attempts

void count(Player& player, const ReqOpenEpicMsg& request, RespOpenEpicMsg& reply) {
    // The last digit is the difficulty, the rest the chapter: 123 gives chapter 1012 and
    // difficulty 3.
    int chapter = 1000 + request.hurdletypeid() / 10, difficulty = request.hurdletypeid() % 10;
    const NEWMAP_DATA* map = server::tables().GetNewMapDataForBuildId(chapter, difficulty);
    if (!map) return reply.set_status(RespOpenEpicMsg::OPEN_FAILED_UNKNOW);
    // data4 and data5 are the first and last stage of the map, both included. A number without a
    // row is still listed, with 0 attempts.
    for (int stage = map->data4; stage <= map->data5; ++stage) {
        const FLIGHTLEVEL_CONF* row = server::tables().GetFlightLevelData(stage);
        VEpicHurdle& entry = *reply.add_epichrudles();
        entry.set_hurdleid(stage);
        entry.set_surplustimes(row ? attemptsLeft(player, *row) : 0);
    }
    reply.set_booknum(player.itemCount(sweepBook));
    reply.set_status(RespOpenEpicMsg::OPEN_SUCC);
}

// Tells whether an attempt could be bought, without charging anything.
void offerAttempt(Player& player, const ReqBuyEpicHurdleCheckMsg& request, RespBuyEpicHurdleCheckMsp& reply) {
    using Reply = RespBuyEpicHurdleCheckMsp;
    if (!isWon(player, request.hurdleid())) return reply.set_status(Reply::UNKNOW_ERROR);
    if (player.role.viplevel() == 0) return reply.set_status(Reply::BUY_FAILED_NOT_VIP);
    // The VIP level is itself the limit per stage and day: level 3 may buy three.
    if (campaign(player).bought[request.hurdleid()] >= player.role.viplevel()) {
        return reply.set_status(Reply::BUY_FAILED_COUNT_FULL);
    }
    reply.set_status(player.role.gold() < attemptGold ? Reply::BUY_FAILED_GOLD_NOTNULL : Reply::CHECK_SUCC);
}

// Asks offerAttempt again, so the conditions stand in one place and hold even if the client
// skipped the question. The reason for a refusal isn't passed on.
void buyAttempt(Player& player, const ReqBuyEpicHurdleMsg& request, RespBuyEpicHurdleMsp& reply) {
    ReqBuyEpicHurdleCheckMsg same;
    same.set_hurdleid(request.hurdleid());
    RespBuyEpicHurdleCheckMsp offer;
    offerAttempt(player, same, offer);
    if (offer.status() != RespBuyEpicHurdleCheckMsp::CHECK_SUCC || !player.payGold(attemptGold)) {
        return reply.set_status(RespBuyEpicHurdleMsp::UNKNOW_ERROR);
    }
    // Raises attemptsLeft for this stage by one until the day changes.
    campaign(player).bought[request.hurdleid()]++;
    reply.set_status(RespBuyEpicHurdleMsp::BUY_SUCC);
    reply.set_surplusmoney(player.role.gold());
}

// ---- Sweeps

void sweep(Player& player, const ReqRaidHurdleMsg& request, RespRaidHurdleMsg& reply) {
    using Reply = RespRaidHurdleMsg;
    const FLIGHTLEVEL_CONF* row = server::tables().GetFlightLevelData(request.hurdleid());
    if (!row) return reply.set_status(Reply::HURDLE_ID_ERR);
    // isWon has to come first: it keeps [] from creating an entry for a stage that wasn't won.
    if (!isWon(player, row->data1) || campaign(player).stages[row->data1].star() < 3) {
        return reply.set_status(Reply::NOT_WIN_ERR);
    }
    int left = std::min(attemptsLeft(player, *row), mostSweeps);
    // Multiple 0 asks for a single sweep, any other value for as many as attempts and the cap
    // allow.
    int times = request.multiple() == 0 ? std::min(left, 1) : left;
    if (times == 0) return reply.set_status(Reply::RAID_FAILED_RAID_FULL);
    player.refreshEnergy();
    // Energy may cut the number further: 20 energy at 6 each makes 3 sweeps. The test keeps a free
    // stage from dividing by zero.
    if (row->data3 > 0) times = std::min(times, player.role.energy() / row->data3);
    if (times == 0) return reply.set_status(Reply::ENERGY_LIMIT_ERR);
    // Reckons with two cells per sweep; the player can waive this with isforceraid.
    if (!player.hasRoom(2 * times) && !request.isforceraid())
        return reply.set_status(Reply::BAG_NOT_ENOUGH_ERR);

    // Gold stands in for the books that are missing, when the player agrees.
    int books = std::min(times, player.itemCount(sweepBook)), missing = times - books;
    // Five sweeps with three books leave two missing, which costs 4 gold, provided the request
    // agreed to pay with gold.
    if (missing > 0 && request.status() != ReqRaidHurdleMsg::COST_GOLD_MULTIPLE) {
        return reply.set_status(Reply::RAID_FAILED_BOOK_NOT_ENOUGH);
    }
    // The last condition, since it charges. With enough books the amount is 0.
    if (!player.payGold(missing * sweepGold)) return reply.set_status(Reply::RAID_FAILED_GOLD_NOT_ENOUGH);
    // Copied before the books go, so that the comparison spans their removal and the loot of all
    // rounds.
    std::map<int, VItem> before = player.bag;
    player.takeItem(sweepBook, books);
    // Each round is a full victory with its own draw, energy cost and count of today, which is why
    // `times` was limited by all of these above.
    for (int i = 0; i < times; ++i) {
        *reply.add_rewardlist() = win(player, *row, 3, *reply.mutable_simplegenlist());
    }
    *reply.mutable_role() = player.role;
    for (const VItem& item : player.changesSince(before)) *reply.add_vitem() = item;
}

const Answers answers{check, finish, count, offerAttempt, buyAttempt, sweep};

// Sends the won stages when a player enters. Going through campaign() first turns the day, so the
// counts of today are current.
const Entering entering{[](Player& player, RespEnterGameMsg& reply) {
    for (const auto& [id, stage] : campaign(player).stages) *reply.add_hurdlelist() = stage;
}};

// Reads a stage number for the orders below; an unknown one throws, so they can use the row
// without a test.
const FLIGHTLEVEL_CONF& stageRow(std::istream& in) {
    const FLIGHTLEVEL_CONF* row = server::tables().GetFlightLevelData(server::number(in));
    if (!row) throw std::runtime_error("no such stage");
    return *row;
}

const Order battle{"battle", "STAGE: its battle begins, unasked", [](std::istream& in) -> std::string {
                       RespFinalCheckHurdleBattleMsg message;
                       message.set_status(RespFinalCheckHurdleBattleMsg::SUCC);
                       // judge isn't asked, so level, energy and attempts don't matter. fill still
                       // records the stage, and finish will accept the result.
                       fill(server::player(), stageRow(in), message);
                       server::push(message);
                       return "ok";
                   }};
const Order won{"won", "STAGE: all up to this one are won with three stars",
                [](std::istream& in) -> std::string {
                    int last = stageRow(in).data1;
                    for (const auto& [id, row] : server::tables().GetFlightLevelData()) {
                        // The hundreds digit 2 marks these stages: 1201 / 100 % 10 is 2. They are
                        // left out unless the stage named is one of them, so naming 1305 wins 1101
                        // but not 1201.
                        bool legend = id / 100 % 10 == 2;
                        if (id > last || (legend && last / 100 % 10 != 2)) continue;
                        // Here [] is meant to create the entry, since that makes the stage won. No
                        // reward is given and today's count isn't touched.
                        VHurdle& stage = campaign(server::player()).stages[id];
                        stage.set_hurdleid(id);
                        stage.set_winenable(true);
                        stage.set_star(3);
                    }
                    return "ok";
                }};

}  // namespace
