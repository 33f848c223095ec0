#pragma once
#include "login/GameCenterForm.h"

// Another password for the account.
class NewGameCenterPwd : public GameCenterForm {
  public:
    NewGameCenterPwd();

  private:
    void OnCommit() override;
    void accepted() override;

    engine::EditBox *oldField_, *newField_, *repeatField_;
};
