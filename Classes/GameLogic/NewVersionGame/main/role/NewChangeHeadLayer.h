#pragma once
#include "login/RoleChangeScreen.h"
#include "main/role/RoleForm.h"

// The heads of all generals that the role owns; one of them becomes its own.
class NewChangeHeadLayer : public RoleForm, public RoleChangeScreen {
  public:
    static engine::Ref<NewChangeHeadLayer> create() { return engine::make<NewChangeHeadLayer>(); }
    NewChangeHeadLayer();
    void RespChange() override { OnClose(); }
    void OnClose();

  private:
    void InitList();
    void ReqChange(int generalId);
};
