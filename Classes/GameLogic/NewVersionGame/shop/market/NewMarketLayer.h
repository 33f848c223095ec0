#pragma once
#include "shop/RefreshableShop.h"

// The market of the town: six offers for gold, coin or guild contribution.
class NewMarketLayer : public RefreshableShop {
  public:
    static engine::Ref<NewMarketLayer> create() { return engine::make<NewMarketLayer>(); }
    NewMarketLayer();
    void refreshData(int nextFreshTime);
    void onBtnClose();
    void reconnected() override;

  protected:
    void entered() override;
};
