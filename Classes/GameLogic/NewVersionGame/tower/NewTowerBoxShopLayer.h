#pragma once
#include "GameLogic/NewVersionGame/shop/RefreshableShop.h"

// Six offers for the coins that the tower gives.
class NewTowerBoxShopLayer : public RefreshableShop {
  public:
    static engine::Ref<NewTowerBoxShopLayer> create() { return engine::make<NewTowerBoxShopLayer>(); }
    NewTowerBoxShopLayer();
    void initPerCostAndTime(int freshConsume, int nextFreshTime);
    void refreshData(int nextFreshTime) { showNextRefresh(nextFreshTime); }
    void setCoins(int coins);

  protected:
    int balance(int money) const override;

  private:
    void onBtnClose();

    int coins_ = 0;
};
