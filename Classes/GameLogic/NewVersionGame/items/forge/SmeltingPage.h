#pragma once
#include "engine/ui/Widget.h"

class Screen;
class VSimpleGen;

// The forge's page for smelting: the piece in a slot, what it becomes, and what that takes.
class SmeltingPage {
  public:
    SmeltingPage(Screen* screen, engine::Widget* page);
    void OnSmeltViewUpdata(const VSimpleGen* general, int slot);

    // The value that showed last, to tell what smelting has added.
    int shownValue() const { return shownValue_; }

  private:
    void OnCombind() const;
    void showNeedItemDetail(int position) const;

    Screen* screen_;
    engine::Widget* page_;
    int generalId_ = 0, slot_ = 0, itemId_ = 0;
    int shownValue_ = 0;
};
