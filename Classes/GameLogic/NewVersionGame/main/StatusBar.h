#pragma once
#include "core/Screen.h"

// The town's lower edge: coin, gold, energy, friends and the settings.
class StatusBar : public Screen {
  public:
    static constexpr int shownZ = 2000;

    StatusBar();
    static engine::Ref<StatusBar> create() { return engine::make<StatusBar>(); }

    // Off: untouchable and below the screens of the town.
    void setStatusBarEnabledAndZOrder(bool enabled);
    engine::UiLayer* getStatusBarLayer() const { return ui(); }
    engine::Widget* getStatusBarWidget() const { return root(); }
};
