#pragma once
#include "login/GameCenterForm.h"

// Gives a guest's account a name and a password of the player's choice.
class NewGameCenterBind : public GameCenterForm {
  public:
    NewGameCenterBind();

  private:
    void OnCommit() override;
    void accepted() override;

    engine::EditBox *nameField_, *passwordField_;
};
