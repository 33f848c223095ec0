#pragma once
#include <optional>
#include <vector>

#include "data/Column.h"

enum CombindType { combindEquip, combindGem, combindTool };

// How lesser items become a better one: so many of the key item, or one strengthened piece and materials.
struct Recipe {
    static std::optional<Recipe> find(CombindType type, int key);
    static std::vector<int> keys(CombindType type);

    bool hasKeyItems() const;
    bool hasMaterials() const;

    int key = 0;
    int result = 0;
    int count = 1;  // of the key item, for one result
    int cost = 0;
    std::vector<ItemCount> materials;
};

int ownedItems(int itemId);  // in the bag where items of its kind lie
