// Rewards for playing every day.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "GameLogic/NewVersionGame/activity/login/NewContinueLoginLayer.h"
#include "GameLogic/NewVersionGame/activity/login/NewContinuousLoginLayer.h"
#include "GameLogic/NewVersionGame/generals/GeneralManager.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "msg/KqMContinueLogin.pb.h"
#include "msg/KqMLoginReward.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

constexpr int errorText = 1000;

class OpenContinueLoginUIHandler : public HandlerOf<RespOpenContinueLoginUIMsg> {
    void handle(const RespOpenContinueLoginUIMsg& reply) override {
        if (reply.status() != RespOpenContinueLoginUIMsg::OPEN_SUCC) return GameApi::SendError(errorText);
        if (!NewContinuousLoginLayer::hasGift(reply)) return;
        auto gifts = Town::open<NewContinuousLoginLayer>("NewContinuousLoginLayer");
        if (gifts) gifts->InitData(reply);
    }
};

class RecContinueLoginHandler : public HandlerOf<RespRecContinueLoginMsg> {
    void handle(const RespRecContinueLoginMsg& reply) override {
        if (reply.status() == RespRecContinueLoginMsg::REC_FALED_UNKNOW) GameApi::SendError(errorText);
        if (reply.status() != RespRecContinueLoginMsg::REC_SUCC) return;
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        role->set_coin(reply.countcoin());
        role->set_gold(reply.countgold());
        if (reply.vitem().num() != 0) GameBagManager::getIndance()->addItemToBag(reply.vitem(), false);
        if (reply.vgensoul().num() != 0) GeneralManager::getInstance()->SetGenSoul(reply.vgensoul());
        if (auto screen = findScreen<NewContinuousLoginLayer>("NewContinuousLoginLayer")) {
            screen->RespRecContinueLogin();
        }
    }
};

// A card that was turned over.
class LoginRewardHandler : public HandlerOf<RespLoginReward> {
    void handle(const RespLoginReward& reply) override {
        auto cards = findScreen<NewContinueLoginLayer>("NewContinueLoginLayer");
        switch (reply.status()) {
            case RespLoginReward::SUCC:
                takeMoney(reply);
                if (reply.rewarditemnum() > 0) {
                    GameBagManager::getIndance()->addItemToBag(reply.rewarditem(), false);
                }
                if (cards) cards->makeCardVisible(reply, false);
                return;
            case RespLoginReward::SUCC_SEND_TO_MAIL:
                takeMoney(reply);
                if (cards) cards->makeCardVisible(reply, true);
                return;
            case RespLoginReward::HAS_NOT_CARDID:
                return GameApi::SendError(639);
            case RespLoginReward::NOT_ENOUGH_INTEGRAL_ERR:
                if (cards) cards->showFlipsLeft(0);
                return GameApi::SendError(640);
            case RespLoginReward::UNKNOWN_ERROR:
                return;
        }
    }

    static void takeMoney(const RespLoginReward& reply) {
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        role->set_gold(role->gold() + reply.rewardgold());
        role->set_coin(role->coin() + reply.rewardcoin());
    }
};

}  // namespace

void registerLoginRewardHandlers(MessageCmd& commands) {
    commands.add<OpenContinueLoginUIHandler>();
    commands.add<RecContinueLoginHandler>();
    commands.add<LoginRewardHandler>();
}
