/*
 * Handles the two server replies for the daily routines: one opens the screen and fills it, the
 * other books what a box has given. Role and bag are updated whether or not the screen is open;
 * the screen follows only if it is found. The rewards that are told come from the table by the
 * number of the box, not from the items in the reply.
 */
#include "activity/routines/NewRoutines.h"
#include "activity/routines/RoutinesTip.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"
#include "items/RewardArrival.h"
#include "msg/KqMRoleActive.pb.h"

namespace {

using namespace refusals;

class RoleShowActiveReward : public HandlerOf<RespShowActiveReward> {
    void handle(const RespShowActiveReward& reply) override {
        LOG_DEBUG("I have success receive the message");
        if (reply.status() != RespShowActiveReward::SUCC) return GameApi::SendError(levelTooLow);
        if (auto routines = Town::open<NewRoutines>()) routines->refreshActivityList(reply);
    }
};

class RoleActiveExchangeRewardHandler : public HandlerOf<RespExchangeActiveReward> {
    void handle(const RespExchangeActiveReward& reply) override {
        // There is no default: a status that isn't listed passes without a message.
        switch (reply.status()) {
            case RespExchangeActiveReward::ACTIVE_REWARD_STATUS_SUCC: return take(reply);
            case RespExchangeActiveReward::ACTIVE_REWARD_STATUS_HASBEEN_HAVE_RECEIVED:
                return GameApi::SendError(768);
            case RespExchangeActiveReward::ACTIVE_REWARD_STATUS_BAG_FULL_ERROR:
                return GameApi::SendError(769);
            case RespExchangeActiveReward::ACTIVE_REWARD_STATUS_ERROR: return GameApi::SendError(systemError);
            case RespExchangeActiveReward::ACTIVE_REWARD_STATUS_LEVEL_LIMIT:
                return GameApi::SendError(levelTooLow);
        }
    }

    static void take(const RespExchangeActiveReward& reply) {
        if (reply.has_vrole()) GamePlayer::GetPlayer()->SetRole(reply.vrole());
        if (reply.rewarditemnum() > 0) GameBagManager::getIndance()->addItemToBag(reply.vitem(), false);
        if (auto screen = findScreen<NewRoutines>()) {
            // An unset protobuf field reads as its default, so without this check a reply that
            // leaves out the points could reset the bar.
            if (reply.has_curactivepoint()) screen->setActivePoint(reply.curactivepoint());
            screen->setBtnEnabled(reply.id(), false);
        }
        for (const Reward& reward : RoutinesTip::rewardsOf(reply.id())) {
            GameApi::SendError(reward.gained());
            RewardArrival::show(reward);
        }
    }
};

}  // namespace

// The handler classes sit in the unnamed namespace, so this list is the one place that makes them
// known.
const Handlers<RoleShowActiveReward, RoleActiveExchangeRewardHandler> routineHandlers;
