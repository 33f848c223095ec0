#pragma once
#include "core/Screen.h"

class StatusBar;

// The town: the screen that all others open on.
class FinalMainLayer : public Screen {
  public:
    FinalMainLayer();
    static engine::Ref<FinalMainLayer> create() { return engine::make<FinalMainLayer>(); }
    static FinalMainLayer* getInstance();  // the open one, or none

    engine::UiLayer* GetMainUILayer() const { return ui(); }
    StatusBar* statusBar() const { return statusBar_; }

  private:
    StatusBar* statusBar_ = nullptr;
};
