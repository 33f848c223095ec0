/*
 * Fills the parts of an item cell from a definition, or empties them when there is none.
 * showHole() builds on showItem() for gem places, and showGrey() only tints the pictures.
 */
#include "items/ItemCell.h"

#include <algorithm>

#include "data/ItemRows.h"
#include "engine/ui/Layout.h"
#include "items/GameBagManager.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

std::string itemIcon(const VItemData& item) { return "ui/NewVersionUI/Item/" + item.icon; }

std::string itemFrame(const VItemData& item) {
    // There are five frames: quality 0 gets the first, 7 the fifth.
    return "ui/NewVersionUI/Common/EQuality" + std::to_string(std::clamp(item.quality, 1, 5)) + ".png";
}

void showItem(Widget* cell, const VItemData* item, std::string_view amount) {
    for (const char* part : {"ImageView_quality", "ImageView_photo"}) setVisible(cell, part, item);
    setVisible(cell, "Label_numhas", item && !amount.empty());
    if (!item) return;
    setPicture(cell, "ImageView_photo", itemIcon(*item));
    setPicture(cell, "ImageView_quality", itemFrame(*item));
    setText(cell, "Label_numhas", amount);
}

void showGrey(Widget* cell, bool grey) {
    // The default colour takes the grey away again, so a reused cell can go back to normal.
    const Color tint = grey ? Color{166, 166, 166} : Color{};
    for (const char* part : {"ImageView_quality", "ImageView_photo"}) {
        if (Widget* picture = widget(cell, part)) picture->setTint(tint);
    }
}

void showHole(Widget* cell, const VEquipment& piece, int hole) {
    const bool holdsGem = hole < piece.gemlist_size();
    showItem(cell, holdsGem ? GameBagManager::getIndance()->getOneVItemData(piece.gemlist(hole).itemid())
                            : nullptr);
    // With two holes drilled, places 0 and 1 are open and 2 is locked.
    setVisible(cell, "ImageView_lock", hole >= piece.hole());
}
