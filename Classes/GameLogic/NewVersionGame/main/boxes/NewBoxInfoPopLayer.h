#pragma once
#include "core/tips/TipLayer.h"

// What a box of the daily routines holds.
class NewBoxInfoPopLayer : public TipLayer {
  public:
    static engine::Ref<NewBoxInfoPopLayer> create() { return engine::make<NewBoxInfoPopLayer>(); }
    NewBoxInfoPopLayer();
    void changePopLayerInfo(int boxId);
};
