#pragma once
#include "core/Screen.h"

// Music and sound on and off, and the ways to the notices and the feedback form.
class NewSettingLayer : public Screen {
  public:
    static engine::Ref<NewSettingLayer> create() { return engine::make<NewSettingLayer>(); }
    NewSettingLayer();
    // Makes room for a screen that opened from here, and comes back after it.
    void stepAside(bool aside);
    void OnClose();

  private:
    void switchMusic();
    void switchSound();
    void showSwitches();
    void onClickGameBulletin();
    void turnToFeedBackBoard();
};
