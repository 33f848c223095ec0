#pragma once
#include <vector>

#include "battle/campaign/NewGameSweepData.h"
#include "core/Screen.h"
#include "engine/ui/ScrollView.h"

// What a sweep has brought: a row for every battle, told one thing after another, and a stamp at the end.
// Only then it can be closed; a touch brings all that is left at once.
class NewGameSweep : public Screen {
  public:
    static engine::Ref<Screen> create();  // or what comes before a sweep, as the data says
    NewGameSweep();

  protected:
    void closed() override;

  private:
    struct Step {
        engine::Node* widget;
        float scale, wait;
    };
    struct Row {
        engine::Widget* widget;
        std::vector<Step> steps;
    };
    void addRow(const NewGameSweepData::Sweep& sweep);
    void showNext();
    void scrollOn();
    bool hurry();  // false: there is nothing left to tell
    void finish();
    void OnClose();

    engine::ScrollView* list_ = nullptr;
    engine::Widget* end_ = nullptr;
    std::vector<Row> rows_;
    size_t row_ = 0, step_ = 0;
};
