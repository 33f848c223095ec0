/*
 * Turns rows of two differently shaped tables into one Recipe, and answers whether the bag can
 * supply it. Ownership is counted anew on each call, so a Recipe may be kept while the bag
 * changes.
 */
#include "items/combine/Recipe.h"

#include <algorithm>

#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"

int ownedItems(int itemId) {
    const GameBagManager& bag = *GameBagManager::getIndance();
    return bag.countItemNumToBag(itemId, bag.isMaterial(itemId));
}

std::optional<Recipe> Recipe::find(CombindType type, int key) {
    const CLoadXml& tables = *CLoadXml::GetXml();
    if (type != combindEquip) {
        const COMBIND_GEM_TOOL* row = tables.GetCombindGemToolInfo(key);
        if (!row) return {};
        // A count below 1 in the table becomes 1, because callers divide by it.
        return Recipe{key, row->data3, std::max(row->data4, 1), row->data6, {}};
    }
    const COMBIND_EQUIP* row = tables.GetCombindEquipInfo(key);
    if (!row) return {};
    // Equipment takes a single piece, so count is fixed at 1 and the lesser items go into the
    // materials.
    Recipe recipe{key, row->data2, 1, row->data8, {}};
    for (const ItemCount& need : row->materials) {
        if (GameBagManager::getIndance()->isExistItemToData(need.itemId)) recipe.materials.push_back(need);
    }
    return recipe;
}

std::vector<int> Recipe::keys(CombindType type) {
    if (type == combindEquip) return CLoadXml::GetXml()->GetCombindEquipList();
    return CLoadXml::GetXml()->GetCombindGemToolList(type == combindGem);
}

bool Recipe::hasKeyItems() const { return ownedItems(key) >= count; }

// True for a recipe without materials.
bool Recipe::hasMaterials() const {
    return std::ranges::all_of(materials,
                               [](const ItemCount& need) { return ownedItems(need.itemId) >= need.num; });
}
