/*
 * Chooses and builds the tip for an item, from its definition in GameBagManager. Asked by id, it
 * uses the definition alone; asked with a stack, equipment also passes on its own data. The result
 * may be an empty Ref, so callers have to test it.
 */
#include "items/GameTipsManager.h"

#include "core/tips/NewOtherItemTips.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"
#include "items/NewEquipTipLayer.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

GameTipsManager* GameTipsManager::getTipsManager() {
    static GameTipsManager manager;
    return &manager;
}

Ref<NewEquipTipLayer> GameTipsManager::getItemTipsLayer(int itemId) {
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(itemId);
    return item ? NewEquipTipLayer::create(*item) : Ref<NewEquipTipLayer>();
}

Ref<TipLayer> GameTipsManager::getGenItemsTipsLayer(const VItem& stack) {
    enum Type { equipment = 1, gem = 2, specialUse = 4, other = 5, giftBox = 6 };
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(stack.itemid());
    // A missing definition becomes type 0 and ends in the default, so the cases below can rely on
    // item.
    switch (item ? item->itemType : 0) {
        case equipment: return NewEquipTipLayer::create(stack);
        case gem:
        case specialUse:
        case other:
        case giftBox: return NewOtherItemTips::create(*item);
        default: return {};
    }
}
