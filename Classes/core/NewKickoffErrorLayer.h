#pragma once
#include "core/Screen.h"

// The account was logged in elsewhere, or a lost login can't be resumed: all that is left is to end the game.
class NewKickoffErrorLayer : public Screen {
  public:
    enum class Reason { elsewhere, expired };
    static void create(Reason reason = Reason::elsewhere);  // above whatever shows
    // When it is open, the scene that follows shows it too: nobody is logged out without a word.
    static void goAlong(engine::Node& nextScene);

    explicit NewKickoffErrorLayer(Reason reason);
    void OnCancel();
    void OnClose();

  private:
    Reason reason_;
};
