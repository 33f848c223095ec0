/*
 * Takes in the server's answer to a request to raise a general's training. On success the store is
 * brought up to date first, the general's training and then the role's coin, and a notice follows;
 * a refusal leads to its own notice or, for lack of coin, to the town's treasure tip. The hall
 * screen, when open, is handed the reply last, so it already finds the new values in place.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "generals/GeneralManager.h"
#include "generals/training/FinalTrainingHallLayer.h"
#include "generals/training/TrainingPanel.h"
#include "msg/KqMTrainingLevelUp.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

class TrainingLevelUpHandler : public HandlerOf<RespTrainingLevelUpMsg> {
    void handle(const RespTrainingLevelUpMsg& reply) override {
        if (reply.has_status()) apply(reply);
        if (auto halls = findScreen<FinalTrainingHallLayer>()) {
            halls->RespTrainingLevelUp(reply);
        }
    }

    static void apply(const RespTrainingLevelUpMsg& reply) {
        using Reply = RespTrainingLevelUpMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                if (reply.has_training()) {
                    // The general's id is taken from the request that was sent; the reply is read
                    // only for the training and the coin.
                    const int general = asked<ReqTrainingLevelUpMsg>().generalid();
                    GeneralManager::getInstance()->updateSimpleGenTraining(general, reply.training());
                }
                if (reply.has_rolecoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.rolecoin());
                return GameApi::SendError(1090);
            case Reply::TYPE_ERROR: return GameApi::SendError(1002);
            case Reply::LEVEL_IS_NOT_ENOUGH: return GameApi::SendError(1003);
            case Reply::COIN_NOT_ENOUGH:
                if (auto town = Town::getInstance()) town->OnTreasureTip();
                return;
            case Reply::UNKNOW_ERROR: return GameApi::SendError(1000);
            case Reply::MAX_LEVEL_ERROR: return GameApi::SendError(1005);
            case Reply::LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(644);
        }
    }
};

}  // namespace

const Handlers<TrainingLevelUpHandler> trainingHandlers;
