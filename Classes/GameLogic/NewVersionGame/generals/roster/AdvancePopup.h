#pragma once
#include "core/Screen.h"

struct GenAdvanced;

// What the next rank of a general costs.
class AdvancePopup : public Screen {
  public:
    // A text says why when there is no next rank, or not yet.
    static void tryOpen(engine::Node* parent, int generalId);

    AdvancePopup(int generalId, const GenAdvanced& cost);

    void reconnected() override { removeFromParent(); }  // what it says may have been paid

  private:
    void OnAdvancedConfirm();
    void OnCloseAdvanced();
    void OnGetAdvanceLvSprite();

    int generalId_;
    int gift_;  // the item that it costs; a beast gives it
};
