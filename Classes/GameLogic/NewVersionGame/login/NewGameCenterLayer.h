#pragma once
#include "login/LoginStep.h"

// The account centre: offers what can still be done with the player's account.
class NewGameCenterLayer : public LoginStep {
  public:
    NewGameCenterLayer();

  private:
    void layOutFor(int identity);
    void open(const char* button, Next form);
    void OnClose();
};
