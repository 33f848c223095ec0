#pragma once
#include <vector>

#include "activity/DailyScreen.h"
#include "items/Reward.h"

// The calendar of the month: every day that the player signs in gives the next day's reward. A missed day can
// be made up for, for gold, as long as the server allows.
class NewGameSingIn : public DailyScreen {
  public:
    static engine::Ref<NewGameSingIn> create() { return engine::make<NewGameSingIn>(); }
    static std::vector<Reward> rewardsOf(int day);  // in the order in which they are told
    static void popBox(int day);                    // tells what the day has given
    NewGameSingIn();

    void updateData(int attendenceTimes, int surplusTimes);
    void updateMonth(int month);
    void setButtonState(bool on);  // of today

    void onReceive_Today();
    void onReceive_Yesterday();
    void onShowView(engine::Widget* cell);
    void onClose();

  private:
    void initUIScrollView();
};
