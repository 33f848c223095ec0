#pragma once
#include <vector>

#include "core/Screen.h"

class VSimpleGen;
class VTraining;

// What the general has reached in that hall; none when he does not train there.
const VTraining* trainingOf(const VSimpleGen& general, int hallType);
// What it costs to go on from a row of the training table: as many levels as the purse allows, but the first
// in any case.
int costOfLevels(int trainingId, int levels, int coin);

// One hall and one general: his level there, what the next one brings and costs, and the buttons for it.
class TrainingPanel : public Screen {
  public:
    static constexpr const char* screenName = "FTrainingLevelUpPanel";

    TrainingPanel(int generalId, int hallType);
    void playEffect();  // he has risen

  protected:
    void update(float seconds) override;

  private:
    void showHall();
    void OnLevelUp(bool several);
    void turnTo(int step);  // -1 or 1: another hall
    void showNumbers(const VSimpleGen& general, const VTraining& training);

    int generalId_;
    std::vector<int> halls_;  // where the general trains
    size_t at_ = 0;
    int shownCoin_ = 0, shownChanges_ = 0;
};
