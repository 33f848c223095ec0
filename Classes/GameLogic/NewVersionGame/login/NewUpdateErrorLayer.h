#pragma once
#include "core/Screen.h"

// Why the check or the update failed. Both can be tried again; without the update the game can go on.
class NewUpdateErrorLayer : public Screen {
  public:
    enum class ErrorFrom { check, update };
    NewUpdateErrorLayer(std::string_view message, ErrorFrom origin);

  private:
    void onReConnect();
    void onGoOn();
};
