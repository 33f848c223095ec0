/*
 * Shows a list of items as rows while reusing the widgets of the previous show. The show template
 * sets the old rows aside in earlier_, take moves back or clones one row per item, and arrange
 * removes what is left and places the rest. The three must run in that order.
 */
#include "core/widgets/RowList.h"

#include <algorithm>

#include "engine/scene/Action.h"
#include "engine/ui/Layout.h"

using namespace engine;

RowList::RowList(ScrollView* view, std::string_view layout, float slideSeconds)
    : view_(view), slideSeconds_(slideSeconds), model_(layouts::load(layout)) {
    if (view_) clip(view_, view_->z());
}

Widget* RowList::take(const std::string& name) {
    // Taking a row out of earlier_ lets a second item of the same name get the next such row or a
    // new clone.
    auto row = std::ranges::find(earlier_, name, &Node::name);
    if (row != earlier_.end()) {
        rows_.push_back(*row);
        earlier_.erase(row);
    } else {
        Ref<Widget> added = model_->clone();
        added->setName(name);
        added->setVisible(false);  // until it has its place
        view_->addChild(added);
        rows_.push_back(added);
    }
    return rows_.back();
}

void RowList::arrange() {
    for (Widget* row : earlier_) row->removeFromParent();
    earlier_.clear();

    const float rowHeight = model_->size().height, oldHeight = view_->innerSize().height;
    view_->setInnerSize({view_->size().width, rowHeight * static_cast<float>(rows_.size())});
    const float height = view_->innerSize().height;
    Vec2 place{0, height};
    for (Widget* row : rows_) {
        place.y -= rowHeight;
        // A slide still under way would go on towards its old place.
        row->stopActions();
        if (row->isVisible()) {
            // Places count from the bottom: growing from 300 to 400 lifts a row by 100.
            row->setPosition(row->position() + Vec2{0, height - oldHeight});  // the same way from the top
            if (row->position() != place) row->run(moveTo(slideSeconds_, place));
        } else {
            row->setPosition(place);
            row->setVisible(true);
        }
    }
}
