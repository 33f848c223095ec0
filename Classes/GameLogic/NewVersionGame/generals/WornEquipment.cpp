/*
 * Answers what a general wears, what he could wear and what pieces and gems add, by joining the
 * server's items with the configuration tables. Nothing is stored here: each call looks the data
 * up again, and rows that are missing give an empty result or 0.
 */
#include "generals/WornEquipment.h"

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/ui/Layout.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace worn {

// The first match wins. The pointer leads into the general's own list, so it holds only while that
// list is unchanged.
const VItem* inSlot(const VSimpleGen& general, int slot) {
    constexpr int equipment = 1;
    for (const VItem& piece : general.wearitemlist()) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece.itemid());
        if (item && item->itemType == equipment && item->equipType == slot) return &piece;
    }
    return nullptr;
}

std::vector<VItem> candidates(int generalId, int slot) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    if (!general) return {};
    return GameBagManager::getIndance()->getEquiItemFromBag(slot, general->data4);
}

int value(const VItem& piece) {
    const GameBagManager* bag = GameBagManager::getIndance();
    const VItemData* item = bag->getOneVItemData(piece.itemid());
    if (!item) return 0;
    return bag->getPropertyValue(piece.equipment().stronglevel(), item->genType, item->equipType,
                                 item->quality);
}

int gemValue(int type, int level) {
    const GEM_ATTR* row = CLoadXml::GetXml()->GetGemAttr(level);
    // Type 1 reads column 0. Type 0 becomes -1 and, as an unsigned number, exceeds any size, so
    // the check below gives 0.
    const auto column = static_cast<size_t>(type - 1);
    return row && column < row->values.size() ? row->values[column] : 0;
}

std::string attribute(int kind, int value) {
    constexpr int names = 178;  // that of the first is the next one
    // Kind 1 reads string 179.
    return GameApi::GetString(names + kind) + "+" + std::to_string(value);
}

void showGems(Node* root, const VEquipment& piece) {
    constexpr int gemPlaces = 2, closed = 556, free = 557;
    for (int place = 1; place <= gemPlaces; ++place) {
        const std::string number = std::to_string(place);
        // With one hole, place 1 is open and place 2 is closed.
        const bool open = piece.hole() >= place;
        setVisible(root, "ImageView_lock" + number, !open);
        setText(root, "Label_GemAttrackAdd" + number, GameApi::GetString(open ? free : closed));
        const bool set = piece.gemlist_size() >= place;
        // The list counts from 0, the places from 1; the size is checked first because gemlist()
        // must not be asked beyond its end.
        const VGem* gem = set ? &piece.gemlist(place - 1) : nullptr;
        const VItemData* item = gem ? GameBagManager::getIndance()->getOneVItemData(gem->itemid()) : nullptr;
        setVisible(root, "ImageView_MosaicGemPic" + number, item);
        // Without a gem, or with one whose item is unknown, the text set above stays; otherwise
        // the gem's attribute replaces it.
        if (!item) continue;
        setPicture(root, "ImageView_MosaicGemPic" + number, itemIcon(*item));
        setText(root, "Label_GemAttrackAdd" + number,
                attribute(item->attrType, gemValue(gem->type(), gem->level())));
    }
}

}  // namespace worn
