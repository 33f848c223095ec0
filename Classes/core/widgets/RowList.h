#pragma once
#include <string>
#include <vector>

#include "engine/ui/ScrollView.h"

// Rows of one layout, below each other. Shown again, a row that stays slides to its new place, one that is
// gone leaves, and what is new appears where it belongs.
class RowList {
  public:
    RowList(engine::ScrollView* view, std::string_view layout, float slideSeconds = 0.1f);

    // `name` gives the name of an item's row, `fill` writes the item into the row. Several items may have the
    // same name.
    template <class Items, class Name, class Fill>
    void show(const Items& items, Name name, Fill fill) {
        if (!view_ || !model_) return;
        earlier_.swap(rows_);
        for (const auto& item : items) {
            engine::Widget* row = take(name(item));
            fill(row, item);
        }
        arrange();
    }
    const std::vector<engine::Widget*>& rows() const { return rows_; }

  private:
    engine::Widget* take(const std::string& name);
    void arrange();

    engine::ScrollView* view_;
    float slideSeconds_;
    engine::Ref<engine::Widget> model_;
    std::vector<engine::Widget*> rows_, earlier_;
};
