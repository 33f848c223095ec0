/*
 * Takes the server's answer to entering the game, depending on where the player is. Someone
 * already in the game gets the state refreshed, and a login that could not be resumed is brought
 * to its end. Otherwise the status leads into the game, to the making of a role or to an error
 * text.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"
#include "login/FianalLoginScene.h"
#include "msg/KqMEnterGameCmd.pb.h"

// Whether this was a login that could not be resumed (ReLoginHandlers.cpp).
bool enteredAnew(const RespEnterGameMsg& reply, bool isLetIn);

namespace {

class RoleEnterGameHandler : public HandlerOf<RespEnterGameMsg> {
    void handle(const RespEnterGameMsg& reply) override {
        LOG_INFO("RoleEnterGameHandler msg.status() = %d", reply.status());
        GamePlayer* player = GamePlayer::GetPlayer();
        if (player->isInGame()) {
            const bool isLetIn = reply.has_status() && reply.status() == RespEnterGameMsg::SUCC;
            const bool hasState = isLetIn && reply.has_role();
            if (hasState) player->refresh(reply);
            // enteredAnew() stands first because it also clears the mark of a pending login;
            // behind !hasState it would be skipped whenever the state has come. The refresh goes
            // before it, since play resumes in there.
            if (!enteredAnew(reply, isLetIn) && !hasState) GameApi::SendMsg("ReqItemSortBagMsg");
            return;
        }
        if (!reply.has_status()) return;  // neither let in nor refused
        switch (reply.status()) {
            case RespEnterGameMsg::SUCC: return player->RespEnterGame(reply);
            case RespEnterGameMsg::FAILED_LOGIN_CODE_ERROR: return refuse(1050);
            case RespEnterGameMsg::FAILED_HAS_NOT_ROLE: return makeRole();
            case RespEnterGameMsg::FAILED_ONLING_ERROR: return GameApi::SendError(1044);
            case RespEnterGameMsg::FAILED_HAS_NO_GENERAL: return refuse(1075);
        }
    }

    static void makeRole() {
        auto scene = FianalLoginScene::getInstance();
        // Without the scene there is nothing to put the name layer on, so this ends as a refusal.
        if (!scene) return refuse(1076);
        scene->ShowLoading(false);
        scene->AddNameLayer();
    }

    // After the first battle there is no screen to try again from.
    static void refuse(int text) {
        if (GamePlayer::GetPlayer()->GetRegisterLayer("GameLoading")) FianalLoginScene::comeBack();
        GameApi::SendError(text);
    }
};

}  // namespace

const Handlers<RoleEnterGameHandler> enterGameHandler;
