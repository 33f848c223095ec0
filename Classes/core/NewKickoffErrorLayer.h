#pragma once
#include "core/Screen.h"

// The account was logged in elsewhere: all that is left is to end the game.
class NewKickoffErrorLayer : public Screen {
  public:
    static void create();  // above whatever shows
    // When it is open, the scene that follows shows it too: nobody is logged out without a word.
    static void goAlong(engine::Node& nextScene);

    NewKickoffErrorLayer();
    void OnCancel();
    void OnClose() { removeFromParent(); }
};
