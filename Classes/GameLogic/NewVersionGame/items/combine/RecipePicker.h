#pragma once

#include "core/Screen.h"
#include "items/combine/Recipe.h"

namespace engine {
class PageView;
}

// All recipes of a kind on pages, by what they make. Those whose key item is short are grey, or left out.
class RecipePicker : public Screen {
  public:
    // The filter is the opener's: it is as it was at the next opening.
    RecipePicker(CombindType type, int chosenKey, bool& onlyUsable, engine::Handler<int> chosen);

  private:
    void initItemsSelectView();
    engine::Ref<engine::Widget> makeCell(const Recipe& recipe);
    void setItemsSelectMarkPos(int key);
    void showPageMarks();
    void OnSelectFinalItem();

    CombindType type_;
    int key_;
    bool& onlyUsable_;
    engine::Handler<int> chosen_;
    engine::PageView* pages_ = nullptr;
};
