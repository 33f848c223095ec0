#pragma once
#include <array>
#include <string>

#include "activity/DailyScreen.h"

class Active;
class ActiveReward;
class RespShowActiveReward;

// The daily routines: each done one gives points, and every ten points open a box. A routine leads to the
// feature in which it is done.
class NewRoutines : public DailyScreen {
  public:
    static constexpr int boxes = 4;

    static engine::Ref<NewRoutines> create() { return engine::make<NewRoutines>(); }
    static std::string getFinalString(const std::string& picture);  // task_buy.png: buy
    static int barPercent(int points);                              // the boxes stand at 25, 51, 77 and 100
    NewRoutines();

    // The first list builds the rows, later ones fill them anew.
    void refreshActivityList(const RespShowActiveReward& reply);
    void setActivePoint(int points);
    void setBtnEnabled(int box, bool enabled);  // off once it is taken

    void onBtnGet(engine::Widget* button);
    void onBtnNotReach(engine::Widget* button);
    void onRoutinesItem(engine::Widget* row);
    void onBtnClose();

  protected:
    void update(float seconds) override;

  private:
    void showActivityList(const Active& routine);
    void showReward(const ActiveReward& state);
    engine::Widget* boxButton(int box) const;
    int waitingBoxes() const;

    std::array<int, boxes> states_{};  // as the server tells them, by box
};
