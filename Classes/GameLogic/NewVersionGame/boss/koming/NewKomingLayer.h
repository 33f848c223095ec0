#pragma once
#include "core/Screen.h"

// Pages to turn; so far KongMing's cottage alone.
class NewKomingLayer : public Screen {
  public:
    static engine::Ref<NewKomingLayer> create() { return engine::make<NewKomingLayer>(); }
    NewKomingLayer();

  private:
    void OnClose();
};
