// The guild battle. It is open at any hour here. Soldiers who have fallen stay away, so that member after
// member wears a stage down.
#include <algorithm>
#include <ctime>

#include "Army.h"
#include "data/TownRows.h"
#include "Feature.h"
#include "Guild.h"
#include "msg/KqMGuildFight.pb.h"
#include "msg/KqMPushRedDotStatus.pb.h"
#include "People.h"

namespace {

// Holds each player's progress through a run of stages in which enemy losses last from one fight
// to the next. check opens a fight and sends the enemies still standing; finish applies the
// reported losses, notes a reward and sets up the following stage once the current one is empty.
// takeRewards later turns the noted entries into coin and contribution. The handlers reach the
// shared Battle through battle(), which sets up stage 1 on first use.
constexpr int stages = 9, places = 5;

// monsters and positions run in parallel: index i in both is the same enemy, so they must be
// filled and cleared together.
struct Battle {
    int stage = 0;  // 0 before the first look
    server::List<VMonster> monsters;
    server::List<VGeneralPos> positions;
    std::vector<VGuildReward> rewards;
    int killed = 0;
    bool isFighting = false;
    RespBattleGuildNewMsg last;
};

// Replaces all enemies, so no losses carry over from the stage before. The level rises by five a
// stage: stage 1 gives 5 * 1 + 5 = 10, stage 9 gives 50.
void stand(Battle& battle, int stage) {
    battle.stage = stage;
    battle.monsters.Clear();
    battle.positions.Clear();
    const int level = 5 * stage + 5;
    std::array<int, places> guards{};
    for (int place = 0; place < places; ++place) {
        guards[static_cast<size_t>(place)] = server::guard(place + 1, level);
    }
    server::addMonsters(guards, battle.monsters, battle.positions);
}

Battle& battle(Player& player) {
    Battle& state = player.part<Battle>();
    if (state.stage == 0) stand(state, 1);
    return state;
}

int soldiersLeft(const Battle& state) {
    int sum = 0;
    for (const VMonster& monster : state.monsters) sum += monster.soldiernum();
    return sum;
}

void show(Player& player, const ReqBattleGuildShowMsg&, RespBattleGuildShowMsg& reply) {
    if (server::guild(player).level < 3)
        return reply.set_status(RespBattleGuildShowMsg::FAILED_GUILD_LEVEL_LIMIT);
    const Battle& state = battle(player);
    int total = 0;
    // Fallen monsters are listed here too, with zero soldiers, whereas check leaves them out.
    for (int i = 0; i < state.monsters.size(); ++i) {
        const VMonster& monster = state.monsters[i];
        VArmy& army = *reply.add_varmylist();
        army.set_monsterid(monster.id());
        army.set_pos(state.positions[i].pos());
        army.set_cursoldiernum(monster.soldiernum());
        army.set_totalsoldiernum(monster.soldiertotalnum());
        total += monster.soldiertotalnum();
    }
    reply.mutable_vguildfight()->set_stageid(state.stage);
    reply.mutable_vguildfight()->set_cursoldiernum(soldiersLeft(state));
    reply.mutable_vguildfight()->set_totalsoldiernum(total);
}

void check(Player& player, const ReqBattleGuildCheckMsg& request, RespBattleGuildCheckMsg& reply) {
    using Reply = RespBattleGuildCheckMsg;
    Battle& state = battle(player);
    if (request.stageid() > state.stage) return reply.set_status(Reply::FAILED_PRE_STAGE_NO_PASS);
    // Must come before the test for earlier stages. Once stage 9 falls, the stage number stays 9
    // with no soldiers left, and a request for stage 4 should hear that all is won, not merely
    // that 4 is passed.
    if (soldiersLeft(state) == 0) return reply.set_status(Reply::FAILED_HAS_ALREADY_ALL_WIN);
    if (request.stageid() < state.stage) return reply.set_status(Reply::FAILED_HAS_ALREADY_PASS);
    state.isFighting = true;
    server::addArmy(player, ShowGenPosType_GuildBattle, *reply.mutable_vgeninfolist(),
                    *reply.mutable_vgenposlist());
    for (int i = 0; i < state.monsters.size(); ++i) {
        if (state.monsters[i].soldiernum() == 0) continue;
        *reply.add_vmonsterlist() = state.monsters[i];
        *reply.add_vmonsterposlist() = state.positions[i];
    }
}

// Once a stage; whoever wins it later gets the better one.
void reward(Battle& state, bool won) {
    // An entry still waiting for this stage is overwritten, not listed twice, so a failed try
    // followed by a win becomes a pass.
    auto entry = std::ranges::find(state.rewards, state.stage, &VGuildReward::hurdleid);
    if (entry == state.rewards.end()) entry = state.rewards.emplace(state.rewards.end());
    const auto second = static_cast<time_t>(server::now());
    std::tm parts{};
    char date[32];
    std::strftime(date, sizeof date, "%Y-%m-%d %H:%M:%S", localtime_r(&second, &parts));
    entry->set_hurdleid(state.stage);
    entry->set_date(date);
    entry->set_ispass(won);
    RespPushRedDotStatus dot;
    dot.add_status(RespPushRedDotStatus::HAS_GUILD_FIGHT_REWARD);
    server::push(dot);
}

void finish(Player& player, const ReqBattleGuildNewMsg& request, RespBattleGuildNewMsg& reply) {
    Battle& state = battle(player);
    // A result whose answer was lost with the line comes again: it has been counted.
    if (!state.isFighting) return void(reply = state.last);
    state.isFighting = false;
    for (const VPosInfo& enemy : request.vfightmsg().enemyinfo()) {
        const auto position = std::ranges::find(state.positions, enemy.pos(), &VGeneralPos::pos);
        if (position == state.positions.end()) continue;
        VMonster& monster = state.monsters[static_cast<int>(position - state.positions.begin())];
        // Keeps the count from going below zero or growing: a reported loss of 150 against 120
        // left counts as 120, a negative one as 0.
        const int lost = std::clamp(enemy.losesoldiernum(), 0, monster.soldiernum());
        monster.set_soldiernum(monster.soldiernum() - lost);
        state.killed += lost;
    }
    // Whether the stage falls depends on the soldiers left, while the status below follows the
    // reported win.
    const bool isTaken = soldiersLeft(state) == 0;
    // Has to run before stand changes the stage number, or the entry would be noted for the
    // following stage.
    reward(state, isTaken);
    if (isTaken && state.stage < stages) stand(state, state.stage + 1);
    reply.set_status(request.vfightmsg().win() ? RespBattleGuildNewMsg::WIN : RespBattleGuildNewMsg::LOSE);
    state.last = reply;
}

void showRewards(Player& player, const ReqBattleGuildRewardInfoMsg&, RespBattleGuildRewardInfoMsg& reply) {
    for (const VGuildReward& entry : battle(player).rewards) *reply.add_rewardlist() = entry;
}

void takeRewards(Player& player, const ReqBattleGuildRewardMsg&, RespBattleGuildRewardMsg& reply) {
    auto& rewards = battle(player).rewards;
    // No return is needed here: the loop has nothing to pay, and the reply still carries both
    // balances.
    if (rewards.empty()) reply.set_status(RespBattleGuildRewardMsg::FAILED_NOREWARD);
    for (const VGuildReward& entry : rewards) {
        const GuildBattle* row = server::tables().getGuildBattleById(entry.hurdleid());
        // A passed stage pays data10 in coin and data11 in contribution, any other only data12 in
        // coin.
        player.role.set_coin(player.role.coin() + (entry.ispass() ? row->data10 : row->data12));
        if (entry.ispass()) player.contribution += row->data11;
    }
    rewards.clear();
    reply.set_curcoin(player.role.coin());
    reply.set_curexploit(player.contribution);
}

void rank(Player& player, const ReqBattleGuildRankShowMsg&, RespBattleGuildRankShowMsg& reply) {
    for (const GuildMemberShow& member : server::guild(player).members) {
        const bool isOwn = member.roleid() == player.role.id();
        BattleGuildRank& row = *reply.add_ranklist();
        row.set_roleid(member.roleid());
        row.set_rolename(member.name());
        row.set_viplevel(member.viplevel());
        // Only the player's own row is a real count. The others follow from the member's level:
        // level 20 shows 2350 * 20 = 47000.
        row.set_killsoldiernum(isOwn ? battle(player).killed : 2350 * member.level());
    }
    // Ranks are plain positions in the list, so the sort must come first; equal counts still get
    // different ranks.
    std::ranges::sort(*reply.mutable_ranklist(), std::greater{}, &BattleGuildRank::killsoldiernum);
    for (int i = 0; i < reply.ranklist_size(); ++i) reply.mutable_ranklist(i)->set_rank(i + 1);
}

const Answers answers{show, check, finish, showRewards, takeRewards, rank};

}  // namespace
