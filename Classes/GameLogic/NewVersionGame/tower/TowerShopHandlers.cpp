/*
 * Answers the server's replies for the tower's shop: its opening, its timed and paid refreshes,
 * and purchases. Each handler looks at the status first, turns a failure into a message number,
 * and hands a success to the shop screen if that is still open. The handlers keep no state of
 * their own; the goods, the coins and the time of the next refresh are passed straight to the
 * screen.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "msg/KqMExquisteTowerShop.pb.h"
#include "tower/NewTowerBoxShopLayer.h"

namespace {

using namespace refusals;
// Shared by the paid refresh and the purchase, so that both report a lack of coins in the same
// way.
constexpr int tooFewCoins = 893;

// Null once the shop is closed, which can happen while a request is under way. It is therefore
// looked up anew for each reply.
NewTowerBoxShopLayer* openShop() { return findScreen<NewTowerBoxShopLayer>(); }

class OpenExquisiteTowerShopHandler : public HandlerOf<RespOpenExquisteTowerShopMsg> {
    void handle(const RespOpenExquisteTowerShopMsg& reply) override {
        using Reply = RespOpenExquisteTowerShopMsg;
        // The screen is expected to be there before its goods arrive. This handler fills it and
        // never creates it.
        auto shop = openShop();
        if (reply.status() != Reply::OPEN_SUCC) {
            // An empty shop would be left on the screen otherwise. The message below appears
            // whether or not the shop was still open.
            if (shop) shop->removeFromParent();  // it has nothing to sell
            return GameApi::SendError(reply.status() == Reply::OPEN_FAILED_LEVEL_LIMIT ? levelTooLow
                                                                                       : tryAgain);
        }
        if (!shop) return;
        shop->InitMethod(reply);
        shop->initPerCostAndTime(reply);
    }
};

class AutoRefreshExquisiteShopHandler : public HandlerOf<RespAutoRefreshExquisteTowerShopMsg> {
    void handle(const RespAutoRefreshExquisteTowerShopMsg& reply) override {
        if (reply.status() != RespAutoRefreshExquisteTowerShopMsg::AUTO_REFRESH_SUCC) {
            return GameApi::SendError(somethingWentWrong);
        }
        // The new goods and the time of the next refresh belong together, so both are updated or,
        // with the shop closed, both are dropped.
        if (auto shop = openShop()) {
            shop->refreshShopItems(reply.vguildshopitemlist());
            shop->refreshData(reply.nextfreshtime());
        }
    }
};

class ConsumeRefreshExquisiteTowerShopHandler : public HandlerOf<RespRefreshExquisteTowerShopMsg> {
    void handle(const RespRefreshExquisteTowerShopMsg& reply) override {
        using Reply = RespRefreshExquisteTowerShopMsg;
        switch (reply.status()) {
            case Reply::REFRESH_SUCC:
                // A success shows no message; the changed goods are the only sign of it.
                if (auto shop = openShop()) shop->reFreshGoodsData(reply);
                return;
            case Reply::REFRESH_FAILED_EXQUISITE_COIN_NOT_ENOUGH: return GameApi::SendError(tooFewCoins);
            case Reply::REFRESH_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
            case Reply::REFRESH_FAILD_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }
};

class BuyExquisiteTowerShopItemHandler : public HandlerOf<RespBuyExquisteTowerShopItemMsg> {
    void handle(const RespBuyExquisteTowerShopItemMsg& reply) override {
        using Reply = RespBuyExquisteTowerShopItemMsg;
        switch (reply.status()) {
            case Reply::BUY_SUCC:
                // Runs before the shop is looked up, so what was bought is taken even when the
                // player has closed the screen.
                takePurchase(reply);
                if (auto shop = openShop()) {
                    // The coin count is optional in the reply. Without this test a missing field
                    // would put its default value in place of the amount shown.
                    if (reply.has_curexquisitecoin()) shop->setCoins(reply.curexquisitecoin());
                    // Only the item that was bought is replaced; the rest of the goods stay as
                    // they are.
                    shop->refreshOneShopItem(reply.vguildshopitem());
                }
                return;
            case Reply::BUY_FAILED_NOITEM: return GameApi::SendError(120);
            case Reply::BUY_FAILED_AREADY: return GameApi::SendError(367);
            case Reply::BUY_FAILED_EXQUISITE_COIN_NOT_ENOUGH: return GameApi::SendError(tooFewCoins);
            case Reply::BUY_FAILED_BAGFULL: return GameApi::SendError(339);
            case Reply::BUY_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
            case Reply::BUY_FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
        }
    }
};

}  // namespace

// A new shop handler must be added to this list as well as defined above.
const Handlers<OpenExquisiteTowerShopHandler, AutoRefreshExquisiteShopHandler,
               ConsumeRefreshExquisiteTowerShopHandler, BuyExquisiteTowerShopItemHandler>
    towerShopHandlers;
