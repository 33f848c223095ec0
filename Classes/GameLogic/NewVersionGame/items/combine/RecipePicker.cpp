/*
 * Lists the recipes of one type on pages and reports the chosen key once the player confirms.
 * initItemsSelectView builds the pages from nothing, at the start and whenever the filter changes.
 * A tap on a cell only moves the mark and key_; OnSelectFinalItem hands key_ to the caller. Cells
 * carry their recipe's key as tag, which links the tap, the mark and the choice.
 */
#include "items/combine/RecipePicker.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/ItemRows.h"
#include "engine/ui/CheckBox.h"
#include "engine/ui/Label.h"
#include "engine/ui/PageView.h"
#include "engine/ui/Panel.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"

using namespace engine;

namespace {
constexpr int columns = 5, cellsOnPage = 2 * columns;
}

RecipePicker::RecipePicker(CombindType type, int chosenKey, bool& onlyUsable, Handler<int> chosen)
    : Screen("NewItemSelectPanel"),
      type_(type),
      key_(chosenKey),
      onlyUsable_(onlyUsable),
      chosen_(std::move(chosen)) {
    load("ui/NewVersionUI/NewItemSelectPanel.json");
    onClick("Button_ClosePicker", &RecipePicker::close);
    onClick("Button_ok", &RecipePicker::OnSelectFinalItem);
    pages_ = widget<PageView>("PageView_options");
    if (pages_) pages_->onPage(this, [this](PageView*, int) { showPageMarks(); });
    if (auto filter = widget<CheckBox>("CheckBox_onlyUsable")) {
        filter->setChecked(onlyUsable_);
        filter->onChange(this, [this](CheckBox*, bool checked) {
            GameApi::playEffect(Sound::click);
            onlyUsable_ = checked;
            // The former choice may not be on the new list; 0 makes initItemsSelectView pick the
            // first usable recipe.
            key_ = 0;
            initItemsSelectView();
        });
    }
    initItemsSelectView();
    popUp(Outside::closes);
}

void RecipePicker::initItemsSelectView() {
    if (!pages_) return;
    std::vector<Recipe> recipes;
    for (int key : Recipe::keys(type_)) {
        // Each key that Recipe::keys lists must have a row, since the result is dereferenced
        // untested.
        const Recipe recipe = *Recipe::find(type_, key);
        if (!onlyUsable_ || recipe.hasKeyItems()) recipes.push_back(recipe);
    }
    // With no usable recipe the key stays 0.
    if (key_ == 0) {
        const auto usable = std::ranges::find_if(recipes, &Recipe::hasKeyItems);
        if (usable != recipes.end()) key_ = usable->key;
    }

    pages_->removeAllChildren();
    int chosenPage = 0;
    for (size_t index = 0; index < recipes.size(); ++index) {
        const int cellIndex = static_cast<int>(index) % cellsOnPage;
        // Every tenth cell begins a new page: index 12 becomes cell 2 of the second page.
        if (cellIndex == 0) pages_->addChild(Panel::create(pages_->size()));
        Ref<Widget> cell = makeCell(recipes[index]);
        if (!cell) return;
        // Heights count from the bottom, so rows are taken off the page's height: cell 7 is in
        // column 2 of the second row, two cell heights below the top.
        cell->setPosition(
            static_cast<float>(cellIndex % columns) * cell->size().width,
            pages_->size().height - static_cast<float>(cellIndex / columns + 1) * cell->size().height);
        pages_->children().back()->addChild(cell);
        if (recipes[index].key == key_) chosenPage = pages_->pageCount() - 1;
    }
    setVisible("Label_noRecipe", recipes.empty());
    // Works on finished cells, so it has to follow the loop.
    setItemsSelectMarkPos(key_);
    pages_->scrollToPage(chosenPage, 0);
    showPageMarks();
}

// Gives null if the layout can't be loaded. If the result has no item data, the cell comes back
// without tag or tap handler.
Ref<Widget> RecipePicker::makeCell(const Recipe& recipe) {
    Ref<Widget> cell = layouts::load("ui/NewVersionUI/RecipeCell.json");
    const VItemData* result = GameBagManager::getIndance()->getOneVItemData(recipe.result);
    if (!cell || !result) return cell;
    const bool isUsable = recipe.hasKeyItems();
    cell->setName("Recipe_" + itostr(recipe.key));
    cell->setTag(recipe.key);
    // A recipe lacking key items can be seen but not chosen.
    cell->setTouchEnabled(isUsable);
    showItem(cell, result);
    showGrey(cell, !isUsable);
    engine::setText(cell, "Label_name", result->name);
    if (auto name = cell->find<Label>("Label_name"); name && isUsable) {
        name->setColor(QualityInkColor(result->quality));
    }
    cell->onClick(this, [this](Widget* touched) {
        GameApi::playEffect(Sound::click);
        setItemsSelectMarkPos(touched->tag());
    });
    return cell;
}

// Visits the cells on all pages, so the mark on the former choice goes out even when that lies on
// another page.
void RecipePicker::setItemsSelectMarkPos(int key) {
    key_ = key;
    for (const auto& page : pages_->children()) {
        for (const auto& cell : page->children()) {
            engine::setVisible(cell, "ImageView_selectMark", cell->tag() == key);
        }
    }
}

// Shows up to ten marks, centred, and none for a single page. With three pages and a width of 600
// the first is at (600 - 60) / 2 = 270, the others at 300 and 330.
void RecipePicker::showPageMarks() {
    constexpr int marks = 10;
    constexpr float apart = 30;
    const int shown = std::min(pages_->pageCount(), marks);
    for (int mark = 0; mark < marks; ++mark) {
        const std::string name = "ImageView_pageMark" + itostr(mark);
        setPicture(name, mark == pages_->page() ? "ui/NewVersionUI/Common/New_Page1.png"
                                                : "ui/NewVersionUI/Common/New_Page2.png");
        setVisible(name, mark < shown && shown > 1);
        if (Widget* dot = widget(name)) {
            const float x = (root()->size().width - apart * static_cast<float>(shown - 1)) / 2;
            dot->setPosition(x + apart * static_cast<float>(mark), dot->position().y);
        }
    }
}

// The key may be 0 when nothing could be chosen. chosen_ is used after close(), so this object has
// to live until the call returns.
void RecipePicker::OnSelectFinalItem() {
    GameApi::playEffect(Sound::click);
    close();
    chosen_(key_);
}
