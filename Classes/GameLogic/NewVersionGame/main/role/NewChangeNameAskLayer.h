/*
 * Keeps the name given to InitName until OnOk sends it; the server's reply and update, which
 * compares it with the role's name, both end in OnClose.
 */
#pragma once
#include "login/RoleChangeScreen.h"
#include "main/role/RoleForm.h"

// Asks once more before the new name is paid for.
class NewChangeNameAskLayer : public RoleForm, public RoleChangeScreen {
  public:
    static engine::Ref<NewChangeNameAskLayer> create() { return engine::make<NewChangeNameAskLayer>(); }
    NewChangeNameAskLayer();
    void InitName(const std::string& name) { name_ = name; }
    void OnOk();
    void OnClose();
    void RespChange() override { OnClose(); }

  protected:
    void update(float seconds) override;

  private:
    std::string name_;
};
