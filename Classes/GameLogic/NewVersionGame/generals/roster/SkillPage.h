#pragma once
#include <memory>

#include "generals/roster/SidePage.h"

class VGenInfo;

// The general's skill, and raising it for coin: a level for each tap, or one after another while the button
// is held.
class SkillPage : public SidePage {
  public:
    explicit SkillPage(const VGenInfo& general);
    ~SkillPage() override;
    void showInfo(const VGenInfo& general) override;
    // What the general gained since the button was pressed, for the tip stack.
    std::string gained() const;

  protected:
    void update(float seconds) override;

  private:
    int level() const;
    int cost(int level) const;  // of the next one; 0 at the top
    void showPrice();
    void OnSkillLevelUp(engine::TouchEvent event);
    void OnLevelUp();

    std::unique_ptr<VGenInfo> general_;
    int pressedAt_ = 0;  // the level when the button was last touched
    int shownCoin_ = -1;
};
