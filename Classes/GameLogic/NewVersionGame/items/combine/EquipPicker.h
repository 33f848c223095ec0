#pragma once
#include "core/Screen.h"

// The pieces of one kind that lie in the bag, with their levels; a tap chooses one by its position.
class EquipPicker : public Screen {
  public:
    EquipPicker(int itemId, int chosenPosition, engine::Handler<int> chosen);

  private:
    engine::Handler<int> chosen_;
};
