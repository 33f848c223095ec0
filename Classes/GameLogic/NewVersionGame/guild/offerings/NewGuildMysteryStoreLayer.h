#pragma once
#include "GameLogic/NewVersionGame/shop/RefreshableShop.h"

// The guild's store: six offers, mostly for contribution.
class NewGuildMysteryStoreLayer : public RefreshableShop {
  public:
    static engine::Ref<NewGuildMysteryStoreLayer> create() {
        return engine::make<NewGuildMysteryStoreLayer>();
    }
    NewGuildMysteryStoreLayer();
    void refreshData(int nextFreshTime) { showNextRefresh(nextFreshTime); }
    void onBtnClose();

  protected:
    void closed() override;
};
