// Friendships: what the server answers, and what others do. Screens watch the store.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "msg/KqMFriendAdd.pb.h"
#include "msg/KqMFriendAgree.pb.h"
#include "msg/KqMFriendDel.pb.h"
#include "msg/KqMFriendRefuse.pb.h"
#include "msg/KqMFriendView.pb.h"
#include "msg/KqMOneKeyMakeFriend.pb.h"
#include "msg/KqMPushFriendApply.pb.h"
#include "msg/KqMPushFriendDel.pb.h"
#include "msg/KqMPushFriendPassOrRefuse.pb.h"
#include "msg/KqMPushFriendStatus.pb.h"
#include "social/FriendManager.h"
#include "social/friends/NewFriendLayer.h"
#include "social/friends/NewOneKeyApplyLayer.h"
#include "vo/KqVSimpleRole.pb.h"

namespace {

constexpr int youAreFull = 407, theyAreFull = 408, alreadyFriends = 409, noSuchPlayer = 410, withdrawn = 591;

FriendManager* friends() { return FriendManager::getFriendManager(); }

// Most answers only have something to say: a text for each status, from 1.
void say(std::initializer_list<int> texts, int status) { GameApi::SendError(texts.begin()[status - 1]); }

class ApplyAddFriendByIdHandler : public HandlerOf<RespFriendAddByIdMsg> {
    void handle(const RespFriendAddByIdMsg& reply) override {
        say({406, youAreFull, theyAreFull, alreadyFriends, noSuchPlayer, 431, 475, 532}, reply.status());
    }
};

class ApplyAddFriendByNameHandler : public HandlerOf<RespFriendAddByNameMsg> {
    void handle(const RespFriendAddByNameMsg& reply) override {
        say({406, youAreFull, theyAreFull, alreadyFriends, noSuchPlayer, 431, 475, 532, 1340},
            reply.status());
    }
};

class AgreeAddFriendHandler : public HandlerOf<RespFriendAgreeMsg> {
    void handle(const RespFriendAgreeMsg& reply) override {
        const auto status = reply.status();
        if (status == RespFriendAgreeMsg::YOUR_COUNT_LIMIT_ERR ||
            status == RespFriendAgreeMsg::HIS_COUNT_LIMIT_ERR) {
            friends()->keepAccepted();
        }
        say({402, noSuchPlayer, withdrawn, alreadyFriends, theyAreFull, youAreFull}, reply.status());
    }
};

class RefusefriendHandler : public HandlerOf<RespFriendRefuseMsg> {
    void handle(const RespFriendRefuseMsg& reply) override {
        say({434, noSuchPlayer, withdrawn}, reply.status());
    }
};

class DelFriendHandler : public HandlerOf<RespFriendDelMsg> {
    void handle(const RespFriendDelMsg& reply) override {
        if (reply.status() == RespFriendDelMsg::SUCC) {
            friends()->deleteOneFromFriendList(asked<ReqFriendDelMsg>().friendroleid());
        } else {
            friends()->sendFriendViewReq();  // the list isn't what the server knows
        }
        say({403, 404}, reply.status());
    }
};

class ViewFriendsHandler : public HandlerOf<RespFriendViewMsg> {
    void handle(const RespFriendViewMsg& reply) override {
        friends()->clearFriends();
        for (const VRole& role : reply.rolelist()) friends()->addToFriendList(role);
    }
};

// ---- What others do

class IHandler136 : public HandlerOf<RespPushFriendApplyMsg> {
    void handle(const RespPushFriendApplyMsg& push) override {
        friends()->addToApplyList(push.applyfriend());
    }
};

class IHandler139 : public HandlerOf<RespPushFriendPassOrRefuseMsg> {
    void handle(const RespPushFriendPassOrRefuseMsg& push) override {
        constexpr int accepted = 192, refused = 191;
        const bool isFriend = push.status() == RespPushFriendPassOrRefuseMsg::SUCC_PASS;
        if (isFriend) friends()->askForAllFriends();
        GameApi::SendError(oneLine(push.friendroleinfo().name()) +
                           GameApi::GetString(isFriend ? accepted : refused));
    }
};

class IHandler140 : public HandlerOf<RespPushFriendDelMsg> {
    void handle(const RespPushFriendDelMsg& push) override {
        friends()->deleteOneFromFriendList(push.friendroleid());
        auto screen = findScreen<NewFriendLayer>();
        if (screen) screen->friendHasLeft(push.friendroleid());
    }
};

// Who is there shows in the list of friends, which is asked for whenever it opens.
class IHandler141 : public HandlerOf<RespPushFriendStatusMsg> {
    void handle(const RespPushFriendStatusMsg&) override {}
};

// ---- Suggestions

class GetOneKeyMakeFriendInfo : public HandlerOf<RespOneKeyMakeFriendInfo> {
    void handle(const RespOneKeyMakeFriendInfo& reply) override {
        constexpr int nobody = 1317;
        if (reply.status() != RespOneKeyMakeFriendInfo::SUCC)
            return say({nobody, 1314, 1313}, reply.status());
        friends()->setOneKeyApplyList({reply.vsimplerole().begin(), reply.vsimplerole().end()});
        if (reply.vsimplerole().empty()) return GameApi::SendError(nobody);
        if (auto screen = findScreen<NewFriendLayer>()) {
            screen->updateChildNode(NewOneKeyApplyLayer::create());
        }
    }
};

class OneKeyFriendAdd : public HandlerOf<RespOneKeyFriendAdd> {
    void handle(const RespOneKeyFriendAdd& reply) override {
        say({1312, 1311, youAreFull, 1313}, reply.status());
    }
};

}  // namespace

const Handlers<ApplyAddFriendByIdHandler, ApplyAddFriendByNameHandler, AgreeAddFriendHandler,
               RefusefriendHandler, DelFriendHandler, ViewFriendsHandler, IHandler136, IHandler139,
               IHandler140, IHandler141, GetOneKeyMakeFriendInfo, OneKeyFriendAdd>
    friendHandlers;
