#pragma once
#include "GameLogic/NewVersionGame/shop/RefreshableShop.h"

// The shop of the arena: six offers for the points that ranks and battles earn.
class NewArenaShopLayer : public RefreshableShop {
  public:
    static engine::Ref<NewArenaShopLayer> create() { return engine::make<NewArenaShopLayer>(); }
    NewArenaShopLayer();
    void refreshData(int nextFreshTime);
    void showRefreshPrice(int points);
    void showPoints(int points);
    void changeJiFenLabelColor();  // the points don't suffice

  protected:
    int balance(int money) const override;

  private:
    void onBtnClose();
    int points_ = 0;
};
