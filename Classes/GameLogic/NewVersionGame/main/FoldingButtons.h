#pragma once
#include <vector>

#include "engine/ui/Layout.h"

// The row of feature buttons, which slides into its toggle and out again.
class FoldingButtons {
  public:
    explicit FoldingButtons(engine::Node* root);

    // Does nothing while the buttons are on their way.
    void OnBack();
    bool isIdle() const { return idle_; }
    bool isExpanded() const { return expanded_; }

  private:
    struct conBtnInfo {
        engine::Widget* widget;
        engine::Vec2 position;  // unfolded
    };
    void fold();
    void unfold();

    std::vector<conBtnInfo> buttons_;
    engine::Widget* toggle_;
    engine::Widget* arrow_;
    engine::Widget* background_;
    float openAngle_;  // of the arrow; folded it stands at 0
    bool expanded_ = true;
    bool idle_ = true;
};
