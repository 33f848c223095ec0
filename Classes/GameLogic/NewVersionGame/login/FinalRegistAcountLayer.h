#pragma once
#include "login/AccountForm.h"

// Makes an account of the platform with a name and a password of the player's choice.
class FinalRegistAcountLayer : public AccountForm {
  public:
    FinalRegistAcountLayer();

  private:
    void OnRegistGame();
    void OnRegisterUrlCallback(const WebReply& reply);
    void OnClose();

    engine::EditBox *nameField_, *passwordField_;
};
