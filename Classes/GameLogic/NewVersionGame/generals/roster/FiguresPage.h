#pragma once
#include "generals/roster/SidePage.h"

// The general's portrait and his figures: what he has by himself, and what equipment and training add.
class FiguresPage : public SidePage {
  public:
    explicit FiguresPage(const VGenInfo& general);
    void showInfo(const VGenInfo& general) override;
};
