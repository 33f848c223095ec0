#pragma once
#include "shop/RefreshableShop.h"

class RespBuyShopItemMsg;
class RespOpenAthleticShopMsg;
class RespRefreshShopMsg;

// The shop of the arena: six offers for the points that ranks and battles earn.
class NewArenaShopLayer : public RefreshableShop {
  public:
    static engine::Ref<NewArenaShopLayer> create() { return engine::make<NewArenaShopLayer>(); }
    NewArenaShopLayer();
    void changeJiFenLabelColor();  // the points don't suffice
    void reconnected() override;

    // ---- Replies
    void InitMethod(const RespOpenAthleticShopMsg& reply);
    void initPerCostAndTime(const RespOpenAthleticShopMsg& reply);
    void refreshData(int nextFreshTime);
    void reFreshGoodsData(const RespRefreshShopMsg& reply);
    void afterBuyItemCallBack(const RespBuyShopItemMsg& reply);

  protected:
    int balance(int money) const override;

  private:
    void onBtnClose();
    void showPoints(int points);
    int points_ = 0;
};
