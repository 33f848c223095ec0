/*
 * Takes the server's messages about the world boss and passes them on to the stored data, the
 * player's balances and whichever screens are open. Each handler looks at the status first: a
 * refusal ends in a message, a hint or silence, a success changes the data and then the screens.
 * The store is written even when no screen is there to show the change. Battles are the delicate
 * part, because the news that somebody else killed the boss can overtake the answer to the
 * player's own result; killerShows links the two.
 */
#include <utility>

#include "battle/FlightEnd.h"
#include "battle/FlightLogic.h"
#include "battle/FlightManager.h"
#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "boss/spirit/BossFigure.h"
#include "boss/spirit/NewChallengeFieldLayer.h"
#include "boss/spirit/NewVersionSpiritEntryLayer.h"
#include "boss/spirit/NewVersionSpiritEntryScene.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "items/Reward.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;
constexpr int notThere = 645, isDead = 646;

SpiritManager* store() { return SpiritManager::getSpiritManager(); }
VRole* role() { return GamePlayer::GetPlayer()->GetRole(); }
// This and the two below give null when the screen isn't open, which is normal: a reply may arrive
// after the player has left. Callers test for it.
NewVersionSpiritEntryScene* openHall() { return findScreen<NewVersionSpiritEntryScene>(); }
NewChallengeFieldLayer* openField() { return findScreen<NewChallengeFieldLayer>(); }
NewVersionSpiritEntryLayer* openWaiting() { return findScreen<NewVersionSpiritEntryLayer>(); }

// The result panel says who killed the boss; the answer to the result that was sent then is still to come.
bool killerShows = false;

// ---- Ways in

class ShowSoulChallengeHandler : public HandlerOf<RespShowSoulChallengeMsg> {
    void handle(const RespShowSoulChallengeMsg& reply) override {
        if (reply.status() != RespShowSoulChallengeMsg::SUCC) return GameApi::SendError(1337);
        auto town = Town::getInstance();
        if (!town) return;
        // The hall opens with its own reply, so that nothing covers the town if that one never comes.
        if (reply.soultodaystatus().status() == SoulTodayStatus::OPENED) {
            return GameApi::SendMsg("ReqSoulsEnterMsg");
        }
        // A waiting screen fixes its end when it is made and can't be refilled, so an open one is
        // replaced.
        if (openWaiting()) openWaiting()->removeFromParent();
        town->addChild(NewVersionSpiritEntryLayer::create(reply), Town::featureZ);
    }
};

class ShowSoulBattleHandler : public HandlerOf<RespSoulsEnterMsg> {
    void handle(const RespSoulsEnterMsg& reply) override {
        switch (reply.status()) {
            case RespSoulsEnterMsg::SUCC: return enter(reply);
            case RespSoulsEnterMsg::LEVEL_LIMIT_ERR: return GameApi::SendError(levelTooLow);
            case RespSoulsEnterMsg::NOT_IN_TIME_ERR: return GameApi::SendError(notThere);
            case RespSoulsEnterMsg::DIE_ERR: return GameApi::SendError(isDead);
            // The one refusal that passes without a message.
            case RespSoulsEnterMsg::FAILED_LEVEL_LIMIT: return;
        }
    }

    static void enter(const RespSoulsEnterMsg& reply) {
        // The names have to keep the order in which SpiritData declares its fields, or this
        // doesn't compile.
        const SpiritData data{.soulId = reply.soulid(),
                              .inspireAttAdd = reply.inspireattadd(),
                              .inspireDefAdd = reply.inspiredefadd(),
                              .soulCurSoldier = reply.soulcursoldier(),
                              .soulTotalSoldier = reply.soultotalsoldier(),
                              .prepareBattleTime = reply.preparebattletime()};
        // Stored before the hall opens, so that the data is kept even if there is no hall to fill.
        store()->saveCurData(data);
        auto hall = Town::open<NewVersionSpiritEntryScene>();
        if (hall) hall->changeValueInThatLayer(data);
    }
};

class ShowSoulRankHandler : public HandlerOf<RespSoulsRankMsg> {
    void handle(const RespSoulsRankMsg& reply) override {
        if (reply.status() != RespSoulsRankMsg::SUCC) return GameApi::SendError(1337);
        // The same reply serves two screens: one opens a ranking over itself, the other unfolds
        // its list.
        if (openWaiting()) openWaiting()->showRanking(reply);
        if (openField()) openField()->showRecount(reply);
    }
};

// ---- In the hall

class SoulBattleEncourageHandler : public HandlerOf<RespSoulEncourage> {
    void handle(const RespSoulEncourage& reply) override {
        auto town = Town::getInstance();
        switch (reply.status()) {
            case RespSoulEncourage::SUCC: take(reply); return GameApi::SendError(520);
            // Too few coins and too little gold lead to different places in town; without a town
            // neither does anything.
            case RespSoulEncourage::FAILED_COIN_NOT_ENOUGH:
                if (town) town->OnTreasure();
                return;
            case RespSoulEncourage::FAILED_GOLD_NOT_ENOUGH:
                if (town) town->OnPrivilegeTip();
                return;
            case RespSoulEncourage::FAILED_UNKONW_ERROR: return GameApi::SendError(somethingWentWrong);
            case RespSoulEncourage::FAILED_ENCOURAGE_MAX: return GameApi::SendError(1302);
            case RespSoulEncourage::FAILED_NOT_IN_TIME_ERR: return GameApi::SendError(notThere);
            case RespSoulEncourage::FAILED_DIE_ERR: return GameApi::SendError(isDead);
            case RespSoulEncourage::FAILED_LEVEL_LIMIT: return;
        }
    }

    static void take(const RespSoulEncourage& reply) {
        // A reference into the store, so the assignments below are lasting.
        SpiritData& data = store()->getStoredData();
        // Only fields that were sent are taken over. A reply with just an attack of 20 sets that
        // and leaves the defence alone, where reading the missing field would give its default.
        if (reply.has_attackencourage()) data.inspireAttAdd = reply.attackencourage();
        if (reply.has_defendencourage()) data.inspireDefAdd = reply.defendencourage();
        if (reply.has_gold()) role()->set_gold(reply.gold());
        if (reply.has_coin()) role()->set_coin(reply.coin());
        if (openHall()) openHall()->refreshInspireData(data.inspireAttAdd, data.inspireDefAdd);
        if (openField()) openField()->refreshInspireData(data.inspireAttAdd, data.inspireDefAdd);
    }
};

class SoulClearCDHandler : public HandlerOf<RespSoulClearCD> {
    void handle(const RespSoulClearCD& reply) override {
        constexpr int price = 1;  // the reply has no balance
        switch (reply.status()) {
            case RespSoulClearCD::SUCC:
                // The price is taken off on this side, so it has to follow if the server's
                // changes. It happens on success only; the other answers leave the balance and the
                // screens as they are.
                role()->set_gold(role()->gold() - price);
                if (openHall()) openHall()->hideClearCDBtn();
                if (openField()) openField()->hideClearCDBtn();
                return;
            case RespSoulClearCD::FAILED_NOT_ENOUGH_GOLD:
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespSoulClearCD::FAILED_CD_HAVE_DONE: LOG_INFO("cd has been removed"); return;
            case RespSoulClearCD::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case RespSoulClearCD::FAILED_LEVEL_LIMIT: return;
        }
    }
};

// ---- Battles

// What both kinds of battle answer when there is none.
template <class Reply>
void explain(const Reply& reply) {
    // A template because the two replies have separate enums that share these names; a reply type
    // that lacks one of them won't compile. A status not listed here passes in silence.
    switch (reply.status()) {
        case Reply::LEVEL_LIMIT_ERR: return GameApi::SendError(levelTooLow);
        case Reply::TIME_LIMIT_ERR: return GameApi::SendError(650);
        case Reply::NOT_START_ERR: return GameApi::SendError(647);
        case Reply::OVER_ERR: return GameApi::SendError(648);
        case Reply::DIE_ERR: return GameApi::SendError(isDead);
        case Reply::HAS_NO_BATTLE_SOLDIER: return GameApi::SendError(649);
        default: return;
    }
}

class SoulsBattleCheckHandler : public HandlerOf<RespSoulsBattleCheckMsg> {
    void handle(const RespSoulsBattleCheckMsg& reply) override {
        constexpr int bagIsFull = 160;
        // Handled before explain, which has no case for it and would say nothing.
        if (reply.status() == RespSoulsBattleCheckMsg::FAILED_BAG_NOT_ENOUGH) {
            return GameApi::SendError(bagIsFull);
        }
        if (reply.status() != RespSoulsBattleCheckMsg::SUCC) return explain(reply);
        if (!Town::getInstance()) return;
        // The answer to an earlier battle may never have come. A flag left over from it would make
        // the next result look like one that the killer's panel came before.
        killerShows = false;
        startBattle(BATTLE_WORLD_BOSS, reply.vgeninfolist(), reply.vmonsterlist(), reply.ourgeneralposlist(),
                    reply.monsterposlist());
    }
};

class SoulsBattleNewHandler : public HandlerOf<RespSoulsBattleNewMsg> {
    void handle(const RespSoulsBattleNewMsg& reply) override {
        using Reply = RespSoulsBattleNewMsg;
        // Recorded whatever the status says, so the rest that NewChallengeFieldLayer counts begins
        // after a failed battle too.
        store()->recordLastTime(GamePlayer::GameTime());
        SpiritData& data = store()->getStoredData();
        const bool isOver = reply.status() == Reply::OVER_ERR;
        const bool hasFailed = reply.status() == Reply::UNKNOW_ERROR;  // the battle didn't count
        const bool win = reply.status() == Reply::WIN;
        // A win takes the number even if it wasn't sent, which then reads as the field's default.
        // After a failure the stored strength stays, even if a number came along.
        if (win || (!hasFailed && reply.has_cursoldiernum())) data.soulCurSoldier = reply.cursoldiernum();
        if (reply.has_soultotalsoldier()) data.soulTotalSoldier = reply.soultotalsoldier();
        // Read and cleared in one step, before the first return, so that the flag holds for a
        // single answer.
        const bool killedByOthers = std::exchange(killerShows, false);
        if (auto shown = findScreen<FlightEnd>()) {
            // Either the answer to a result that was sent twice, or what the battle brought before somebody
            // else killed the boss.
            if (!killedByOthers || isOver) return;
            shown->removeFromParent();
        }
        // The name comes from the side that the hall remembered, and it is needed only when the
        // battle came too late.
        const std::string boss = isOver ? bosses::nameOf(store()->m_iSpiritBossSide) : "";
        showResult(win, reply.vreward(), data.soulTotalSoldier, data.soulCurSoldier, boss.c_str(),
                   isOver ? BOSS_FOUGHT_WITH_TEXT : BOSS_FOUGHT);
        if (hasFailed) GameApi::SendError(somethingWentWrong);
        // The panel shows goods only.
        const Reward coin{Reward::coin, 0, reply.vreward().coinreward()};
        if (coin.count > 0) GameApi::SendError(coin.gained());
        // The news of the kill has already marked the boss as dead. Writing a lost battle over
        // that would bring it back to life in the store, so only a win may still be recorded.
        if (isOver || (killedByOthers && !win)) return;
        store()->setBossKilled(win);
    }
};

// A battle that the server has worked out: its record is kept, nothing plays it.
class SoulBattleHandler : public HandlerOf<RespSoulsBattleMsg> {
    void handle(const RespSoulsBattleMsg& reply) override {
        if (reply.status() != RespSoulsBattleMsg::SUCC) return explain(reply);
        store()->recordLastTime(GamePlayer::GameTime());
        if (reply.has_cursoldiernum()) store()->getStoredData().soulCurSoldier = reply.cursoldiernum();
        // This is the new balance and replaces the old one, while the fixed coins below are the
        // gain that goes into the battle's record.
        if (reply.has_rolecoin()) role()->set_coin(reply.rolecoin());
        VReward reward;
        reward.set_coinreward(reply.fixedcoin());
        FlightManager* record = FlightManager::getFlightManagerIndance();
        record->setBattleData(reply.fightmsg(), reply.result() == BattleResult_Win ? 3 : 1, reward);
        record->setFlightType(FLIGHT_TYPE_WORLD_BOSS);
        LOG_INFO("Enter SoulsBattle successful");
    }
};

// ---- News

// The rewards of the period are out.
class IHandler303 : public HandlerOf<RespPushSoulsRewardMsg> {
    void handle(const RespPushSoulsRewardMsg&) override {
        // Dropped when the hall is closed or no minute has run out in it yet; onDelaySubToZero
        // sets that flag.
        if (openHall() && openHall()->m_bSubToZero) GameApi::SendError(880);
    }
};

// Somebody has killed the boss.
class IHandler304 : public HandlerOf<PushWorldBossKillMsg> {
    void handle(const PushWorldBossKillMsg& news) override {
        // Recorded before the checks, since it holds for players who aren't fighting as well.
        store()->setBossKilled(true);
        auto battle = runningBattle();
        const bool isFighting = battle && FlightMSG::getFlightMSGIndance()->battleMode == BATTLE_WORLD_BOSS;
        // With the end panel already open the battle is decided, and there is nothing left to
        // interrupt.
        if (!isFighting || GamePlayer::GetPlayer()->GetRegisterLayer("FlightEnd")) return;
        battle->flightInterrupt();
        // Tells SoulsBattleNewHandler that the panel it will find is this one and may be replaced
        // by the player's own result.
        killerShows = true;
        // The reward is empty and the strengths are 0 because the player's own figures come only
        // with that later answer.
        showResult(false, VReward(), 0, 0, news.killname().c_str(), BOSS_KILLED_BY_OTHERS);
    }
};

}  // namespace

// Nothing above creates the handlers or calls them by name. They are brought together here, so a
// new handler class has to be added to this list.
const Handlers<ShowSoulChallengeHandler, ShowSoulBattleHandler, ShowSoulRankHandler,
               SoulBattleEncourageHandler, SoulClearCDHandler, SoulsBattleCheckHandler, SoulsBattleNewHandler,
               SoulBattleHandler, IHandler303, IHandler304>
    worldBossHandlers;
