#pragma once
#include "login/GameCenterForm.h"

// Who the player is, for the platform.
class NewGameCenterData : public GameCenterForm {
  public:
    NewGameCenterData();

  private:
    void OnCommit() override;
    void accepted() override;

    engine::EditBox *mailField_, *phoneField_, *nameField_, *cardField_;
};
