#pragma once
#include <functional>
#include <map>
#include <string_view>

#include "engine/ui/ScrollView.h"

// A list that may be thousands of rows long: only those near the view exist. All have one layout.
class LongList {
  public:
    // `view` and `mark`, which goes along beside it, are names below `root`.
    LongList(engine::Widget* root, std::string_view view, std::string_view layout,
             std::string_view mark = {});

    // `fill` writes the row with that number, counted from 0 at the top, whenever it comes into view. The
    // list goes back to its top.
    using Fill = std::function<void(engine::Widget* row, int number)>;
    void show(int count, Fill fill);
    int count() const { return count_; }

  private:
    void makeRows();

    engine::ScrollView* view_;
    engine::Widget* mark_;
    engine::Ref<engine::Widget> model_;
    Fill fill_;
    std::map<int, engine::Widget*> rows_;
    int count_ = 0;
};
