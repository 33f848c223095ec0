#pragma once
#include "core/Screen.h"
#include "shop/ShopFamily.h"

// What an offer is, how much of it the role has, and the button that buys it.
class ShopBuyTip : public Screen {
  public:
    ShopBuyTip(RefreshType shop, int offerId, const ShopGoods& offer, bool payable);
    void onItemBuy();

  private:
    const RefreshType shop_;
    const int offerId_;
};
