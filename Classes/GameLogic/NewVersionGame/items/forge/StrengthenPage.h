#pragma once
#include "engine/ui/Widget.h"

class VSimpleGen;

// The forge's page for strengthening: what the piece in a slot adds now and at its next level, and what one
// level and all that can be paid cost.
class StrengthenPage {
  public:
    StrengthenPage(engine::Object* screen, engine::Widget* page);
    void OnStrongViewUpdata(const VSimpleGen* general, int slot);

  private:
    void OnStrong(bool severalLevels) const;

    engine::Widget* page_;
    int generalId_ = 0, slot_ = 0;
};
