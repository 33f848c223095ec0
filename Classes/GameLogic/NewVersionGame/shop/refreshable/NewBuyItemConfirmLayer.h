#pragma once
#include "core/Screen.h"
#include "shop/ShopFamily.h"

// The shops as this popup numbers them.
enum BuyType : int { BUY_GUILD_STORE, BUY_MARKET, BUY_ARENA_SHOP, BUY_TOWER_SHOP };

// Asks in one line whether an offer shall be bought: price, money, goods.
class NewBuyItemConfirmLayer : public Screen {
  public:
    static engine::Ref<NewBuyItemConfirmLayer> create(int offerId, BuyType shop) {
        return engine::make<NewBuyItemConfirmLayer>(offerId, shop);
    }
    NewBuyItemConfirmLayer(int offerId, BuyType shop);
    void onBtnConfirm();

  private:
    void createNoticeLayer(const ShopGoods& offer);

    const int offerId_;
    const BuyType shop_;
};
