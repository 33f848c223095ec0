#pragma once
#include "shop/RefreshableShop.h"

class RespOpenExquisteTowerShopMsg;
class RespRefreshExquisteTowerShopMsg;

// Six offers for the coins that the tower gives.
class NewTowerBoxShopLayer : public RefreshableShop {
  public:
    static engine::Ref<NewTowerBoxShopLayer> create() { return engine::make<NewTowerBoxShopLayer>(); }
    NewTowerBoxShopLayer();

    // ---- Replies. Until the first one there is nothing to see.
    void InitMethod(const RespOpenExquisteTowerShopMsg& reply);
    void initPerCostAndTime(const RespOpenExquisteTowerShopMsg& reply);
    void reFreshGoodsData(const RespRefreshExquisteTowerShopMsg& reply);
    void refreshData(int nextFreshTime) { showNextRefresh(nextFreshTime); }
    void setCoins(int coins);
    void reconnected() override;

  protected:
    int balance(int money) const override;

  private:
    void onBtnClose();

    int coins_ = 0;
};
