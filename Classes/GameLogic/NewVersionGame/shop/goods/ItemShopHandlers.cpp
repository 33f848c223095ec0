// The item shop: what it offers, and purchases.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "items/GameBagManager.h"
#include "msg/KqMItemBuy.pb.h"
#include "msg/KqMPushShopItems.pb.h"
#include "shop/goods/NewPropPopLayer.h"
#include "vo/KqVRole.pb.h"

namespace {

// Answers a purchase from NewPropPopLayer. Both kinds of success go through bought, which closes
// the popup; refusals leave it open.
class BuyShopItemHandler : public HandlerOf<RespItemBuyMsg> {
    void handle(const RespItemBuyMsg& reply) override {
        switch (reply.status()) {
            case RespItemBuyMsg::SUCC:
                // Only this status puts the item into the bag. With SUCC_SEND_TO_MAIL it travels
                // by mail, and adding it here would show an item that the bag doesn't have.
                GameBagManager::getIndance()->addItemToBag(reply.item(), false);
                return bought(reply, 1015);
            case RespItemBuyMsg::SUCC_SEND_TO_MAIL: return bought(reply, 1012);
            case RespItemBuyMsg::FAILED_GOLD_NOT_ENOUGH:
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespItemBuyMsg::FAILED_NOT_EXIST: return GameApi::SendError(1014);
        }
    }

    static void bought(const RespItemBuyMsg& reply, int text) {
        GameApi::SendError(text);
        // The server's total replaces the role's gold, and only if it was sent; nothing is
        // subtracted on this side.
        if (reply.has_gold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.gold());
        if (auto popup = findScreen<NewPropPopLayer>()) popup->OnClose();
    }
};

// Replaces the offers that the player object holds.
class IHandler272 : public HandlerOf<PushShopItemsMsg> {
    void handle(const PushShopItemsMsg& push) override {
        GamePlayer* player = GamePlayer::GetPlayer();
        // Both maps are emptied first, so offers missing from the push disappear, and a push
        // without offers leaves both empty.
        player->GetShopItemSpecialMap().clear();
        player->GetShopItemHotSaleMap().clear();
        for (const VShopItem& offer : push.shopitems()) {
            if (offer.cate() == VShopItem::HOT_SALE) {
                player->SetShopItemToHotSaleMap(offer);
            } else {
                // Takes every category other than HOT_SALE, including ones added later.
                player->SetShopItemToSpecialMap(offer);
            }
        }
    }
};

}  // namespace

const Handlers<BuyShopItemHandler, IHandler272> itemShopHandlers;
