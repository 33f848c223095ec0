#pragma once
#include "login/LoginStep.h"

class WebReply;

// The door to the game: the chosen zone, the notices, and the way in.
class FinalLoginEnterLayer : public LoginStep {
  public:
    FinalLoginEnterLayer();

  private:
    void tellNewAccount();
    void OnSelect();
    void OnCloseForGameCenter();
    void OnEnter();
    void OnEnterGameUrlCallback(const WebReply& reply);
    void wait(bool waiting);  // for the way in; else the screen shows

    void requestNewGamePlacardData();
    void addPlacardItem();
};
