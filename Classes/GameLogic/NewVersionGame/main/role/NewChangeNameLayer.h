#pragma once
#include "login/RandomNameScreen.h"
#include "main/role/RoleForm.h"

namespace engine {
class EditBox;
}

// Where the role gets another name, typed or proposed by the server.
class NewChangeNameLayer : public RoleForm, public RandomNameScreen {
  public:
    static engine::Ref<NewChangeNameLayer> create() { return engine::make<NewChangeNameLayer>(); }
    NewChangeNameLayer();
    void OnRandom();
    void RespGetRandomName(const std::string& name) override;
    void OnOk();
    void OnClose();

  private:
    engine::EditBox* nameField_ = nullptr;
};
