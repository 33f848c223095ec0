// Energy that friends give each other. Screens watch the store.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMPushGaveMeGrain.pb.h"
#include "social/FriendManager.h"
#include "social/friends/NewGetStrengthLayer.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;
// Shared by the replies to taking one gift and to taking all.
constexpr int nothingWaits = 595, enoughForToday = 596;

FriendManager* friends() { return FriendManager::getFriendManager(); }

// The field is optional. Without the check, a reply that leaves it out would overwrite the
// player's energy with the field's default.
template <class Reply>
void keepEnergy(const Reply& reply) {
    if (reply.has_energyvar()) GamePlayer::GetPlayer()->GetRole()->set_energy(reply.energyvar());
}

// Sets only the count as the server last gave it. The count kept here, getstrengthTime, is changed
// by the handlers themselves.
template <class Reply>
void keepGiftsLeft(const Reply& reply) {
    if (reply.has_surreceivetimes()) friends()->setLeftRecvTime(reply.surreceivetimes());
}

// The reply carries the whole list, so the old one is cleared first; otherwise gifts already known
// would stand there twice.
template <class Gifts>
void replaceGifts(const Gifts& gifts) {
    friends()->clearStengthList();
    for (const VGrain& gift : gifts) friends()->addToStrengthList(gift);
}

class ViewGrainHandler : public HandlerOf<RespOpenGaveGrainMsg> {
    void handle(const RespOpenGaveGrainMsg& reply) override {
        replaceGifts(reply.grainlist());
        keepGiftsLeft(reply);
    }
};

class IHandler146 : public HandlerOf<RespPushGaveMeGrain> {
    void handle(const RespPushGaveMeGrain& push) override {
        // The store gets the gift before the page is told, so the page finds it there when it
        // refreshes.
        friends()->addToStrengthList(push.friendgave());
        if (auto page = findScreen<NewGetStrengthLayer>()) page->addOneAndRefresh();
    }
};

class GiveGrianHandler : public HandlerOf<RespGiveGrainMsg> {
    void handle(const RespGiveGrainMsg& reply) override {
        constexpr int gaveText = 590, noFriend = 588, gaveBefore = 589, noSuchPlayer = 513;
        switch (reply.status()) {
            case RespGiveGrainMsg::GIVE_GRAIN_SUCC:
                // Only a gift that was accepted refreshes the routines. The good news goes out
                // through SendError as well, as text 590.
                Town::refreshRoutines();
                return GameApi::SendError(gaveText);
            case RespGiveGrainMsg::GIVE_GRAIN_FAILED_NOTFRIEND: return GameApi::SendError(noFriend);
            case RespGiveGrainMsg::GIVE_GRAIN_FAILED_GAVE: return GameApi::SendError(gaveBefore);
            case RespGiveGrainMsg::GIVE_GRAIN_FAILED_NULL: return GameApi::SendError(noSuchPlayer);
            default: return GameApi::SendError(somethingWentWrong);
        }
    }
};

class ReceiveGranHandler : public HandlerOf<RespReceiveGrainMsg> {
    void handle(const RespReceiveGrainMsg& reply) override {
        constexpr int tookText = 1320;
        switch (reply.status()) {
            case RespReceiveGrainMsg::RECEIVE_GRAIN_SUCC:
                // The reply doesn't name the gift, so its key comes from the request that was
                // sent. That key has the form "12_345", while the store splits at an "x" and needs
                // "12x345". This relies on sendGetStrengthFromOneReq letting only one such request
                // wait at a time.
                friends()->delOneFromStrengthList(
                    replace_all(asked<ReqReceiveGrainMsg>().friend_(), "_", "x"));
                // Counts down by one here, from 5 to 4 for example, whether or not the reply
                // brings the server's own count.
                friends()->setstrengthTime(friends()->getstrengthTime() - 1);
                keepGiftsLeft(reply);
                keepEnergy(reply);
                return GameApi::SendError(tookText);
            case RespReceiveGrainMsg::RECEIVE_GRAIN_FAILED_NOGAVE: return GameApi::SendError(nothingWaits);
            case RespReceiveGrainMsg::RECEIVE_GRAIN_FAILED_RECEIVE_FULLTIME:
                return GameApi::SendError(enoughForToday);
            default: return GameApi::SendError(somethingWentWrong);
        }
    }
};

class ReceivelAllGranHandler : public HandlerOf<RespReceiveAllGrainMsg> {
    void handle(const RespReceiveAllGrainMsg& reply) override {
        constexpr int tookText = 1321;
        switch (reply.status()) {
            case RespReceiveAllGrainMsg::RECEIVE_GRAIN_ALL_SUCC:
                // The list in the reply is what still waits after the taking, so it replaces the
                // old one, and an empty list leaves no gifts.
                replaceGifts(reply.grainlist());
                // Several gifts may have gone at once, so the count kept here is set from the
                // server's number instead of being lowered by one. Both counts then agree; a reply
                // without the field leaves both as they were.
                if (reply.has_surreceivetimes()) friends()->setstrengthTime(reply.surreceivetimes());
                keepGiftsLeft(reply);
                keepEnergy(reply);
                // The energy gained is passed along with the text's number.
                return GameApi::SendError(tookText, reply.addenergy());
            case RespReceiveAllGrainMsg::RECEIVE_GRAIN_ALL_FAILED_NOGAVE:
                return GameApi::SendError(nothingWaits);
            case RespReceiveAllGrainMsg::RECEIVE_GRAIN_ALL_FAILED_RECEIVE_FULLTIME:
                return GameApi::SendError(enoughForToday);
            default: return GameApi::SendError(somethingWentWrong);
        }
    }
};

}  // namespace

const Handlers<ViewGrainHandler, IHandler146, GiveGrianHandler, ReceiveGranHandler, ReceivelAllGranHandler>
    energyGiftHandlers;
