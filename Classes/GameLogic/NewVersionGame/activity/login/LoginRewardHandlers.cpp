// Rewards for playing every day.
#include "activity/Gains.h"
#include "activity/login/NewContinueLoginLayer.h"
#include "activity/login/NewContinuousLoginLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "items/GameBagManager.h"
#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMLoginReward.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

// A screen that is already open gets the new data in any case. A new one opens only if a gift
// waits, so the player isn't bothered with a list that has nothing to take.
class OpenContinueLoginUIHandler : public HandlerOf<RespOpenContinueLoginUIMsg> {
    void handle(const RespOpenContinueLoginUIMsg& reply) override {
        if (reply.status() != RespOpenContinueLoginUIMsg::OPEN_SUCC) return GameApi::SendError(systemError);
        if (auto open = findScreen<NewContinuousLoginLayer>()) return open->InitData(reply);
        if (!NewContinuousLoginLayer::hasGift(reply)) return;
        auto gifts = Town::open<NewContinuousLoginLayer>();
        if (gifts) gifts->InitData(reply);
    }
};

class RecContinueLoginHandler : public HandlerOf<RespRecContinueLoginMsg> {
    void handle(const RespRecContinueLoginMsg& reply) override {
        // Only the unknown failure is reported. A reward that was already taken is no error to the
        // player, and its day is marked further down.
        if (reply.status() == RespRecContinueLoginMsg::REC_FALED_UNKNOW) GameApi::SendError(systemError);
        const bool granted = reply.status() == RespRecContinueLoginMsg::REC_SUCC;
        if (granted) take(reply);
        // The answer to an earlier request may have been lost with the line.
        if (!granted && reply.status() != RespRecContinueLoginMsg::REC_FALED_ALREADY) return;
        // Reached both for a reward just granted and for one taken earlier; in both cases the row
        // has to show the day as taken.
        if (auto screen = findScreen<NewContinuousLoginLayer>()) {
            screen->RespRecContinueLogin();
        }
    }

    static void take(const RespRecContinueLoginMsg& reply) {
        gains::coin(reply.countcoin());
        gains::gold(reply.countgold());
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        // The counts are new totals and replace the old ones. The has_ checks keep a field left
        // out of the reply from setting the role's money to 0.
        if (reply.has_countcoin()) role->set_coin(reply.countcoin());
        if (reply.has_countgold()) role->set_gold(reply.countgold());
        // A number of 0 means that the reply brings no such gift.
        if (reply.vitem().num() != 0) gains::stack(reply.vitem());
        if (reply.vgensoul().num() != 0) gains::souls(reply.vgensoul());
    }
};

// A card that was turned over.
class LoginRewardHandler : public HandlerOf<RespLoginReward> {
    void handle(const RespLoginReward& reply) override {
        auto cards = findScreen<NewContinueLoginLayer>();
        switch (reply.status()) {
            case RespLoginReward::SUCC:
                // The money is booked before the screen is touched, and also when the screen is no
                // longer open.
                takeMoney(reply);
                if (reply.rewarditemnum() > 0) {
                    GameBagManager::getIndance()->addItemToBag(reply.rewarditem(), false);
                }
                if (cards) cards->makeCardVisible(reply, false);
                return;
            case RespLoginReward::SUCC_SEND_TO_MAIL:
                // Only money is added here. The item went to the mail, so it must not be put in
                // the bag too.
                takeMoney(reply);
                if (cards) cards->makeCardVisible(reply, true);
                return;
            case RespLoginReward::HAS_NOT_CARDID: return GameApi::SendError(639);
            case RespLoginReward::NOT_ENOUGH_INTEGRAL_ERR:
                // Showing zero flips also locks the cards and frees the close button, so the
                // player can leave.
                if (cards) cards->showFlipsLeft(0);
                return GameApi::SendError(640);
            case RespLoginReward::UNKNOWN_ERROR: return;
        }
    }

    static void takeMoney(const RespLoginReward& reply) {
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        // Here the reply holds amounts and not totals, unlike the login gifts above: 100 gold and
        // a reward of 20 make 120.
        role->set_gold(role->gold() + reply.rewardgold());
        role->set_coin(role->coin() + reply.rewardcoin());
    }
};

}  // namespace

const Handlers<OpenContinueLoginUIHandler, RecContinueLoginHandler, LoginRewardHandler> loginRewardHandlers;
