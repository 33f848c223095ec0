/*
 * Receives the server's answers about the arena shop and passes them to the shop layer. A
 * successful opening creates that layer on top of the arena if it is not there yet; the other
 * replies change a shop that is already open and are otherwise dropped, except that a purchase is
 * booked in any case. Refusals become numbered messages, several of them shared with other screens
 * through the refusals namespace.
 */
#include "arena/NewArenaShopLayer.h"
#include "arena/NewBattleLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "msg/KqMAthleticShop.pb.h"

namespace {

using namespace refusals;
constexpr int pointsShort = 890;

NewArenaShopLayer* shop() { return findScreen<NewArenaShopLayer>(); }

class OpenAthleticShopHandler : public HandlerOf<RespOpenAthleticShopMsg> {
    void handle(const RespOpenAthleticShopMsg& reply) override {
        switch (reply.status()) {
            case RespOpenAthleticShopMsg::OPEN_SUCC: return show(reply);
            case RespOpenAthleticShopMsg::OPEN_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
            case RespOpenAthleticShopMsg::OPEN_FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }

    static void show(const RespOpenAthleticShopMsg& reply) {
        auto arena = findScreen<NewBattleLayer>();
        // The shop is a child of the arena screen, so a reply that comes after the arena was
        // closed has nowhere to go.
        if (!arena) return;
        // A shop that is already open is filled anew instead of being covered by a second one.
        // This happens after a reconnection, when the shop sends the opening request again. The
        // calls below find the layer by searching once more, so it must have been added before
        // them.
        if (!shop()) arena->addChild(NewArenaShopLayer::create(), 2);
        shop()->InitMethod(reply);
        shop()->initPerCostAndTime(reply);
    }
};

class AutoRefreshAthleticShopHandler : public HandlerOf<RespAutoRefreshShopMsg> {
    void handle(const RespAutoRefreshShopMsg& reply) override {
        // The player hasn't asked for this redraw, and its failures aren't told apart: they share
        // one message.
        if (reply.status() != RespAutoRefreshShopMsg::AUTO_REFRESH_SUCC)
            return GameApi::SendError(somethingWentWrong);
        if (!shop()) return;
        // The offers and the time of the next redraw come in one reply and are replaced together,
        // so the countdown belongs to the offers in sight.
        shop()->refreshShopItems(reply.vguildshopitemlist());
        shop()->refreshData(reply.nextfreshtime());
    }
};

class ConsumeRefreshAthleticShopHandler : public HandlerOf<RespRefreshShopMsg> {
    void handle(const RespRefreshShopMsg& reply) override {
        switch (reply.status()) {
            case RespRefreshShopMsg::REFRESH_SUCC:
                if (shop()) shop()->reFreshGoodsData(reply);
                return;
            case RespRefreshShopMsg::REFRESH_FAILED_ATHLETIC_POINT_NOT_ENOUGH:
                return GameApi::SendError(pointsShort);
            case RespRefreshShopMsg::REFRESH_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
            case RespRefreshShopMsg::REFRESH_FAILD_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }
};

class BuyAthleticShopItemHandler : public HandlerOf<RespBuyShopItemMsg> {
    void handle(const RespBuyShopItemMsg& reply) override {
        switch (reply.status()) {
            case RespBuyShopItemMsg::BUY_SUCC:
                // The purchase is booked before the shop is looked for, since the goods are the
                // player's even if he has closed it.
                takePurchase(reply);
                if (!shop()) return;
                // The points are updated first, so the shop's balance is already the new one when
                // the bought offer is replaced.
                shop()->afterBuyItemCallBack(reply);
                return shop()->refreshOneShopItem(reply.vguildshopitem());
            case RespBuyShopItemMsg::BUY_FAILED_NOITEM: return GameApi::SendError(120);
            case RespBuyShopItemMsg::BUY_FAILED_AREADY: return GameApi::SendError(367);
            case RespBuyShopItemMsg::BUY_FAILED_ATHLETIC_POINT_NOT_ENOUGH:
                return GameApi::SendError(pointsShort);
            case RespBuyShopItemMsg::BUY_FAILED_BAGFULL: return GameApi::SendError(339);
            case RespBuyShopItemMsg::BUY_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
            case RespBuyShopItemMsg::BUY_FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }
};

}  // namespace

const Handlers<OpenAthleticShopHandler, AutoRefreshAthleticShopHandler, ConsumeRefreshAthleticShopHandler,
               BuyAthleticShopItemHandler>
    arenaShopHandlers;
