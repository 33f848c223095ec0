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

// Text ids for outcomes that several of the handlers below have in common. SendError shows the
// good news as well as the bad.
constexpr int youAreFull = 407, theyAreFull = 408, alreadyFriends = 409, noSuchPlayer = 410, withdrawn = 591;

FriendManager* friends() { return FriendManager::getFriendManager(); }

// Only tells the player how the request went. The store stays untouched, since the friendship
// starts when the other side agrees, and that comes later as a push to IHandler139.
class ApplyAddFriendByIdHandler : public HandlerOf<RespFriendAddByIdMsg> {
    void handle(const RespFriendAddByIdMsg& reply) override {
        using Reply = RespFriendAddByIdMsg;
        switch (reply.status()) {
            // SendError returns nothing, so returning its call is allowed in a void method and
            // ends the case without a break. A status without a case shows no text.
            case Reply::SUCC: return GameApi::SendError(406);
            case Reply::YOUR_COUNT_LIMIT_ERR: return GameApi::SendError(youAreFull);
            case Reply::HIS_COUNT_LIMIT_ERR: return GameApi::SendError(theyAreFull);
            case Reply::IS_YOUR_FRIEND: return GameApi::SendError(alreadyFriends);
            case Reply::NOT_FOUNT: return GameApi::SendError(noSuchPlayer);
            case Reply::NAME_EMPTY: return GameApi::SendError(431);
            case Reply::EXIST_RECVS: return GameApi::SendError(475);
            case Reply::IS_SELF_ERR: return GameApi::SendError(532);
        }
    }
};

// The same outcomes and texts as for a request by id, but this message has an enum of its own with
// other names, so the two switches can't be shared. It also knows EXIST_SELF_RECVS_ERR, which the
// answer by id lacks.
class ApplyAddFriendByNameHandler : public HandlerOf<RespFriendAddByNameMsg> {
    void handle(const RespFriendAddByNameMsg& reply) override {
        using Reply = RespFriendAddByNameMsg;
        switch (reply.status()) {
            case Reply::SUCC: return GameApi::SendError(406);
            case Reply::YOUR_COUNT_LIMIT_ERR: return GameApi::SendError(youAreFull);
            case Reply::HIS_COUNT_LIMIT_ERR: return GameApi::SendError(theyAreFull);
            case Reply::IS_YOUR_FRIEND_ERR: return GameApi::SendError(alreadyFriends);
            case Reply::NOT_FOUNT_ERR: return GameApi::SendError(noSuchPlayer);
            case Reply::NAME_EMPTY_ERR: return GameApi::SendError(431);
            case Reply::EXIST_RECVS_ERR: return GameApi::SendError(475);
            case Reply::IS_SELF_ERR: return GameApi::SendError(532);
            case Reply::EXIST_SELF_RECVS_ERR: return GameApi::SendError(1340);
        }
    }
};

// Both count limits call keepAccepted on the store before the text appears; the other answers show
// a text and leave the store as it is.
class AgreeAddFriendHandler : public HandlerOf<RespFriendAgreeMsg> {
    void handle(const RespFriendAgreeMsg& reply) override {
        using Reply = RespFriendAgreeMsg;
        switch (reply.status()) {
            case Reply::SUCC: return GameApi::SendError(402);
            case Reply::NOT_EXIST: return GameApi::SendError(noSuchPlayer);
            case Reply::NOT_APLLAY: return GameApi::SendError(withdrawn);
            case Reply::HAS_BEEN_YOUR_FRIEND: return GameApi::SendError(alreadyFriends);
            case Reply::HIS_COUNT_LIMIT_ERR:
                friends()->keepAccepted();
                return GameApi::SendError(theyAreFull);
            case Reply::YOUR_COUNT_LIMIT_ERR:
                friends()->keepAccepted();
                return GameApi::SendError(youAreFull);
        }
    }
};

// Shows the outcome and changes nothing in the store. As with agreeing, a request that no longer
// stands gives the text for withdrawn.
class RefusefriendHandler : public HandlerOf<RespFriendRefuseMsg> {
    void handle(const RespFriendRefuseMsg& reply) override {
        using Reply = RespFriendRefuseMsg;
        switch (reply.status()) {
            case Reply::SUCC: return GameApi::SendError(434);
            case Reply::NOT_EXIST: return GameApi::SendError(noSuchPlayer);
            case Reply::NOT_APLLAY: return GameApi::SendError(withdrawn);
        }
    }
};

class DelFriendHandler : public HandlerOf<RespFriendDelMsg> {
    void handle(const RespFriendDelMsg& reply) override {
        using Reply = RespFriendDelMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // The id is taken from the request this answers, not from the reply. Removing the
                // friend here rather than when the request is sent leaves the list whole if the
                // server declines.
                friends()->deleteOneFromFriendList(asked<ReqFriendDelMsg>().friendroleid());
                return GameApi::SendError(403);
            case Reply::NOT_EXIST_ERR:
                friends()->sendFriendViewReq();  // the list isn't what the server knows
                return GameApi::SendError(404);
        }
    }
};

class ViewFriendsHandler : public HandlerOf<RespFriendViewMsg> {
    void handle(const RespFriendViewMsg& reply) override {
        // The reply replaces the list rather than adding to it: without clearing first, friends
        // who are gone would stay. An empty reply leaves an empty list.
        friends()->clearFriends();
        for (const VRole& role : reply.rolelist()) friends()->addToFriendList(role);
    }
};

// ---- What others do

class IHandler136 : public HandlerOf<RespPushFriendApplyMsg> {
    void handle(const RespPushFriendApplyMsg& push) override {
        // The request is only put into the store; no text is shown for it here.
        friends()->addToApplyList(push.applyfriend());
    }
};

class IHandler139 : public HandlerOf<RespPushFriendPassOrRefuseMsg> {
    void handle(const RespPushFriendPassOrRefuseMsg& push) override {
        constexpr int accepted = 192, refused = 191;
        // Whatever isn't SUCC_PASS counts as a refusal.
        const bool isFriend = push.status() == RespPushFriendPassOrRefuseMsg::SUCC_PASS;
        // A new friend is not added from the push; the friends are asked for again. A refusal
        // changes no friendship, so nothing is requested then.
        if (isFriend) friends()->askForAllFriends();
        // The text begins with the other player's name, so the two parts are joined here and
        // SendError gets a finished string instead of an id.
        GameApi::SendError(oneLine(push.friendroleinfo().name()) +
                           GameApi::GetString(isFriend ? accepted : refused));
    }
};

class IHandler140 : public HandlerOf<RespPushFriendDelMsg> {
    void handle(const RespPushFriendDelMsg& push) override {
        // The store comes first, so that the screen, if it redraws on friendHasLeft, no longer
        // finds the friend there. With the screen closed the store alone is enough.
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
        using Reply = RespOneKeyMakeFriendInfo;
        constexpr int nobody = 1317;
        switch (reply.status()) {
            // Only success goes on below. Both failures return before the store is touched, so the
            // suggestions from an earlier answer remain.
            case Reply::SUCC: break;
            case Reply::FAILED_YOUR_FRIEND_FULL: return GameApi::SendError(1314);
            case Reply::ONE_KEY_MAKE_FRIEND_TIME_LIMIT: return GameApi::SendError(1313);
        }
        // Stored before the page is created, because create() takes no list. An empty answer still
        // replaces the old suggestions, but gives a text instead of a page.
        friends()->setOneKeyApplyList({reply.vsimplerole().begin(), reply.vsimplerole().end()});
        if (reply.vsimplerole().empty()) return GameApi::SendError(nobody);
        // The page needs the friends screen as its place. If the player has closed that in the
        // meantime, the suggestions just stay in the store.
        if (auto screen = findScreen<NewFriendLayer>()) {
            screen->updateChildNode(NewOneKeyApplyLayer::create());
        }
    }
};

// Answers the request made from the suggestions with a text only; the time limit gives the same
// 1313 as asking for suggestions does.
class OneKeyFriendAdd : public HandlerOf<RespOneKeyFriendAdd> {
    void handle(const RespOneKeyFriendAdd& reply) override {
        using Reply = RespOneKeyFriendAdd;
        switch (reply.status()) {
            case Reply::SUCC: return GameApi::SendError(1312);
            case Reply::FAILED_NO_FRIEND_CAN_ADD: return GameApi::SendError(1311);
            case Reply::FAILED_YOUR_FRIEND_FULL: return GameApi::SendError(youAreFull);
            case Reply::FAILED_ONE_KEY_MAKE_FRIEND_TIME_LIMIT: return GameApi::SendError(1313);
        }
    }
};

}  // namespace

// A new handler class has to be added to this list as well: the classes are local to this source,
// and nothing else refers to them.
const Handlers<ApplyAddFriendByIdHandler, ApplyAddFriendByNameHandler, AgreeAddFriendHandler,
               RefusefriendHandler, DelFriendHandler, ViewFriendsHandler, IHandler136, IHandler139,
               IHandler140, IHandler141, GetOneKeyMakeFriendInfo, OneKeyFriendAdd>
    friendHandlers;
