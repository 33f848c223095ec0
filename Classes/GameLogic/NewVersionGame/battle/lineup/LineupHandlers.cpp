/*
 * Takes the server's replies about the lineup and passes them to the lineup screen when it is
 * open. Each handler looks at the status first: success goes to a method of the screen or to the
 * log, and failures show an error text or are dropped. The handlers keep nothing themselves, and
 * the object at the end brings them into being.
 */
#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMGetTotalCombatPower.pb.h"
#include "msg/KqMReinforcement.pb.h"
#include "msg/KqMShowGenPos.pb.h"

namespace {

// Looked up anew for each reply, as the player may have closed the screen since the request. It
// can be null, so callers check it first.
NewGeneralsArray* lineup() { return findScreen<NewGeneralsArray>(); }

class ShowGeneralPosHandler : public HandlerOf<RespShowGeneralPosMsg> {
    void handle(const RespShowGeneralPosMsg& reply) override {
        if (reply.status() == RespShowGeneralPosMsg::SUCC) {
            if (lineup()) lineup()->genPosInforMsgCalledBack(reply);
            return;
        }
        // Without the positions the lineup is closed, and the error is shown even when it was
        // closed already.
        if (lineup()) lineup()->removeFromParent();
        GameApi::SendError(813);
    }
};

class GetFriendHelpGenHandler : public HandlerOf<RespGetFriendHelpGenMsg> {
    void handle(const RespGetFriendHelpGenMsg& reply) override {
        // A refusal is dropped without an error, and the lineup isn't told of it.
        const bool granted = reply.status() == RespGetFriendHelpGenMsg::SUCC;
        if (granted && lineup()) lineup()->FriendHelpforMsgCalledBack(reply);
    }
};

class GetTotalCombatPowerHandler : public HandlerOf<RespGetTotalCombatPowerMsg> {
    void handle(const RespGetTotalCombatPowerMsg& reply) override {
        const bool granted = reply.status() == RespGetTotalCombatPowerMsg::SUCC;
        if (granted && lineup()) lineup()->RespTotalPower(reply);
    }
};

class DragGeneralHandler : public HandlerOf<RespDragGeneralMsg> {
    void handle(const RespDragGeneralMsg& reply) override {
        using Reply = RespDragGeneralMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // The lineup sends its flight message from here, after the server has accepted the
                // places; a refused change doesn't get that far.
                if (lineup()) lineup()->sendFlightMSG();
                return;
            case Reply::UID_ERROR: return GameApi::SendError(1006);
            case Reply::NEED_ONE_ERR: return GameApi::SendError(1007);
            case Reply::NOT_OPEN: return GameApi::SendError(1019);
            case Reply::FRIEND_HELP_COUNT_RRR: return GameApi::SendError(1349);
            case Reply::FRIEND_HELP_GEN_REPEAT_ERR: return GameApi::SendError(1350);
            case Reply::UNKNOWN_ERR: return GameApi::SendError(593);
            case Reply::FRIEND_HELP_GEN_LEVEL_OVER_ERR: return GameApi::SendError(1351);
            case Reply::FAILED_ATHLETIC_FRIEND_CAN_NOT_HELP: return GameApi::SendError(1352);
            case Reply::FAILED_GEN_DEAD: return GameApi::SendError(1375);
            case Reply::FAILED_TOWER_GEN_LEVEL_LIMIT: return GameApi::SendError(1003);
            // These two end without a text. There is no default, so a status that isn't listed is
            // silent, too.
            case Reply::REPEAT_ERROR:
            case Reply::DRAG_NONE: return;
        }
    }
};

class ReinforcementHandler : public HandlerOf<RespReinforcementMsg> {
    void handle(const RespReinforcementMsg& reply) override {
        switch (reply.status()) {
            // Success changes nothing on the screen from here; it is only logged.
            case RespReinforcementMsg::REINFORCEMENT_SUCC: return LOG_INFO("FlightLogic::addRescueArmy");
            case RespReinforcementMsg::REINFORCEMENT_FAILD_TOOLNOTENOUGH: return GameApi::SendError(600);
            case RespReinforcementMsg::REINFORCEMENT_FAILD_UNKNOW: return GameApi::SendError(813);
        }
    }
};

}  // namespace

// The handler classes are local to this file, so a new one has to be named in this list or nothing
// creates it.
const Handlers<ShowGeneralPosHandler, GetFriendHelpGenHandler, GetTotalCombatPowerHandler, DragGeneralHandler,
               ReinforcementHandler>
    lineupHandlers;
