/*
 * Declares a screen bound to one beast for its whole life, since the type is const, which also
 * overrides the reconnection hook.
 */
#pragma once
#include "core/Screen.h"

// The four difficulties of one beast.
class NewFourMatrixSelect : public Screen {
  public:
    NewFourMatrixSelect(int beastType, int maxDifficulty);
    void updateData();
    void reconnected() override;

  private:
    void fill(engine::Widget* panel, int difficulty, bool open);
    void onBtnDifficulty(int difficulty);
    void onBtnPlus();

    const int beastType_;
};
