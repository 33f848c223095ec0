/*
 * Shows a list of any length with few widgets: the inner area has the height of all rows, but only
 * those near the visible part exist. show() sets the count and the way to fill a row, then
 * makeRows() runs again and again, drops rows that have gone far and clones the model for new
 * ones. A row that comes back is a new clone, so its state has to come from the fill function.
 */
#include "core/widgets/LongList.h"

#include <algorithm>

#include "core/widgets/ScrollMark.h"
#include "engine/ui/Layout.h"

using namespace engine;

LongList::LongList(Widget* root, std::string_view view, std::string_view layout, std::string_view mark)
    : view_(dynamic_cast<ScrollView*>(widget(root, view))),
      mark_(mark.empty() ? nullptr : widget(root, mark)),
      model_(layouts::load(layout)) {
    if (!view_) return;
    // The view calls back into this object, which must therefore stay where it is while the view
    // runs.
    view_->every("rows", 0, [this] { makeRows(); });
}

void LongList::show(int count, Fill fill) {
    if (!view_ || !model_) return;
    // Old rows go even if their numbers stay, since the new fill may show something else in them.
    for (const auto& [number, row] : rows_) row->removeFromParent();
    rows_.clear();
    count_ = count;
    fill_ = std::move(fill);
    view_->setInnerSize({view_->size().width, model_->size().height * static_cast<float>(count)});
    view_->scrollToTop();
    followScrolling(view_, mark_);
    makeRows();
}

void LongList::makeRows() {
    // show() sets a count only when both view and model are there, so neither is null below.
    if (count_ == 0) return;
    const float height = model_->size().height, inner = view_->innerSize().height;
    const float viewHeight = view_->size().height;
    const float above = inner - viewHeight + view_->innerPosition().y;  // what is scrolled out at the top
    // Half a view more on either side, for lists that roll fast.
    const int first = std::max(static_cast<int>((above - viewHeight / 2) / height), 0);
    // With rows of 100, a view of 400 and 1000 scrolled out above, rows 8 to 16 exist, of which 10
    // to 13 fill the view.
    const int last = std::min(static_cast<int>((above + viewHeight * 1.5f) / height), count_ - 1);

    std::erase_if(rows_, [&](const auto& entry) {
        const auto& [number, row] = entry;
        // A pressed row stays until it is let go, so that the touch doesn't lose its widget.
        const bool isFar = (number < first || number > last) && !row->isPressed();
        if (isFar) row->removeFromParent();
        return isFar;
    });
    for (int number = first; number <= last; ++number) {
        if (rows_.contains(number)) continue;
        Ref<Widget> row = model_->clone();
        row->setAnchor({0, 0});
        // Heights count from the bottom, row 0 is at the top: of 20 rows of 100 it stands at 2000
        // - 100 = 1900.
        row->setPosition(0, inner - height * static_cast<float>(number + 1));
        fill_(row, number);
        view_->addChild(row);
        rows_[number] = row;
    }
}
