// The guild battle: its map, the battles of a single member, rewards and the ranking.
#include "activity/Gains.h"
#include "battle/FlightManager.h"
#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"
#include "guild/battle/NewGuildBattleMapLayer.h"
#include "guild/battle/NewGuildGetAwardLayer.h"
#include "guild/battle/NewGuildHurtRankLayer.h"
#include "guild/GuildManager.h"
#include "items/RewardArrival.h"
#include "msg/KqMGuildFight.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace guildtexts;

constexpr int alreadyWon = 695, earlierFirst = 696;

// Gives null when no such screen is registered, so it also serves as the test for whether one is
// open.
engine::Node* open(const char* screen) { return GamePlayer::GetPlayer()->GetRegisterLayer(screen); }

// Opens the battle map or refreshes it. The same reply answers the entry popup's button and
// lookAgain, so the map may or may not exist already when it arrives.
class BattleGuildShowHandler : public HandlerOf<RespBattleGuildShowMsg> {
    void handle(const RespBattleGuildShowMsg& reply) override {
        using Reply = RespBattleGuildShowMsg;
        constexpr int notTheTime = 599;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_TIME_LIMIT:
                LOG_DEBUG("RespBattleGuildShowMsg_Status_FAILED_TIME_LIMIT");
                return GameApi::SendError(notTheTime);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            // These two refusals end without a notice.
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN:
            case Reply::FAILED_GUILD_LEVEL_LIMIT: return;
        }
        // The whole list is replaced, not extended, and this comes before the map is made or set
        // up, so that whatever the map reads from the store is current.
        GuildManager::getGuildManager()->getArmyList() = {reply.varmylist().begin(), reply.varmylist().end()};
        if (engine::Node* entry = open("NewGuildBattleEntryLayer")) entry->removeFromParent();
        engine::Node* house = open("NewGuildEntryInfoLayer");
        // The map hangs on the guild's house screen, so nothing opens if the player has left that.
        // A map that is already open is kept, which avoids a second one on top, and is only given
        // the new state below.
        if (house && !open("NewGuildBattleMapLayer")) house->addChild(NewGuildBattleMapLayer::create(), 1);
        if (auto map = findScreen<NewGuildBattleMapLayer>()) {
            const VGuildFight& state = reply.vguildfight();
            map->initMap(state.stageid(), state.cursoldiernum(), state.totalsoldiernum());
        }
    }
};

// Decides whether the player's battle for a stage may begin. On success the generals, the monsters
// and both sets of positions from the reply go straight to startBattle; otherwise the player stays
// where he is with a notice, or without one for the guild's level.
class GuildBattleCheckHandler : public HandlerOf<RespBattleGuildCheckMsg> {
    void handle(const RespBattleGuildCheckMsg& reply) override {
        using Reply = RespBattleGuildCheckMsg;
        constexpr int allWon = 613, notTheTime = 1337, levelIsLow = 456;
        switch (reply.status()) {
            case Reply::SUCC: break;
            // This status and the one for all stages won mean that the map on show is out of date,
            // so besides the notice they fetch it anew. The other refusals leave it alone.
            case Reply::FAILED_HAS_ALREADY_PASS: GameApi::SendError(alreadyWon); return lookAgain();
            case Reply::FAILED_PRE_STAGE_NO_PASS: return GameApi::SendError(earlierFirst);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_HAS_ALREADY_ALL_WIN: GameApi::SendError(allWon); return lookAgain();
            case Reply::FAILED_TIME_LIMIT: return GameApi::SendError(notTheTime);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelIsLow);
            case Reply::FAILED_GUILD_LEVEL_LIMIT: return;
        }
        startBattle(BATTLE_GUILD, reply.vgeninfolist(), reply.vmonsterlist(), reply.vgenposlist(),
                    reply.vmonsterposlist());
    }

    // Another member was faster: back to the map, which still shows the stage that has fallen.
    static void lookAgain() {
        // The popup of the fallen stage goes first; the reply to the request then reaches
        // BattleGuildShowHandler, which sets up the open map again.
        if (engine::Node* stage = open("NewGuildLevelInfoLayer")) stage->removeFromParent();
        GameApi::SendMsg("ReqBattleGuildShowMsg");
    }
};

class GuildBattleNewHandler : public HandlerOf<RespBattleGuildNewMsg> {
    void handle(const RespBattleGuildNewMsg& reply) override {
        // Every status other than WIN counts as a defeat. The reward passed is empty, so the
        // result itself brings none.
        showResult(reply.status() == RespBattleGuildNewMsg::WIN, VReward());
    }
};

// A battle that the server has fought. Its record is kept; there is no scene that plays it.
class BattleGuildHandler : public HandlerOf<RespBattleGuildMsg> {
    void handle(const RespBattleGuildMsg& reply) override {
        using Reply = RespBattleGuildMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_HAS_ALREADY_PASS: return GameApi::SendError(alreadyWon);
            case Reply::FAILED_PRE_STAGE_NO_PASS: return GameApi::SendError(earlierFirst);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            // Unlike GuildBattleCheckHandler, this one passes over these two statuses in silence.
            // Neither touches the record of an earlier battle.
            case Reply::FAILED_HAS_ALREADY_ALL_WIN:
            case Reply::FAILED_TIME_LIMIT: return;
        }
        FlightManager* record = FlightManager::getFlightManagerIndance();
        record->setBattleData(reply.fightmsg(), 1, {});
        record->setFlightType(static_cast<FlightType>(BATTLE_GUILD));
    }
};

// Brings the list of rewards that wait. An open reward screen is refreshed in place; otherwise a
// new one is opened, provided the player is still where he asked for it.
class GuildBattleRewardInfoHandler : public HandlerOf<RespBattleGuildRewardInfoMsg> {
    void handle(const RespBattleGuildRewardInfoMsg& reply) override {
        using Reply = RespBattleGuildRewardInfoMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
            case Reply::FAILED_GUILD_LEVEL_LIMIT: return;
        }
        // The answer to taking them may have gone with the line.
        if (reply.rewardlist().empty()) GuildManager::getGuildManager()->m_bGuildFightRewardDot = false;
        if (auto rewards = findScreen<NewGuildGetAwardLayer>()) {
            return rewards->show(reply.rewardlist());
        }
        engine::Node* house = open("NewGuildEntryInfoLayer");
        // The answer may come after the player has closed the entry popup or left the house, and
        // then no reward screen should spring up.
        if (!house || !open("NewGuildBattleEntryLayer")) return;
        house->addChild(NewGuildGetAwardLayer::create(reply.rewardlist()), 2);
    }
};

// Books the rewards once the server has handed them out. The reply holds new totals, not amounts
// gained, so what the player sees as a gain must be worked out before the totals are stored.
class GuildRecBattleRewardHandler : public HandlerOf<RespBattleGuildRewardMsg> {
    void handle(const RespBattleGuildRewardMsg& reply) override {
        using Reply = RespBattleGuildRewardMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
            case Reply::FAILED_NOREWARD:
            case Reply::FAILED_GUILD_LEVEL_LIMIT: return;
        }
        GamePlayer* player = GamePlayer::GetPlayer();
        if (reply.has_curcoin()) {
            // Announced while the role still holds the old sum; the next line overwrites it.
            gains::coin(reply.curcoin());
            player->GetRole()->set_coin(reply.curcoin());
        }
        if (reply.has_curexploit()) {
            // The gain is the new total less the contribution stored so far: 450 against 300 shows
            // 150. Storing first would make it 0. Afterwards the role's exploit and the guild's
            // contribution hold the same number.
            RewardArrival::show({Reward::merit, 0, reply.curexploit() - player->GetGuild()->contribute()});
            player->GetRole()->set_exploit(reply.curexploit());
            player->GetGuild()->set_contribute(reply.curexploit());
        }
        GuildManager::getGuildManager()->m_bGuildFightRewardDot = false;
        // An empty list clears the open screen, so the same rewards are not offered twice.
        if (auto rewards = findScreen<NewGuildGetAwardLayer>()) rewards->show({});
    }
};

// Lays the ranking over the map. A reply that comes after the map was closed is dropped, and a
// second one while the ranking is open neither stacks another nor updates the first.
class BattleGuildRankShowHandler : public HandlerOf<RespBattleGuildRankShowMsg> {
    void handle(const RespBattleGuildRankShowMsg& reply) override {
        engine::Node* map = open("NewGuildBattleMapLayer");
        if (map && !open("NewGuildHurtRankLayer")) {
            map->addChild(NewGuildHurtRankLayer::create(reply.ranklist()), 1);
        }
    }
};

}  // namespace

const Handlers<BattleGuildShowHandler, GuildBattleCheckHandler, GuildBattleNewHandler, BattleGuildHandler,
               GuildBattleRewardInfoHandler, GuildRecBattleRewardHandler, BattleGuildRankShowHandler>
    guildBattleHandlers;
