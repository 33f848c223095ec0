#pragma once
#include "core/Screen.h"

// What the four boxes of the tower hold.
class NewTowerBoxReview : public Screen {
  public:
    static engine::Ref<NewTowerBoxReview> create() { return engine::make<NewTowerBoxReview>(); }
    NewTowerBoxReview();

  private:
    void fill(engine::Widget* entry, int box);
    void OnClose();
};
