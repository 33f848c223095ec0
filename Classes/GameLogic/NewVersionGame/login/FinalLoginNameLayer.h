#pragma once
#include "login/LoginStep.h"
#include "login/RandomNameScreen.h"

namespace engine {
class EditBox;
}

// The new role gets its name.
class FinalLoginNameLayer : public LoginStep, public RandomNameScreen {
  public:
    FinalLoginNameLayer();

    void RespGetRandomName(const std::string& name) override;
    void RespSelectRoleName();  // the server takes the name

  protected:
    void update(float seconds) override;

  private:
    void ReqGetRandomNameInit();  // the first proposal comes by itself
    void ReqGetRandomName();
    void OnEnterSure();
    void ReqSelectRoleName(const std::string& name);

    engine::EditBox* nameField_;
};
