/*
 * Works out how high a piece may be strengthened and how many levels a purse pays for.
 */
#include "items/forge/ForgeCosts.h"

#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"

int strengthenLimit(const VItemData& item) {
    return item.maxStrongLevel > 0 ? item.maxStrongLevel
                                   : GameBagManager::getIndance()->GetEquipStrongMaxLv();
}

// With 250 coins at level 3, prices of 100, 120 and 150 give two levels for 220. When the first
// level is already too dear, cost holds its price and payable is false. With level at highest the
// loop never runs, so levels and cost stay 0 and payable stays true.
Strengthening Strengthening::upTo(int highest, int level, int coin) {
    Strengthening all;
    for (int next = level + 1; next <= highest; ++next) {
        const int cost = CLoadXml::GetXml()->GetEquipStrongMoney(next);
        // Comparing with what is left of the purse keeps the sum within coin. A price of 0 or less
        // also ends the run.
        if (cost <= 0 || cost > coin - all.cost) {
            all.payable = all.levels > 0;
            if (!all.payable) all.cost = cost;
            break;
        }
        all.cost += cost;
        ++all.levels;
    }
    return all;
}
