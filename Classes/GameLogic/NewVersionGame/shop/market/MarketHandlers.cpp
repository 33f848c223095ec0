/*
 * Applies the market's replies to the player's stores and to the market screen. The reply to
 * opening brings up the screen and fills it; the others update it if it is open and otherwise
 * leave it closed. Gold, coin and contribution arrive as new totals and are stored before the
 * screen is touched, so a purchase counts even after the market has been closed.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "msg/KqMMarket.pb.h"
#include "shop/market/NewMarketLayer.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

// Null while the market is closed; replies that arrive then still change the stores.
NewMarketLayer* openMarket() { return findScreen<NewMarketLayer>(); }

// The one reply that carries the price of a redraw, so that price stays as set here through later
// refreshes.
class OpenMarketHandler : public HandlerOf<RespMarketInfoMsg> {
    void handle(const RespMarketInfoMsg& reply) override {
        if (reply.status() != RespMarketInfoMsg::OPEN_SUCC) return GameApi::SendError(somethingWentWrong);
        auto market = Town::open<NewMarketLayer>();
        if (!market) return;
        market->setRedrawPrice(reply.freshconsume());
        market->refreshData(reply.nextfreshtime());
        market->refreshShopItems(reply.vguildshopitemlist());
    }
};

// The offers have changed by the clock, so the time of the next change comes along with them.
class AutoRefreshMarketHandler : public HandlerOf<RespAutoRefreshMarketMsg> {
    void handle(const RespAutoRefreshMarketMsg& reply) override {
        if (reply.status() != RespAutoRefreshMarketMsg::AUTO_REFRESH_SUCC) {
            return GameApi::SendError(somethingWentWrong);
        }
        if (auto market = openMarket()) {
            market->refreshShopItems(reply.vguildshopitemlist());
            market->refreshData(reply.nextfreshtime());
        }
    }
};

// The player has redrawn the offers. The reply's offers replace the old ones, but the time of the
// next automatic change is left as it was.
class RefreshMarketHandler : public HandlerOf<RespRefreshMarketMsg> {
    void handle(const RespRefreshMarketMsg& reply) override {
        switch (reply.status()) {
            case RespRefreshMarketMsg::REFRESH_SUCC:
                // An absent field would read as 0 and wipe out the gold.
                if (reply.has_surplusgold())
                    GamePlayer::GetPlayer()->GetRole()->set_gold(reply.surplusgold());
                if (auto market = openMarket()) market->refreshShopItems(reply.vguildshopitemlist());
                return;
            case RespRefreshMarketMsg::REFRESH_FAILED_GOLD_NOTENOUGH:
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespRefreshMarketMsg::REFRESH_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
        }
    }
};

// A success goes to take; each refusal ends in a message, a tip of the town or both. Too little
// gold gives both, too little coin just the tip, and without a town the tips are left out.
class BuyMarketItemHandler : public HandlerOf<RespBuyMarketItemMsg> {
    void handle(const RespBuyMarketItemMsg& reply) override {
        Town* town = Town::getInstance();
        switch (reply.status()) {
            case RespBuyMarketItemMsg::BUY_SUCC: return take(reply);
            case RespBuyMarketItemMsg::BUY_FAILED_NOITEM: return GameApi::SendError(324);
            case RespBuyMarketItemMsg::BUY_FAILED_AREADY: return GameApi::SendError(691);
            case RespBuyMarketItemMsg::BUY_FAILED_JUNGONG_NOTENOUGH: return GameApi::SendError(690);
            case RespBuyMarketItemMsg::BUY_FAILED_GOLD_NOTENOUGH:
                GameApi::SendError(512);
                if (town) town->OnPrivilegeTip();
                return;
            case RespBuyMarketItemMsg::BUY_FAILED_COIN_NOTENOUGH:
                if (town) town->OnTreasureTip();
                return;
            case RespBuyMarketItemMsg::BUY_FAILED_BAGFULL: return GameApi::SendError(1300);
            case RespBuyMarketItemMsg::BUY_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
        }
    }

    // The goods come first, then what is left of the money, then the message, and last the one
    // offer on the screen. The other offers are not redrawn.
    static void take(const RespBuyMarketItemMsg& reply) {
        takePurchase(reply);
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        if (reply.has_surpluscoin()) role->set_coin(reply.surpluscoin());
        if (reply.has_surplusgold()) role->set_gold(reply.surplusgold());
        // Servers need not fill it for what was paid otherwise.
        const auto offer = shopFamily(REFRESH_MARKET).goods(reply.vguildshopitem().itemid());
        // The offer is looked up by its id to learn what it was paid with. For one bought with
        // gold, surpluscontribute is ignored even if present; stored, it could replace the guild's
        // real contribution by an unfilled 0. An offer that is not found leaves the contribution
        // alone too.
        if (offer && offer->money == CONSUME_CONTRIBUTION && reply.has_surpluscontribute()) {
            GamePlayer::GetPlayer()->GetGuild()->set_contribute(reply.surpluscontribute());
        }
        GameApi::SendError(511);
        if (auto market = openMarket()) market->refreshOneShopItem(reply.vguildshopitem());
    }
};

}  // namespace

// The handlers are named nowhere else, so a new one must be listed here too.
const Handlers<OpenMarketHandler, AutoRefreshMarketHandler, RefreshMarketHandler, BuyMarketItemHandler>
    marketHandlers;
