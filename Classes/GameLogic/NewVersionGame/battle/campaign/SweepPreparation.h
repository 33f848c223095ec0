#pragma once
#include "core/Screen.h"

// Before a sweep: who holds the stage, what an attempt costs and how many are left.
class SweepPreparation : public Screen {
  public:
    SweepPreparation();
    void addBagTip();  // sweeps in spite of a full bag when the player agrees

  protected:
    void closed() override;

  private:
    // Not without attempts.
    template <class Action>
    void onAction(std::string_view button, Action action);
    void requestSweep(bool many, bool despiteFullBag = false);

    bool sweepsMany_ = false;
};
