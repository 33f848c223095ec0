/*
 * Takes the server's replies about the cottage and its battles and spreads them over the game.
 * Replies for the cottage go to whichever KongMingHelp is open, while gold, coin and the mark in
 * town are kept up even with none open. For battles, a passed check starts one with the lists the
 * server sent, a later reply shows the result, and a battle the server worked out itself is stored
 * in FlightManager.
 */
#include "battle/FlightManager.h"
#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "boss/koming/KMHelpRewardPanel.h"
#include "boss/koming/KongMingHelp.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "items/RewardArrival.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

VRole* role() { return GamePlayer::GetPlayer()->GetRole(); }

class KomingEnterHandler : public HandlerOf<RespKomingEnterMsg> {
    void handle(const RespKomingEnterMsg& reply) override {
        // An open cottage gets failures too and reports them itself. With none open a failure
        // passes silently, and a success only updates the mark in town.
        if (auto cottage = KongMingHelp::open()) return cottage->RespKongMingEnterMsgCall(reply);
        if (reply.status() == RespKomingEnterMsg::SUCC) KongMingHelp::markTown(reply);
    }
};

class KomingPianoHandler : public HandlerOf<RespKomingPianoMsg> {
    void handle(const RespKomingPianoMsg& reply) override {
        if (auto cottage = KongMingHelp::open()) cottage->RespKongPianoMsgCall(reply);
    }
};

// What was granted counts also when the screen has closed.
class KomingRewardHandler : public HandlerOf<RespKomingRewardMsg> {
    void handle(const RespKomingRewardMsg& reply) override {
        if (reply.status() == RespKomingRewardMsg::SUCC && reply.has_rolegold()) {
            // The reply carries the new total, so the gain has to be worked out before the role's
            // gold is overwritten: with 500 held and 620 in the reply, 120 is shown. After
            // set_gold the difference would be 0.
            RewardArrival::show({Reward::gold, 0, reply.rolegold() - role()->gold()});
            role()->set_gold(reply.rolegold());
        }
        // Runs for failed replies too, since the cottage shows their messages.
        if (auto cottage = KongMingHelp::open()) cottage->RespKomingRewardMsgCall(reply);
    }
};

class KomingBattleRewardHandler : public HandlerOf<RespKomingBattleRewardMsg> {
    void handle(const RespKomingBattleRewardMsg& reply) override {
        if (reply.status() == RespKomingBattleRewardMsg::SUCC && reply.has_curcoin()) {
            // The new total minus what is held, as with gold, so this also has to come before
            // set_coin.
            RewardArrival::show({Reward::coin, 0, reply.curcoin() - role()->coin()});
            role()->set_coin(reply.curcoin());
        }
        if (auto cottage = KongMingHelp::open()) cottage->RespKomingBattleRewardMsgCall(reply);
    }
};

class KomingClearTimeHandler : public HandlerOf<RespKomingClearTimeMsg> {
    void handle(const RespKomingClearTimeMsg& reply) override {
        switch (reply.status()) {
            case RespKomingClearTimeMsg::SUCC:
                // The gold is taken over even if the cottage was closed meanwhile; an open cottage
                // then only has to end its countdown.
                if (reply.has_curgold()) role()->set_gold(reply.curgold());
                if (auto cottage = KongMingHelp::open()) cottage->OnCoolDownSuccess();
                return;
            case RespKomingClearTimeMsg::FAILED_GOLD_NOT_ENOUGH: return GameApi::SendError(1001);
            case RespKomingClearTimeMsg::FAILED_TIME_OVER: return GameApi::SendError(652);
            case RespKomingClearTimeMsg::FAILED_VIP_LEVEL_LIMIT: return GameApi::SendError(894);
            case RespKomingClearTimeMsg::FAILED_UNKNOWN_ERROR: return GameApi::SendError(systemError);
            case RespKomingClearTimeMsg::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
    }
};

// ---- Battles

class KomingBattleCheckHandler : public HandlerOf<RespCheckKomingBattleMsg> {
    void handle(const RespCheckKomingBattleMsg& reply) override {
        using Reply = RespCheckKomingBattleMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // The battle starts only while a Town exists; otherwise the reply is dropped
                // without a message.
                if (!Town::getInstance()) return;
                return startBattle(BATTLE_KONGMING, reply.geninfolist(), reply.monsterlist(),
                                   reply.ourvgenposlist(), reply.monsterposlist());
            case Reply::NO_PIANO_ERR:
            case Reply::OVER_BATTLE_ERR:
            case Reply::LIMIT_TIME_ERR:
                return GameApi::SendError("RespCheckKomingBattleMsg_Status_" +
                                          Reply::Status_Name(reply.status()));
            case Reply::LEVEL_LIMIT_NOT_OPEN:
            case Reply::LEVEL_LIMIT_DIFFICULTY: return GameApi::SendError(levelTooLow);
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(tryAgain);
            case Reply::FAILED_BAG_POS_NOT_ENOUGH: return GameApi::SendError(445);
            case Reply::FAILED_NOT_GET_REWARD_BATTLE: return GameApi::SendError(878);
        }
    }
};

class KomingBattleNewHandler : public HandlerOf<RespKomingBattleNewMsg> {
    void handle(const RespKomingBattleNewMsg& reply) override {
        // The answer to a result that was sent twice.
        if (GamePlayer::GetPlayer()->GetRegisterLayer("FlightEnd")) return;
        // Every status other than WIN counts as a loss, and the reward and generals of the reply
        // are passed on either way.
        const bool win = reply.status() == RespKomingBattleNewMsg::WIN;
        showLessons(win, reply.reward(), reply.simplegenlist());
    }
};

// A battle that the server has worked out: its record is kept, nothing plays it.
class KomingBattleHandler : public HandlerOf<RespKomingBattleMsg> {
    void handle(const RespKomingBattleMsg& reply) override {
        // The panel comes first because it reports a failure; with no panel alive a failed battle
        // shows nothing. Only a success gets as far as the record.
        if (auto page = KMHelpRewardPanel::getKMHelpRewardPanel()) page->RespKomingBattleMsgCalled(reply);
        if (reply.status() != RespKomingBattleMsg::SUCC) return;
        FlightManager* record = FlightManager::getFlightManagerIndance();
        record->setBattleData(reply.fightmsg(), 3, reply.reward());
        record->setFlightType(FLIGHT_TYPE_KONGMING);
        record->getUpdateSimpleGen()->assign(reply.simplegenlist().begin(), reply.simplegenlist().end());
    }
};

}  // namespace

// Nothing else in the file names the handler classes, so a new one has to be added to this list as
// well.
const Handlers<KomingEnterHandler, KomingPianoHandler, KomingRewardHandler, KomingBattleRewardHandler,
               KomingClearTimeHandler, KomingBattleCheckHandler, KomingBattleNewHandler, KomingBattleHandler>
    komingHandlers;
