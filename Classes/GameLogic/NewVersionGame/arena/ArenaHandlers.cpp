/*
 * Receives the server's answers and pushes for the arena: entering it, checking a challenge,
 * battle results, buying challenges and ending the rest. A challenge takes two replies, since a
 * successful check starts the battle and a later reply brings its result. Changes to role and gold
 * go to the player first, and the arena screen is then updated if it is open. Battle refusals
 * share one function, and some of them also ask for the arena's data again.
 */
#include "arena/NewBattleLayer.h"
#include "battle/FlightManager.h"
#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "msg/KqMAthleticBattleMsg.pb.h"
#include "msg/KqMAthleticBattleNewMsg.pb.h"
#include "msg/KqMAthleticBuyCount.pb.h"
#include "msg/KqMAthleticClearTimeMsg.pb.h"
#include "vo/KqVOpen.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

NewBattleLayer* arena() { return findScreen<NewBattleLayer>(); }

// What the server tells of the player after a battle.
template <class Reply>
void takeOver(const Reply& reply) {
    // Either part may be missing from a reply. Without the checks an absent role would be handed
    // on as an empty one, and an absent count would replace the known one with its default.
    GamePlayer* player = GamePlayer::GetPlayer();
    if (reply.has_role()) player->SetRole(reply.role());
    if (reply.has_openbattlegeneralposnum()) {
        player->GetOpen()->set_openbattlegeneralnum(reply.openbattlegeneralposnum());
    }
}

// Why there is no battle.
template <class Reply>
void refuse(const Reply& reply) {
    // Serves the check reply and the reply of a battle fought by the server, so both message types
    // must have statuses of these names. Success passes silently, which lets a caller hand over a
    // status without sorting it out first.
    switch (reply.status()) {
        case Reply::SUCC: return;
        case Reply::FREQUENCE_LIMIT_ERR: return GameApi::SendError(282);
        case Reply::TIME_LIMIT_ERR: return GameApi::SendError(283);
        case Reply::RANG_ERR: return GameApi::SendError(284);
        case Reply::NOT_OPEN_ERR: return GameApi::SendError(285);
        case Reply::LEVEL_LIMIT_ERR: return GameApi::SendError(286);
        case Reply::NO1_ERR: return GameApi::SendError(287);
    }
}

class AthleticEnterHandler : public HandlerOf<RespAthleticEnterMsg> {
    void handle(const RespAthleticEnterMsg& reply) override {
        LOG_INFO("matchlist_size = %d", reply.matchlist_size());
        if (reply.status() == RespAthleticEnterMsg::LEVEL_LIMIT_ERR) {
            using refusals::opensAtLevel;
            // The level comes from the configuration and goes along with the message, so the
            // player can be told which one is needed.
            return GameApi::SendError(
                opensAtLevel, CLoadXml::GetXml()->GetGlobalVariablesConfigt("athletic_role_level_limit"));
        }
        // A status other than the level limit gets this far and fills the screen. The local
        // variable hides the function arena() and stands for the screen that Town has just opened,
        // which may be null.
        if (auto arena = Town::open<NewBattleLayer>()) arena->changeTextValue(reply);
    }
};

class AthleticCheckHandler : public HandlerOf<RespCheckAlticBattleMsg> {
    void handle(const RespCheckAlticBattleMsg& reply) override {
        if (reply.status() == RespCheckAlticBattleMsg::SUCC) {
            // The lineups of both sides come with the reply, so the battle starts from these lists
            // and not from what the arena screen holds.
            return startBattle(BATTLE_ARENA, reply.ourgeninfolist(), reply.othergeninfolist(),
                               reply.ourvgenposlist(), reply.othervgenposlist());
        }
        refuse(reply);
        // The ladder has moved, or a challenge has counted whose answer was lost with the line.
        if (reply.status() <= RespCheckAlticBattleMsg::RANG_ERR && arena()) {
            // The comparison relies on the order of the status numbers: whatever is numbered up to
            // RANG_ERR leads here, success having returned above. The answer goes through
            // AthleticEnterHandler to changeTextValue, which replaces the opponents and the
            // challenges left. With the arena closed there is nothing to bring up to date.
            GameApi::SendMsg("ReqAthleticEnterMsg");
        }
    }
};

class AthleticBattleNewHandler : public HandlerOf<RespAthleticBattleNewMsg> {
    void handle(const RespAthleticBattleNewMsg& reply) override {
        // Whatever is not WIN counts as a defeat.
        const bool win = reply.status() == RespAthleticBattleNewMsg::WIN;
        // The answer to a result that was sent twice.
        if (GamePlayer::GetPlayer()->GetRegisterLayer("FlightEnd")) return;
        // After a defeat the player's data stay as they are, yet the reward and the generals of
        // the reply are still passed on to be shown.
        if (win) takeOver(reply);
        showLessons(win, reply.reward(), reply.simplegenlist());
    }
};

// A battle that the server has fought: its record is kept, nothing plays it.
class AthleticBattleHandler : public HandlerOf<RespAthleticBattleMsg> {
    void handle(const RespAthleticBattleMsg& reply) override {
        // A refusal leaves before the record is touched, so the data of an earlier battle stay
        // whole.
        if (reply.status() != RespAthleticBattleMsg::SUCC) return refuse(reply);
        takeOver(reply);
        FlightManager* record = FlightManager::getFlightManagerIndance();
        record->setBattleData(reply.fightmsg(), reply.star(), reply.reward());
        record->setFlightType(FLIGHT_TYPE_ARENA);
        // The assignment replaces the generals of the battle before; appending would mix the two.
        record->getUpdateSimpleGen()->assign(reply.simplegenlist().begin(), reply.simplegenlist().end());
    }
};

class IHandler312 : public HandlerOf<RespPushAthleticBattle> {
    // The function is static because such a push can come while the arena is closed, and the
    // battle must be kept even then.
    void handle(const RespPushAthleticBattle& battle) override { NewBattleLayer::recvBattled(battle); }
};

// Known, and of no use to a screen.
class IHandler313 : public HandlerOf<RespPushAthleticRankReward> {
    void handle(const RespPushAthleticRankReward&) override {}
};

class AthleticBuyCountHandler : public HandlerOf<RespBuyAthleticCountMsg> {
    void handle(const RespBuyAthleticCountMsg& reply) override {
        switch (reply.status()) {
            case RespBuyAthleticCountMsg::SUCC:
                // The new sum is stored before the screen is looked for, so a purchase counts even
                // if the arena was closed in the meantime.
                if (reply.has_curgold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.curgold());
                if (arena()) arena()->changeGoldAndSuplusTiem(reply);
                return;
            case RespBuyAthleticCountMsg::FAILED_UNKNOWN_ERR: return GameApi::SendError(1000);
            case RespBuyAthleticCountMsg::FAILED_GOLD_NOT_ENOUGH: return GameApi::SendError(1001);
            case RespBuyAthleticCountMsg::FAILED_BUY_COUNT_LIMIT: return GameApi::SendError(859);
            case RespBuyAthleticCountMsg::FAILED_BUY_COUNT_LIMIT_VIP_UP: return GameApi::SendError(1226);
        }
    }
};

class AthleticClearTimeHandler : public HandlerOf<RespAthleticClearTimeMsg> {
    void handle(const RespAthleticClearTimeMsg& reply) override {
        switch (reply.status()) {
            case RespAthleticClearTimeMsg::SUCC:
                if (reply.has_rolegold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.rolegold());
                // The reply holds no new time for the arena; the screen clears its own end of rest
                // instead.
                if (arena()) arena()->stopChangTextValue();
                return;
            case RespAthleticClearTimeMsg::GOLD_NOT_ENOUGH_ERR:
                // Lack of gold leads to a prompt from the town here, not to a numbered message as
                // it does when challenges are bought. Without a town nothing is shown.
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespAthleticClearTimeMsg::TIME_OVER_ERR: return GameApi::SendError(128);
            case RespAthleticClearTimeMsg::VIP_LEVEL_LIMIT: return GameApi::SendError(51);
            case RespAthleticClearTimeMsg::LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(644);
        }
    }
};

}  // namespace

const Handlers<AthleticEnterHandler, AthleticCheckHandler, AthleticBattleNewHandler, AthleticBattleHandler,
               IHandler312, IHandler313, AthleticBuyCountHandler, AthleticClearTimeHandler>
    arenaHandlers;
