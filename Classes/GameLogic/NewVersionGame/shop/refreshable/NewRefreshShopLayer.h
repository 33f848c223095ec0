#pragma once
#include "core/Screen.h"
#include "shop/ShopFamily.h"

// Asks whether the player pays for a redraw of a shop's offers.
class NewRefreshShopLayer : public Screen {
  public:
    static engine::Ref<NewRefreshShopLayer> create(int price, RefreshType shop, ConsumeType money) {
        return engine::make<NewRefreshShopLayer>(price, shop, money);
    }
    NewRefreshShopLayer(int price, RefreshType shop, ConsumeType money);
    void onBtnConfirm();

  private:
    const RefreshType shop_;
};
