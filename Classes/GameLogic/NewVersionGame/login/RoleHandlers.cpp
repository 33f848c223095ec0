// The role's making, its later changes, and its energy.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "login/FianalLoginScene.h"
#include "login/FinalLoginInitGenLayer.h"
#include "login/FinalLoginNameLayer.h"
#include "login/RoleChangeScreen.h"
#include "msg/KqMGetRandomName.pb.h"
#include "msg/KqMModify.pb.h"
#include "msg/KqMRoleRecoverEnergy.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "msg/KqMSelectRoleName.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

// What is wrong with a name.
template <class Reply>
void refuseName(const Reply& reply) {
    // Serves the replies to choosing a first name and to changing it later, which share the names
    // of these states. A status not listed here passes without a message.
    switch (reply.status()) {
        case Reply::FAILED_NAME_NULL: return GameApi::SendError(1040);
        case Reply::FAILED_NAME_EXIST: return GameApi::SendError(1041);
        case Reply::FAILED_NAME_BAD_CHAR: return GameApi::SendError(1042);
        case Reply::FAILED_NAME_LENGTH_ERROR: return GameApi::SendError(1045);
        case Reply::FAILED_NAME_HAS_SENSITIVE_WORD: return GameApi::SendError(1046);
        default: return;
    }
}

// ---- Making the role

class GetRandomNameHandler : public HandlerOf<RespGetRandomNameMsg> {
    void handle(const RespGetRandomNameMsg& reply) override {
        // Either screen may have asked, and the reply is offered to both names. One that isn't
        // open is passed over.
        for (const char* name : {"FinalLoginNameLayer", "NewChangeNameLayer"}) {
            if (auto screen = findScreen<RandomNameScreen>(name)) screen->RespGetRandomName(reply.randname());
        }
    }
};

class RoleSelectNameHandler : public HandlerOf<RespSelectRoleNameMsg> {
    void handle(const RespSelectRoleNameMsg& reply) override {
        // After a refusal the screen is not told to go on, so the player stays there and can try
        // another name.
        if (reply.status() != RespSelectRoleNameMsg::SUCC) return refuseName(reply);
        if (auto screen = findScreen<FinalLoginNameLayer>()) {
            screen->RespSelectRoleName();
        }
    }
};

// Answers the choice of the first general. On success the screen goes on by itself, a general that
// can't be had leaves the player on it, and the other refusals lead back to the name or to
// entering.
class RoleSelectInitGeneralHandler : public HandlerOf<RespSelectInitGeneralMsg> {
    void handle(const RespSelectInitGeneralMsg& reply) override {
        LOG_INFO("RespSelectInitGeneralMsg msg.status() = %d", reply.status());
        auto screen = findScreen<FinalLoginInitGenLayer>();
        // Takes the step of the login scene to go to. If the screen has closed before the reply
        // came, nothing is left to leave, but the error text has still been sent.
        auto leaveTo = [screen](LoginStep::Next next) {
            if (screen) screen->goOnAtOnce(next);
        };
        switch (reply.status()) {
            case RespSelectInitGeneralMsg::SUCC:
                if (screen) screen->RespSelectInitGeneral();
                return;
            case RespSelectInitGeneralMsg::FAILED_GENERAL_ID_NOT_EXIST: return GameApi::SendError(1047);
            case RespSelectInitGeneralMsg::FAILED_GENERAL_ID_NOT_IN_INIT: return GameApi::SendError(1048);
            case RespSelectInitGeneralMsg::FAILED_ROLE_NAME_ERROR:
                GameApi::SendError(1049);
                // Only the name was wrong, so the way back ends at the name layer and not at
                // entering.
                return leaveTo(&FianalLoginScene::AddNameLayer);
            // Asking again would change nothing; entering the zone anew does.
            case RespSelectInitGeneralMsg::FAILED_LOGIN_CODE_ERROR:
                GameApi::SendError(1050);
                return leaveTo(&FianalLoginScene::AddEnterLayer);
            case RespSelectInitGeneralMsg::FAILED_ROLE_EXIST:
                GameApi::SendError(1051);
                return leaveTo(&FianalLoginScene::AddEnterLayer);
            case RespSelectInitGeneralMsg::FAILED_ACCOUNT_NAME_NULL:
                GameApi::SendError(1052);
                return leaveTo(&FianalLoginScene::AddEnterLayer);
        }
    }
};

// ---- Changing it

void tellOfChange(const char* name) {
    // The screen is looked up by name and used through its interface. It may have been closed
    // while the server worked, and the change to the role holds all the same.
    if (auto screen = findScreen<RoleChangeScreen>(name)) screen->RespChange();
}

class RoleModifyNameHandler : public HandlerOf<RespModifyRoleNameMsg> {
    void handle(const RespModifyRoleNameMsg& reply) override {
        if (reply.status() == RespModifyRoleNameMsg::SUCC) {
            VRole* role = GamePlayer::GetPlayer()->GetRole();
            // A field that was left out would read as its default and wipe the name or the gold,
            // so each one is tested first.
            if (reply.has_rolename()) role->set_name(reply.rolename());
            if (reply.has_surplusgold()) role->set_gold(reply.surplusgold());
            // Comes after the role has been updated, because the town is to show the new name.
            // There may be no town at the moment.
            if (auto town = Town::getInstance()) town->UpdateHeadAndName();
            tellOfChange("NewChangeNameAskLayer");
        } else if (reply.status() == RespModifyRoleNameMsg::FAILED_NAME_GOLD_NOT_ENOUGH) {
            // Too little gold is no fault of the name, so it is kept apart from refuseName(),
            // which would pass over it in silence.
            if (auto town = Town::getInstance()) town->OnPrivilegeTip();
        } else {
            refuseName(reply);
        }
    }
};

class RoleModifyRoleIconHandler : public HandlerOf<RespModifyRoleIconMsg> {
    void handle(const RespModifyRoleIconMsg& reply) override {
        switch (reply.status()) {
            case RespModifyRoleIconMsg::SUCC:
                // The new icon is taken from the request this reply belongs to. It must be in the
                // role before the town redraws the head.
                GamePlayer::GetPlayer()->GetRole()->set_roleiconid(asked<ReqModifyRoleIconMsg>().generalid());
                if (auto town = Town::getInstance()) town->UpdateHeadAndName();
                return tellOfChange("NewChangeHeadLayer");
            case RespModifyRoleIconMsg::FAILED_GENERAL_NULL: return GameApi::SendError(1038);
            case RespModifyRoleIconMsg::FAILED_UNKNOW: return GameApi::SendError(1000);
        }
    }
};

// ---- Its energy, whenever the server has something to say

class RoleRecoverEnergyHandler : public HandlerOf<RespRoleRecoverEnergyMsg> {
    void handle(const RespRoleRecoverEnergyMsg& reply) override {
        GamePlayer* player = GamePlayer::GetPlayer();
        // The reply may bring only the time, and then the energy stays as it was.
        if (reply.has_roleenergy()) player->GetRole()->set_energy(reply.roleenergy());
        player->m_iEnergyRecoverLeft = reply.laverecoverenergytime();
        // The time left is a span that grows stale, while the due time is a fixed point on the
        // game's clock. With the clock at 5000 and 120 left, it is 5120.
        player->m_iEnergyRecoverDue = GamePlayer::GameTime() + player->m_iEnergyRecoverLeft;
    }
};

// Names are proposed by GetRandomNameHandler; this one's message changes nothing.
class RandomRoleNameHandler : public MessageBase {
    // Built on MessageBase directly and not on HandlerOf, so the bytes are not even parsed.
    void ParseMsg(std::string_view) override {}
};

}  // namespace

// Being const at namespace scope, the object is visible in this file only. It is built during
// start-up, when the globals of other files may not exist yet.
const Handlers<RandomRoleNameHandler, GetRandomNameHandler, RoleSelectNameHandler,
               RoleSelectInitGeneralHandler, RoleModifyNameHandler, RoleModifyRoleIconHandler,
               RoleRecoverEnergyHandler>
    roleHandlers;
