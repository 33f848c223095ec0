#pragma once
#include "core/Screen.h"

class KongMingHelp;

// KongMing's cottage: who plays the zither there fights the waves of the day. What it shows and does stands
// in KongMingHelp.
class NewKongMingHelpLayer : public Screen {
  public:
    static engine::Ref<NewKongMingHelpLayer> create() { return engine::make<NewKongMingHelpLayer>(); }
    NewKongMingHelpLayer();

    void reconnected() override;

  private:
    void OnClose();

    KongMingHelp* help_ = nullptr;
};
