// The elder whom generals meet: who waits for him, and what he is thanked with.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "generals/GeneralManager.h"
#include "generals/NewMentoringLayer.h"
#include "items/GameBagManager.h"
#include "msg/KqMRandomEvent.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

using namespace refusals;
constexpr int elderIsGone = 924;

// Looked up at each use, as the popup may have been closed before a reply comes; none is then
// returned.
NewMentoringLayer* popup() { return findScreen<NewMentoringLayer>(); }

void openNext() {
    GamePlayer* player = GamePlayer::GetPlayer();
    // The last general has been dealt with, which ends the state that the pushed event began.
    if (player->MentoringEmpty()) return player->setMentoringState(false);
    auto next = NewMentoringLayer::create(player->getMentoringHeroIds());
    auto town = Town::getInstance();
    if (next && town) town->addChild(next, Town::featureZ);
}

// The general has his lesson.
void learn(const VSimpleGen& general, int lessons) {
    // The order matters: getBox works out the experience from the level the manager still holds.
    // Were the new general stored first, a level gained by this lesson could change the number
    // told. Callers have checked that there is a popup.
    popup()->getBox(lessons);
    popup()->removeFromParent();
    GeneralManager::getInstance()->SetSimpleGen(general);
}

// Also from a general who has had his lesson when its answer was lost: the popup has no other way out.
void leaveElder() {
    // The old popup goes before the next is added, so that popup() cannot find the wrong one.
    popup()->removeFromParent();
    openNext();
    GameApi::SendError(elderIsGone);
}

class IHandler470 : public HandlerOf<RespPushRandomEventMsg> {
    void handle(const RespPushRandomEventMsg& event) override {
        GamePlayer* player = GamePlayer::GetPlayer();
        player->setMentoringState(true);
        // A new event replaces the waiting generals instead of adding to them. No popup is opened
        // here.
        player->clearMentoring();
        for (const EventGeneral& general : event.eventgeneral())
            player->addMentoringHeroIds(general.generalid());
    }
};

class ThanksElderHandler : public HandlerOf<RespThanksElderMsg> {
    void handle(const RespThanksElderMsg& reply) override {
        using Reply = RespThanksElderMsg;
        // Told even when the popup is gone; an open one stays, so he can be thanked again.
        if (reply.status() == Reply::THANKS_FAILED_UNKNOW) return GameApi::SendError(somethingWentWrong);
        if (!popup()) return;
        // Whatever else failed, this popup is of no more use, and the next general gets his turn.
        if (reply.status() != Reply::THANKS_SUCC) return leaveElder();
        learn(reply.simplegen(), 1);
        openNext();
    }
};

class ThanksElderWineHandler : public HandlerOf<RespThanksForWineMsg> {
    void handle(const RespThanksForWineMsg& reply) override {
        using Reply = RespThanksForWineMsg;
        if (!popup()) return;
        switch (reply.status()) {
            case Reply::WINE_THANKS_SUCC: {
                // Thanks with wine count as two lessons, so a lesson of 500 is told as 1000.
                learn(reply.simplegen(), 2);
                // Without a remaining count in the reply the bag is left alone.
                if (!reply.has_surpluswines()) return openNext();
                GameBagManager* bag = GameBagManager::getIndance();
                const int wine = bag->getCanStackItemPos(reply.wineid());
                // The server's count is written as the new amount, not subtracted from the old
                // one.
                bag->setItemNumToBag(wine, reply.surpluswines(), bag->isMaterial(reply.wineid()));
                return openNext();
            }
            case Reply::WINE_THANKS_FAILED_NORANDOM:  // the others wait for the next visit to the campaign
                popup()->removeFromParent();
                return GameApi::SendError(elderIsGone);
            // The popup stays open beneath the offer, since the purchase reply needs it for the
            // lesson.
            case Reply::WINE_THANKS_FAILED_NOWINE: return popup()->addView();
            case Reply::WINE_THANKS_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::THANKS_FAILED_NO_THIS_GENERAL: return leaveElder();
        }
    }
};

class ThanksElderBuyWineHandler : public HandlerOf<RespThanksBuyWineMsg> {
    void handle(const RespThanksBuyWineMsg& reply) override {
        using Reply = RespThanksBuyWineMsg;
        switch (reply.status()) {
            case Reply::WINE_THANKS_SUCC:
                if (!popup()) return;
                learn(reply.simplegen(), 2);
                if (reply.has_surplusmoney())
                    GamePlayer::GetPlayer()->GetRole()->set_gold(reply.surplusmoney());
                return openNext();
            case Reply::WINE_THANKS_FAILED_NORANDOM:
            case Reply::THANKS_FAILED_NO_THIS_GENERAL:
                if (popup()) leaveElder();
                return;
            case Reply::WINE_THANKS_FAILED_NOWINE:  // because gold is short
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case Reply::WINE_THANKS_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
        }
    }
};

}  // namespace

const Handlers<IHandler470, ThanksElderHandler, ThanksElderWineHandler, ThanksElderBuyWineHandler>
    mentoringHandlers;
