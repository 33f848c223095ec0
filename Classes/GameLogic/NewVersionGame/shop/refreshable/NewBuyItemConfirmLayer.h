#pragma once
#include "core/Screen.h"
#include "GameLogic/NewVersionGame/shop/ShopFamily.h"

// Asks in one line whether an offer shall be bought: price, money, goods.
class NewBuyItemConfirmLayer : public Screen {
  public:
    static engine::Ref<NewBuyItemConfirmLayer> create(RefreshType shop, int offerId) {
        return engine::make<NewBuyItemConfirmLayer>(shop, offerId);
    }
    NewBuyItemConfirmLayer(RefreshType shop, int offerId);

  private:
    void createNoticeLayer(const ShopGoods& offer);
};
