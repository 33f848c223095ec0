/*
 * Fills the stores of items, monsters and equipment values while the tables load, and answers
 * lookups from them. readTables has to run first; before it the stores are empty, and lookups give
 * nullptr or 0.
 */
#include "Tables.h"

#include "data/BattleRows.h"
#include "data/ItemRows.h"
#include "engine/files/Files.h"

namespace server {
namespace {

std::map<int, VItemData> items;
std::map<int, Monster> monsters;
std::map<std::pair<int, int>, AddPropertyData> equipmentValues;  // by general type and level

template <class Row>
const Row* find(const std::map<int, Row>& rows, int id) {
    auto found = rows.find(id);
    return found == rows.end() ? nullptr : &found->second;
}

}  // namespace

void readTables(const std::string& pack) {
    engine::files::setSearchPaths({pack + "/"});
    // The receivers are given before LoadTablesXml, so that they are in place when the rows are
    // read.
    tables().sendRowsTo<VItemData>([](const VItemData& row) { items[row.itemId] = row; });
    tables().sendRowsTo<Monster>([](const Monster& row) { monsters[row.data1] = row; });
    tables().sendPropertyRowsTo([](const AddPropertyData& row, int generalType) {
        equipmentValues[{generalType, row.level}] = row;
    });
    tables().LoadTablesXml();
}

const VItemData* itemRow(int id) { return find(items, id); }
const Monster* monsterRow(int id) { return find(monsters, id); }

int equipmentValue(const VItemData& item, int strengthenLevel) {
    auto row = equipmentValues.find({item.genType, strengthenLevel});
    // The qualities of a type stand side by side, five to a type: type 2 with quality 3 is column
    // 7. A negative column turns into a huge one when cast, so the range test below catches it
    // too.
    size_t column = static_cast<size_t>(5 * (item.equipType - 1) + item.quality - 1);
    return row == equipmentValues.end() || column >= row->second.values.size() ? 0
                                                                               : row->second.values[column];
}

int setting(const std::string& name) { return std::atoi(tables().GetGlobalVariablesConfigt(name).c_str()); }

std::vector<ItemCount> goodsIn(const std::string& cell) {
    std::vector<ItemCount> goods;
    CLoadXml::GetItemFromString(cell, goods);
    return goods;
}

}  // namespace server
