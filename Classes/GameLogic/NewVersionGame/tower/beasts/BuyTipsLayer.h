/*
 * A small dialog that is given the beast, the buys left and the price, and keeps only the beast
 * for its request.
 */
#pragma once
#include "core/Screen.h"

// Offers one more battle with a beast today.
class BuyTipsLayer : public Screen {
  public:
    static constexpr int price = 50;
    static engine::Ref<BuyTipsLayer> create(int beastType, int buysLeft, int goldPrice) {
        return engine::make<BuyTipsLayer>(beastType, buysLeft, goldPrice);
    }
    BuyTipsLayer(int beastType, int buysLeft, int goldPrice);

  private:
    void onBtnConfirm();

    const int beastType_;
};
