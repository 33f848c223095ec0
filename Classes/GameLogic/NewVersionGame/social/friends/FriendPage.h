#pragma once
#include "core/GameApi.h"
#include "core/Screen.h"

// A page beside the list of friends, one at a time. NewFriendLayer::updateChildNode shows it.
class FriendPage : public Screen {
  public:
    void onBtnClose() {
        GameApi::playEffect(Sound::closing);
        removeFromParent();
    }

  protected:
    FriendPage(const char* name, std::string_view layout) : Screen(name) {
        load(layout, Margins::open);
        onClick("Button_Close", &FriendPage::onBtnClose);
    }
};
