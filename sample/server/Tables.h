#pragma once
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"

// The game's tables, read from the sample pack the way the game reads them, so that both sides agree.
namespace server {

void readTables(const std::string& pack);

inline CLoadXml& tables() { return *CLoadXml::GetXml(); }
// Rows that the game keeps in stores of its own. Keys without a row give nullptr.
const VItemData* itemRow(int id);
const Monster* monsterRow(int id);
int equipmentValue(const VItemData& item, int strengthenLevel);

int setting(const std::string& name);  // a number of the settings table
// What a cell "ID_COUNT,…" lists: items, or souls by general. Nothing for "0".
std::vector<ItemCount> goodsIn(const std::string& cell);

}  // namespace server
