#pragma once
#include "core/Screen.h"

class RespBuyEnerygInfo;

// Sells energy for gold.
class NewEnargyErrorLayer : public Screen {
  public:
    static engine::Ref<NewEnargyErrorLayer> create() { return engine::make<NewEnargyErrorLayer>(); }
    NewEnargyErrorLayer();
    void RespInfo(const RespBuyEnerygInfo& reply);
    void OnOk();
    void OnClose();
};
