#pragma once
#include "core/Screen.h"

// The client is too old for the server: all that is left is to end the game.
class NewVersionErrorLayer : public Screen {
  public:
    static void create();  // above whatever shows

    NewVersionErrorLayer();
    void OnOk();
};
