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
#include "msg/KqMEnterGameCmd.pb.h"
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

template <class Reply>
void takeGuideIndex(const Reply& reply) {
    if (!reply.has_newbieguideindex()) return;
    NewGuideManager::getNewGuideManager()->resumeLogin(reply.newbieguideindex());
}

void goOn() {
    if (auto popup = findScreen<NewKickoffErrorLayer>()) popup->OnClose();
    if (auto popup = findScreen<NewOfflineErrorLayer>()) popup->OnClose();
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
        isEnteringAnew = false;  // that answer was lost as well
        LOG_INFO("RespReLoginMsg::SUCC");
        GamePlayer* player = GamePlayer::GetPlayer();
        // What is left out stays as it was.
        if (reply.has_servertime()) player->TimeSynchronization(reply);
        if (reply.has_relogincode()) player->SetReLoginCode(reply.relogincode());
        takeGuideIndex(reply);
        refreshRole(reply.refreshdata());
        goOn();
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

bool enteredAnew(const RespEnterGameMsg& reply, bool isLetIn) {
    if (!std::exchange(isEnteringAnew, false)) return false;
    if (isLetIn) {
        GamePlayer* player = GamePlayer::GetPlayer();
        takeGuideIndex(reply);
        MessageUtil::getInstance()->hasLostReplies();  // all of them are in the state that has come
        goOn();
        player->tellReconnected();
    } else {
        // The server answers nothing more: only a new launch leads on.
        NewKickoffErrorLayer::create(NewKickoffErrorLayer::Reason::expired);
        GameApi::SendError(1033);
    }
    return true;
}

const Handlers<RoleReLoginHandler, IHandler4> reLoginHandlers;
