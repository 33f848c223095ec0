#pragma once
#include "core/Screen.h"

// The way to the account centre as a button of its own, over whatever stands in the login.
class FinalLoginCenterInletLayer : public Screen {
  public:
    FinalLoginCenterInletLayer();

  private:
    void OnGameCenter();
};
