/*
 * Brings the server's ranking replies to the screens. Each handler first lets isRefused() report a
 * failure, then fills the rankings, opens a card or starts a duel. The screens are looked up when
 * the reply arrives, because the player may have closed them since asking; a chart or card whose
 * screen is gone is dropped silently.
 */
#include "arena/NewBattleLayer.h"
#include "arena/NewBillBoardLayer.h"
#include "arena/NewCommonBillBoardTipLayer.h"
#include "battle/StartBattle.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "msg/KqMSoloWithPlayerOnChart.pb.h"

using namespace engine;

namespace {

using Card = NewCommonBillBoardTipLayer;

NewBillBoardLayer* rankings() { return findScreen<NewBillBoardLayer>(); }

// Works for any reply that has status() and a SUCC value. True means that the error has been shown
// and the handler must stop.
template <class Reply>
bool isRefused(const Reply& reply) {
    if (reply.status() == Reply::SUCC) return false;
    GameApi::SendError(refusals::tryAgain);
    return true;
}

// A new card over the screen that asked; none when it has gone.
Card* openCard(Screen* over, Card::Kind kind) {
    if (!over) return nullptr;
    // A quick second request would otherwise stack its card on the first one.
    if (auto last = findScreen<Card>()) last->removeFromParent();
    Ref<Card> card = Card::create(kind);
    over->addChild(card, 4);
    // The local Ref ends here; the parent keeps the card alive, so the pointer is good only while
    // the card stays attached.
    return card;
}

class ViewChartHandler : public HandlerOf<RespViewChartMsg> {
    void handle(const RespViewChartMsg& reply) override {
        if (!isRefused(reply) && rankings()) rankings()->OnInitRankView(reply);
    }
};

class ViewChartPlayer : public HandlerOf<RespViewChartPlayerMsg> {
    void handle(const RespViewChartPlayerMsg& reply) override {
        if (isRefused(reply)) return;
        // The same reply answers the rankings and the arena. The rankings come first if both
        // screens exist, and their current chart decides whether the card offers a duel.
        if (rankings()) {
            const bool rival = rankings()->chart() == ViewChartType_Battle;
            openCard(rankings(), rival ? Card::RIVAL : Card::PLAYER)->changeAtheticOrLevel(reply);
        } else if (auto arena = findScreen<NewBattleLayer>()) {
            openCard(arena, Card::RIVAL)->changeAtheticOnly(reply);
        }
    }
};

class ViewCollectionGeneralChartPlayer : public HandlerOf<RespViewCollectGeneralPlayerMsg> {
    void handle(const RespViewCollectGeneralPlayerMsg& reply) override {
        if (isRefused(reply)) return;
        if (Card* card = openCard(rankings(), Card::COLLECTOR)) card->changeCollectGeneral(reply);
    }
};

class ViewGuildChartGuild : public HandlerOf<RespViewGuildChartGuildMsg> {
    void handle(const RespViewGuildChartGuildMsg& reply) override {
        if (isRefused(reply)) return;
        if (Card* card = openCard(rankings(), Card::GUILD)) {
            // Takes the guild pressed last in the rankings as the one this reply describes.
            card->changeGuildInfo(reply, rankings()->selectedGuild());
        }
    }
};

// The duel needs no open screen: the reply brings the generals and positions of both sides.
class SoloWithPlayerOnChartHandler : public HandlerOf<RespSoloWithPlayerOnChartMsg> {
    void handle(const RespSoloWithPlayerOnChartMsg& reply) override {
        if (isRefused(reply)) return;
        startBattle(BATTLE_DUEL, reply.ourgeninfolist(), reply.othergeninfolist(), reply.ourvgenposlist(),
                    reply.othervgenposlist());
    }
};

}  // namespace

const Handlers<ViewChartHandler, ViewChartPlayer, ViewCollectionGeneralChartPlayer, ViewGuildChartGuild,
               SoloWithPlayerOnChartHandler>
    rankingHandlers;
