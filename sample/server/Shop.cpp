/*
 * Turns table rows into goods and picks what a shelf offers. A draw keeps its offers until the
 * next time in the refresh table, and drawWhenDue replaces them once that has passed.
 */
#include "Shop.h"

#include <ctime>

#include "Clock.h"
#include "data/ShopRows.h"
#include "Feature.h"

namespace server {

std::optional<Goods> goodsOf(const MysteryStoreTable* row) {
    if (!row) return {};
    return Goods{row->kind, row->itemId, row->count, row->currency, row->price};
}

std::optional<Goods> goodsOf(const ArenaShop* row) {
    if (!row) return {};
    std::vector<int> goods, price;
    CLoadXml::intParseUnderlineInt(row->data4, goods);
    CLoadXml::intParseUnderlineInt(row->data5, price);
    return Goods{goods.at(0), goods.at(1), goods.at(2), price.at(0), price.at(1)};
}

void Shelf::draw(Table table) {
    std::mt19937& random = server::chance();
    std::vector<int> ids;
    // The ids are tried from 1 until one has no goods, so a gap would end the list.
    for (int id = 1; table(id); ++id) ids.push_back(id);
    std::ranges::shuffle(ids, random);
    ids.resize(std::min<size_t>(ids.size(), 6));
    offers_.clear();
    for (int id : ids) {
        VGuildShopItem& offer = offers_.emplace_back();
        offer.set_itemid(id);
        offer.set_isselled(false);
    }
    drawnUntil_ = nextDraw();
}

void Shelf::drawWhenDue(Table table) {
    if (now() >= drawnUntil_) draw(table);
}

int Shelf::nextDraw() {
    const auto second = static_cast<time_t>(now());
    // At 22:00, with times of 9:00 and 18:00, today gives nothing later, and the second round
    // finds 9:00 tomorrow.
    for (int day = 0;; ++day) {
        for (const auto& [slot, row] : tables().GetStoreRefreshTime()) {
            std::tm parts{};
            localtime_r(&second, &parts);
            std::sscanf(row.data2.c_str(), "%d:%d:%d", &parts.tm_hour, &parts.tm_min, &parts.tm_sec);
            // mktime carries a day past the end of the month into the next one.
            parts.tm_mday += day;
            if (time_t time = mktime(&parts); time > second) return static_cast<int>(time);
        }
    }
}

}  // namespace server
