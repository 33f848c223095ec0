#pragma once
#include "core/Screen.h"
#include "main/FinalMainLayer.h"

// A popup on which something of the role is changed. The role's own screen stands before and after it.
class RoleForm : public Screen {
  protected:
    explicit RoleForm(std::string name) : Screen(std::move(name)) {}

    void closeToRole() {
        returns_ = true;
        close();
    }
    void closed() override {
        if (auto town = FinalMainLayer::getInstance(); town && returns_) town->OnRoleInfo();
        Screen::closed();
    }

  private:
    bool returns_ = false;
};
