#pragma once
#include "activity/DailyScreen.h"

class KongMingHelp;

// KongMing's cottage: who plays the zither there fights the waves of the day. What it shows and does stands
// in KongMingHelp.
class NewKongMingHelpLayer : public DailyScreen {
  public:
    static engine::Ref<NewKongMingHelpLayer> create() { return engine::make<NewKongMingHelpLayer>(); }
    NewKongMingHelpLayer();

  private:
    void OnClose();

    KongMingHelp* help_ = nullptr;
};
