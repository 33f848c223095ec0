#pragma once
#include "shop/RefreshableShop.h"

// The guild's store: six offers, mostly for contribution.
class NewGuildMysteryStoreLayer : public RefreshableShop {
  public:
    static engine::Ref<NewGuildMysteryStoreLayer> create() {
        return engine::make<NewGuildMysteryStoreLayer>();
    }
    NewGuildMysteryStoreLayer();
    void refreshData(int contribution, int nextFreshTime);  // -1: the contribution has not changed
    void onItemInfo(int tag);                               // id * 10, and 1 for an item, 2 for souls
    void reconnected() override;
    void onBtnClose();

  protected:
    void closed() override;
};
