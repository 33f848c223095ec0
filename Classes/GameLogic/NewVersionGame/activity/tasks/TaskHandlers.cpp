/*
 * Receives the server's answers about the task board, turns refusals into numbered error messages
 * and hands successes on to the board. A successful show reply opens the board through Town, while
 * the other three handlers look for one that is already open and do without it if it has gone.
 * Where a reply brings new sums, they go into the player's data before the board hears of it. The
 * handlers keep no state of their own.
 */
#include "activity/Gains.h"
#include "activity/tasks/NewMission.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "vo/KqVRole.pb.h"

namespace {

NewMission* board() { return findScreen<NewMission>(); }

class ShowTaskHandler : public HandlerOf<RespShowTaskMsg> {
    void handle(const RespShowTaskMsg& reply) override {
        if (reply.status() != RespShowTaskMsg::SUCC) return GameApi::SendError(644);
        if (auto open = Town::open<NewMission>()) open->setShowTaskMsg(reply);
    }
};

class GetTaskRewardHandler : public HandlerOf<RespGetTaskRewardMsg> {
    void handle(const RespGetTaskRewardMsg& reply) override {
        switch (reply.status()) {
            case RespGetTaskRewardMsg::SUCC: return take(reply);
            case RespGetTaskRewardMsg::FAILED_BAG_NOT_ENOUGH: return GameApi::SendError(1220);
            case RespGetTaskRewardMsg::FAILED_GET_REWARD_TIMES_LIMIT: return GameApi::SendError(1221);
            case RespGetTaskRewardMsg::FAILED_TASK_NOT_REACHED: return GameApi::SendError(1222);
            case RespGetTaskRewardMsg::FAILED_UNKNOWN_ERROR: return GameApi::SendError(73);
            case RespGetTaskRewardMsg::FAILED_LEVEL_LIMIT: return;
        }
    }

    // The server has given it, whatever has become of the board.
    static void take(const RespGetTaskRewardMsg& reply) {
        gains::coin(reply.curcoin());
        gains::gold(reply.curgold());
        gains::stack(reply.vitem());
        // An absent field would read as its default, so the energy is written only when the reply
        // carries it; otherwise a reward without energy would overwrite the player's value.
        if (reply.has_curenergy()) GamePlayer::GetPlayer()->GetRole()->set_energy(reply.curenergy());
        if (NewMission* open = board()) open->setGetTaskRewardMsg(reply);
    }
};

class ResetTaskHandler : public HandlerOf<RespResetTaskMsg> {
    void handle(const RespResetTaskMsg& reply) override {
        // Of the failures, this one alone has a message. The next line then ends the handling for
        // it and for the silent ones alike.
        if (reply.status() == RespResetTaskMsg::FAILED_AWAIT_REFRESH) GameApi::SendError(1217);
        if (reply.status() != RespResetTaskMsg::SUCC) return;
        if (NewMission* open = board()) open->setResetTaskMsg(reply);
    }
};

class ShrinkRefreshTimeHandler : public HandlerOf<RespShrinkRefreshTimeMsg> {
    void handle(const RespShrinkRefreshTimeMsg& reply) override {
        switch (reply.status()) {
            case RespShrinkRefreshTimeMsg::SUCC:
                // The gold is booked even if the board was closed while the request was under way.
                if (reply.has_curgold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.curgold());
                if (NewMission* open = board()) open->setShrinkRefreshTimeMsg(reply);
                return;
            case RespShrinkRefreshTimeMsg::FAILED_AWAIT_REFRESH_TIME_OVER: return GameApi::SendError(1218);
            case RespShrinkRefreshTimeMsg::FAILED_GOLD_NOT_ENOUGH: return GameApi::SendError(1219);
            case RespShrinkRefreshTimeMsg::FAILED_UNKNOWN_ERROR: return GameApi::SendError(73);
            case RespShrinkRefreshTimeMsg::FAILED_VIP_LEVEL_LIMIT: return GameApi::SendError(1216);
            case RespShrinkRefreshTimeMsg::FAILED_LEVEL_LIMIT: return;
        }
    }
};

}  // namespace

const Handlers<ShowTaskHandler, GetTaskRewardHandler, ResetTaskHandler, ShrinkRefreshTimeHandler>
    taskHandlers;
