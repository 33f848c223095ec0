/*
 * Builds one entry for each box of the tower, with its floor and up to three of its contents, all
 * taken from the config table. Everything is filled in the constructor, so no reply from the
 * server is needed.
 */
#include "tower/NewTowerBoxReview.h"

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/ui/ScrollView.h"
#include "items/HeldTip.h"
#include "tower/TowerBoard.h"

using namespace engine;

NewTowerBoxReview::NewTowerBoxReview() : Screen("NewTowerBoxReview") {
    load("ui/NewVersionUI/NewTowerBoxReview.json");
    onClick("Button_Close", &NewTowerBoxReview::OnClose);
    if (auto list = widget<ScrollView>("ScrollView_List")) {
        // Boxes count from 1, as in the table and in the entry names. If the entry layout can't be
        // loaded the loop ends, since the same file would fail for the other boxes too.
        for (int box = 1; box <= tower::boxes; ++box) {
            Ref<Widget> entry = layouts::load("ui/NewVersionUI/NewTowerBoxReviewItem.json");
            if (!entry) break;
            entry->setName("NewTowerBoxReviewItem_" + itostr(box));
            fill(entry, box);
            list->addChild(entry);
        }
        list->layOut();
        list->scrollToTop();
        clip(list, 3);
    }
    popUp();
}

void NewTowerBoxReview::fill(Widget* entry, int box) {
    engine::setPicture(
        entry, "ImageView_Floor",
        "ui/NewVersionUI/Common/new_linglongta_cengshu_" + itostr(box * tower::floorsABox) + ".png");
    const TowerBoxReview* row = CLoadXml::GetXml()->GetTowerBoxReview(box);
    // Items come first and souls are appended. A box without a row is read as "0" in both columns.
    std::vector<Reward> contents = Reward::list(Reward::item, row ? row->data3 : "0");
    for (const Reward& souls : Reward::list(Reward::souls, row ? row->data4 : "0")) contents.push_back(souls);
    // There are three panels. Two contents fill the first two and hide the third; of two items and
    // two souls the last soul is not shown.
    for (size_t i = 0; i < 3; ++i) {
        Widget* panel = engine::widget(entry, "Panel_" + itostr(static_cast<int>(i) + 1));
        if (!panel) continue;
        panel->setVisible(i < contents.size());
        if (i >= contents.size()) continue;
        contents[i].showIn(panel);
        showTipWhileHeld(this, panel, contents[i]);
    }
}

void NewTowerBoxReview::OnClose() { dismiss(); }
