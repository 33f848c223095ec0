#pragma once
#include "engine/ui/PageView.h"

// The cells of a bag on pages. A page is filled cell by cell when the player first turns to it.
class BagGrid {
  public:
    // The view's owner gets the touches: of a stack its position, of a locked cell nothing.
    BagGrid(engine::PageView* view, engine::Handler<int> stack, engine::Handler<> lock);

    void show(bool materials);  // each bag remembers its page
    void refresh();             // after the bag has changed
    void choose(int position);  // -1 for none
    void scrollToCell(int index);

    int pageCount() const { return view_ ? view_->pageCount() : 0; }
    int page() const { return view_ ? view_->page() : 0; }
    void turnedTo(int page);

  private:
    void fill();
    void refreshCell(engine::Widget* cell) const;
    bool isLocked(int position) const;
    engine::Widget* cellAt(int position) const;

    static constexpr int columns = 5, rows = 3, cellsOnPage = columns * rows;
    engine::PageView* view_;
    engine::Handler<int> stack_;
    engine::Handler<> lock_;
    int pagesToFill_ = 1, filled_ = 0;
    int pages_[2] = {0, 0};
    int chosen_ = -1;
    bool materials_ = false, filling_ = false;
};
