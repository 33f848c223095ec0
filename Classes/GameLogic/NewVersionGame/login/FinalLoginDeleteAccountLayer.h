#pragma once
#include "core/Screen.h"

// Asks before a remembered account is forgotten.
class FinalLoginDeleteAccountLayer : public Screen {
  public:
    explicit FinalLoginDeleteAccountLayer(std::string_view account);

  protected:
    void closed() override;

  private:
    void OnOk();
    void OnClose();
};
