// Treasure boxes, and feedback to the makers.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "main/boxes/NewBoxLayer.h"
#include "main/FinalMainLayer.h"
#include "main/settings/NewFeedBackLayer.h"
#include "msg/kqMBugFeedback.pb.h"
#include "msg/KqMCityBox.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

// ---- Treasure boxes

class CityBoxOpenUIHandler : public HandlerOf<RespOpenUIMsg> {
    // Goes through the town's main screen and not to a box screen directly, so the reply counts
    // even when no box screen is open; without a main screen it is dropped.
    void handle(const RespOpenUIMsg& reply) override {
        if (auto town = FinalMainLayer::getInstance()) town->OnBoxLayer(reply);
    }
};

// Answers a request to open a box. On success the goods are booked first and then the box screen,
// if still open, shows them; each failure changes nothing in the bag or the role.
class RecCityBoxHandler : public HandlerOf<RespRecieveBosMsg> {
    void handle(const RespRecieveBosMsg& reply) override {
        switch (reply.status()) {
            case RespRecieveBosMsg::REC_SUCC:
                take(reply);
                if (auto screen = findScreen<NewBoxLayer>()) screen->receiveResp(reply);
                return;
            case RespRecieveBosMsg::REC_FAILED_GRID_NOTENOUGH: return GameApi::SendError(824);
            case RespRecieveBosMsg::REC_FAILED_KEY_NOTENOUGH:
                if (auto town = FinalMainLayer::getInstance()) town->OnBoxNeedKey();
                return;
            case RespRecieveBosMsg::REC_FAILED_MONEY_NOTENOUGH: return GameApi::SendError(1001);
            case RespRecieveBosMsg::REC_FAILED_UNKNOWERROR: return GameApi::SendError(1000);
        }
    }

    // The server has given it, whatever has become of the screen.
    static void take(const RespRecieveBosMsg& reply) {
        GameBagManager* bag = GameBagManager::getIndance();
        // The reply names what is left of the keys. When it has no such entry, the key in the bag
        // is not touched here.
        if (reply.has_surpluskey()) bag->addItemToBag(reply.surpluskey(), false);
        for (const VItem& item : reply.vitem()) bag->addItemToBag(item, false);
        for (const VGenSoul& soul : reply.gensoul()) GeneralManager::getInstance()->SetGenSoul(soul);
        // Sets the new total, not a difference. The check is needed because an absent number reads
        // as 0 in a protobuf message and would wipe out the gold shown.
        if (reply.has_surplusgold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.surplusgold());
    }
};

// Nothing is booked on the role or in the bag here, so a successful reset matters just to an open
// box screen, which takes its new counts from the reply.
class ResetCountBoxHandler : public HandlerOf<RespResetCountBoxMsg> {
    void handle(const RespResetCountBoxMsg& reply) override {
        switch (reply.status()) {
            case RespResetCountBoxMsg::RESET_SUCC:
                if (auto screen = findScreen<NewBoxLayer>()) screen->resetResp(reply);
                return;
            case RespResetCountBoxMsg::RESET_FAILD_TIME_FULL: return GameApi::SendError(1348);
            case RespResetCountBoxMsg::RESET_FAILD_UNNKNOW_ERROR: return GameApi::SendError(593);
        }
    }
};

// ---- Feedback

class BugFeedbackHandler : public HandlerOf<RespBugFeedbackMsg> {
    void handle(const RespBugFeedbackMsg& reply) override {
        // A failure leaves the form as it is, so the player's text is still there for another try.
        if (reply.status() != RespBugFeedbackMsg::SUCC) return GameApi::SendError(73);
        if (auto form = findScreen<NewFeedBackLayer>()) form->clearTextField();
        // The same call also brings the message of success, after the form has been emptied.
        GameApi::SendError(1029);
    }
};

}  // namespace

// Nothing here uses this object by name: it is constructed at static initialisation, and its type
// lists the handlers. A new handler has to be added to that list.
const Handlers<CityBoxOpenUIHandler, RecCityBoxHandler, ResetCountBoxHandler, BugFeedbackHandler>
    townHandlers;
