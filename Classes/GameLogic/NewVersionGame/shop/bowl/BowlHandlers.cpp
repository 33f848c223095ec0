/*
 * Takes the server's two replies about the treasure bowl. The first opens the screen and fills it;
 * the second reports a use, books the new money on the role and brings the open screens up to
 * date. Screens are looked up anew for each reply, since the player may have closed them in the
 * meantime. A further handler class must also be named in the list at the end.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "generals/Recruiting.h"
#include "items/RewardArrival.h"
#include "msg/KqMTreasureBowl.pb.h"
#include "shop/bowl/NewTreasureBasketLayer.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

NewTreasureBasketLayer* openBowl() { return findScreen<NewTreasureBasketLayer>(); }

class TreasureBowlRemainHandler : public HandlerOf<RespTreasureBowlRemainMsg> {
    void handle(const RespTreasureBowlRemainMsg& reply) override {
        // A role below the level gets the message only, and no bowl is opened.
        if (reply.status() == RespTreasureBowlRemainMsg::FAILED_LEVEL_LIMIT) {
            return GameApi::SendError(levelTooLow);
        }
        auto bowl = Town::open<NewTreasureBasketLayer>(Sound::opening);
        if (bowl) bowl->initTimeCountAndTotalCount(reply);
    }
};

class TreasureBowlRechargeHandler : public HandlerOf<RespTreasureBowlRechargeMsg> {
    void handle(const RespTreasureBowlRechargeMsg& reply) override {
        using Reply = RespTreasureBowlRechargeMsg;
        switch (reply.status()) {
            // Both successes end in take; a critical one also tells its rate.
            case Reply::SUCC: GameApi::SendError(748, reply.addcoin()); return take(reply);
            case Reply::CRIT: GameApi::SendError(832, reply.critrate(), reply.addcoin()); return take(reply);
            case Reply::FAILED_GOLD_NOT_ENOUGH:
                // If the bowl has been closed by now, the refusal passes without a word.
                if (auto bowl = openBowl()) {
                    bowl->close();
                    Town::getInstance()->OnPrivilegeTip();
                }
                return;
            case Reply::FAILED_RECHARGE_MAX: return GameApi::SendError(759);
            case Reply::FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }

    // The server has changed the money, whatever has become of the screen.
    static void take(const RespTreasureBowlRechargeMsg& reply) {
        RewardArrival::show({Reward::coin, 0, reply.addcoin()});
        GamePlayer* player = GamePlayer::GetPlayer();
        VRole* role = player->GetRole();
        // The reply carries new totals, not differences. An absent field would read as its
        // default, so it must not overwrite the role's money.
        if (reply.has_curcoin()) role->set_coin(reply.curcoin());
        if (reply.has_curgold()) role->set_gold(reply.curgold());
        // This has to follow the booking above: the bowl compares the role's gold with the next
        // price to choose its colour.
        if (auto bowl = openBowl()) {
            bowl->subUseTimes(reply);
            bowl->changeTextForSyceeAndCoin(reply);
        }
        // The values come from the role rather than the reply, so they are right even if the reply
        // left one out.
        if (auto recruiting = findScreen<Recruiting>("NewVersionRecruitLayer")) {
            recruiting->onTreasureChangeCoinAndGold(role->coin(), role->gold());
        }
        Town::refreshRoutines();
    }
};

}  // namespace

const Handlers<TreasureBowlRemainHandler, TreasureBowlRechargeHandler> bowlHandlers;
