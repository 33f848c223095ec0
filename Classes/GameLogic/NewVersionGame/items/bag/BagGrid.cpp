/*
 * Shows either of two bags in one set of cells, spread over pages of 15. The pages are made at
 * once but stay empty; cells are loaded one after the other, each starting the next when it has
 * faded in, until the furthest page turned to is full. A cell's tag is its position, counted from
 * 1, and what it shows is read anew from the bag at each refresh. Changing the bag therefore
 * builds nothing, it only refreshes the cells with another source.
 */
#include "items/bag/BagGrid.h"

#include "core/GameApi.h"
#include "data/ItemRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Panel.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

namespace {

constexpr float cellAppears = 0.05f;
constexpr float roomForRing = 4;
constexpr int mostPages = 100;  // whatever size the server tells

GameBagManager& bag() { return *GameBagManager::getIndance(); }

}  // namespace

BagGrid::BagGrid(PageView* view, Handler<int> stack, Handler<> lock)
    : view_(view), stack_(std::move(stack)), lock_(std::move(lock)) {
    if (!view_) return;
    // A page that is only begun counts too: 40 cells give three pages, the last for ten.
    for (int page = 0; page < mostPages && page * cellsOnPage < bag().getMaxBagPosNum(); ++page) {
        auto panel = Panel::create(view_->size());
        panel->setName("panalBagItem_" + itostr(page));
        view_->addChild(panel);
    }
    fill();
}

// ---- Filling

void BagGrid::fill() {
    // The number of cells made is also the index of the next one, counted from 0: after 17 cells
    // the next goes to page 1, index 2, and gets position 18.
    const int page = filled_ / cellsOnPage, index = filled_ % cellsOnPage;
    // Tells turnedTo whether the chain still runs. Once false, nothing goes on loading until a
    // page turn starts it again.
    filling_ = page < pagesToFill_ && filled_ < bag().getMaxBagPosNum();
    Ref<Widget> cell = filling_ ? layouts::load("ui/NewVersionUI/NewBackpackItem.json") : Ref<Widget>();
    if (!cell) return;
    const Size size = cell->size();
    cell->setAnchor({0, 0});
    // Heights count from the bottom, so the row is turned round: index 7 lies in column 2 of the
    // middle row, index 0 in the top row at two cell heights.
    cell->setPosition(roomForRing + static_cast<float>(index % columns) * size.width,
                      roomForRing + static_cast<float>(rows - 1 - index / columns) * size.height);
    cell->setTag(++filled_);
    cell->setName("Item_" + itostr(filled_));
    cell->onClick(view_, [this](Widget* touched) {
        // Whether the cell is locked is asked at the touch, because cells may have been bought or
        // the bag changed since it was made.
        const int position = touched->tag();
        if (isLocked(position)) {
            lock_();
        } else {
            stack_(position);
        }
    });
    refreshCell(cell);
    view_->children()[static_cast<size_t>(page)]->addChild(cell);
    cell->run(sequence({fadeIn(cellAppears), call([this](Node*) { fill(); })}));
}

void BagGrid::turnedTo(int page) {
    pages_[materials_] = page;
    // The goal only grows. A jump to page 3 also fills the pages before it, in order, and a
    // running chain sees the new goal by itself; a second one beside it would load cells twice as
    // fast as meant.
    pagesToFill_ = std::max(pagesToFill_, page + 1);
    if (!filling_) fill();
}

// ---- What shows

void BagGrid::show(bool materials) {
    materials_ = materials;
    chosen_ = -1;
    if (view_) view_->scrollToPage(pages_[materials]);
    refresh();
}

void BagGrid::refresh() {
    for (int position = 1; position <= filled_; ++position) refreshCell(cellAt(position));
}

void BagGrid::choose(int position) {
    // The former choice and the new one are both drawn again, which moves the mark. For -1 there
    // is no cell, so that part is skipped.
    for (int changed : {std::exchange(chosen_, position), position}) {
        if (Widget* cell = cellAt(changed)) refreshCell(cell);
    }
}

void BagGrid::scrollToCell(int index) {
    if (view_ && index / cellsOnPage < pagesToFill_) view_->scrollToPage(index / cellsOnPage);
}

Widget* BagGrid::cellAt(int position) const {
    if (position < 1 || position > filled_) return nullptr;
    const auto page = static_cast<size_t>((position - 1) / cellsOnPage);
    return dynamic_cast<Widget*>(view_->children()[page]->childWithTag(position));
}

// Only the ordinary bag has locked cells; with 30 open ones the first locked position is 31.
bool BagGrid::isLocked(int position) const { return !materials_ && position > bag().getOpenBagPosNum(); }

void BagGrid::refreshCell(Widget* cell) const {
    const int position = cell->tag();
    const bool locked = isLocked(position);
    const VItem* stack = locked ? nullptr : bag().getOneItemToBag(position, materials_);
    const VItemData* item = stack ? bag().getOneVItemData(stack->itemid()) : nullptr;
    // An empty open cell takes no touch; a locked one does, since touching it offers more room.
    cell->setTouchEnabled(locked || item);
    setVisible(cell, "ImageView_LockBag", locked);
    for (const char* part : {"ImageView_ EQualityBg", "ImageView_equip"}) setVisible(cell, part, item);
    setVisible(cell, "ImageView_select", item && position == chosen_);
    setVisible(cell, "LabelAtlas_ItemNum", item && stack->num() > 1);
    if (!item) return;
    setPicture(cell, "ImageView_equip", itemIcon(*item));
    setPicture(cell, "ImageView_ EQualityBg", itemFrame(*item));
    setText(cell, "LabelAtlas_ItemNum", "x" + itostr(stack->num()));
}
