#pragma once
#include "core/Screen.h"

class KongMingHelp;

// KongMing's cottage: who plays the zither there fights the waves of the day.
class NewKongMingHelpLayer : public Screen {
  public:
    static engine::Ref<NewKongMingHelpLayer> create() { return engine::make<NewKongMingHelpLayer>(); }
    NewKongMingHelpLayer();

  private:
    void OnClose();

    KongMingHelp* help_ = nullptr;
};
