#pragma once
#include "core/Screen.h"

// Keys are short: offers to pay gold for the missing ones and open the box.
class NewBoxNeedKeyLayer : public Screen {
  public:
    static engine::Ref<NewBoxNeedKeyLayer> create() { return engine::make<NewBoxNeedKeyLayer>(); }
    NewBoxNeedKeyLayer();
    void initData(int keyCost, int keyCount);
    void OnBuy();
};
