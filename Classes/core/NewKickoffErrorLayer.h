#pragma once
#include "core/Screen.h"

// The account was logged in elsewhere: all that is left is to end the game.
class NewKickoffErrorLayer : public Screen {
  public:
    static void create();  // above whatever shows

    NewKickoffErrorLayer();
    void OnCancel();
    void OnClose() { removeFromParent(); }
};
