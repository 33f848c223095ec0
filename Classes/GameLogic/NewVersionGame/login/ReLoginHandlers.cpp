// After a lost connection play goes on where it was: the reply brings what may have changed meanwhile.
#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "core/net/MessageCmd.h"
#include "core/net/MessageUtil.h"
#include "core/NewKickoffErrorLayer.h"
#include "core/NewOfflineErrorLayer.h"
#include "core/PendingBattle.h"
#include "engine/base/Log.h"
#include "msg/KqMLoginCmd.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"

namespace {

void refreshRole(const RefreshData& data) {
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    if (data.has_rolelevel()) role->set_level(data.rolelevel());
    if (data.has_curexp()) role->set_exp(data.curexp());
    if (data.has_viplevel()) role->set_viplevel(data.viplevel());
    if (data.has_curcoin()) role->set_coin(data.curcoin());
    if (data.has_curgold()) role->set_gold(data.curgold());
    if (data.has_curexpolit()) role->set_exploit(data.curexpolit());
    if (data.has_curenergy()) role->set_energy(data.curenergy());
    if (data.has_maxenergy()) role->set_maxenergy(data.maxenergy());
}

void refreshStores(const RefreshData& data) {
    for (const VEmailTitle& title : data.mailtitlelist()) {
        GameEmailManager::getInstance()->addTitle(VEmailTitleData(title, EMailStatus_Unread));
    }
    FriendManager* friends = FriendManager::getFriendManager();
    friends->clearFriends();
    for (const VRole& role : data.friendlist()) friends->addToFriendList(role);
    friends->clearApplyList();
    for (const VApplyFriend& request : data.applyfriendlist()) friends->addToApplyList(request);
}

bool isEnteringAnew = false;

void resendBattle() {
    if (GamePlayer::GetPlayer()->m_iMainState != MainState::inBattle) return;
    if (auto battle = findScreen<PendingBattle>("FlightLogic")) battle->ResendResult();
}

class RoleReLoginHandler : public HandlerOf<RespReLoginMsg> {
    void handle(const RespReLoginMsg& reply) override {
        if (reply.status() == RespReLoginMsg::RE_LOGIN_ERR) {
            // The code that would fit may have been lost with the line. The login itself may still hold.
            isEnteringAnew = true;
            return GamePlayer::GetPlayer()->ReqStateAgain();
        }
        LOG_INFO("RespReLoginMsg::SUCC");
        GamePlayer* player = GamePlayer::GetPlayer();
        // What is left out stays as it was.
        if (reply.has_servertime()) player->TimeSynchronization(reply);
        if (reply.has_relogincode()) player->SetReLoginCode(reply.relogincode());
        if (reply.has_newbieguideindex()) {
            NewGuideManager::getNewGuideManager()->resumeLogin(reply.newbieguideindex());
        }
        refreshRole(reply.refreshdata());
        if (auto popup = findScreen<NewKickoffErrorLayer>()) popup->OnClose();
        if (auto popup = findScreen<NewOfflineErrorLayer>()) popup->OnClose();
        resendBattle();
        if (reply.has_refreshdata()) refreshStores(reply.refreshdata());
        // What was paid for may have been carried out, and this reply tells of none of it.
        if (MessageUtil::getInstance()->hasLostReplies()) player->ReqStateAgain();
        player->tellReconnected();
    }
};

class IHandler4 : public HandlerOf<RespPushReloginMsg> {
    void handle(const RespPushReloginMsg&) override { NewKickoffErrorLayer::create(); }
};

}  // namespace

void enteredAnew(bool isLetIn) {
    if (!std::exchange(isEnteringAnew, false)) return;
    if (isLetIn) {
        GamePlayer* player = GamePlayer::GetPlayer();
        MessageUtil::getInstance()->hasLostReplies();  // all of them are in the state that has come
        if (player->m_iMainState == MainState::inBattle) {
            resendBattle();
            player->ReqStateAgain();  // its reward may have been in there already
        }
        return player->tellReconnected();
    }
    // The server answers nothing more: only a new launch leads on.
    NewKickoffErrorLayer::create(NewKickoffErrorLayer::Reason::expired);
    GameApi::SendError(1033);
}

const Handlers<RoleReLoginHandler, IHandler4> reLoginHandlers;
