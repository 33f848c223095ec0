#pragma once
#include "core/Screen.h"

// The player's own role, with the ways to another head and another name.
class NewRoleLayer : public Screen {
  public:
    static engine::Ref<NewRoleLayer> create() { return engine::make<NewRoleLayer>(); }
    NewRoleLayer();
    void OnClose();
    void OnChangeHead();
    void OnChangeName();

  private:
    void BindData();
};
