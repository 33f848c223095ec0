#pragma once
#include <string>
#include <string_view>

#include "engine/ui/Widget.h"

class VEquipment;
struct VItemData;

std::string itemIcon(const VItemData& item);
std::string itemFrame(const VItemData& item);  // by its quality

// What stands in a cell of the layout ItemCell.json.
void showItem(engine::Widget* cell, const VItemData* item, std::string_view amount = {});  // none: empty
void showGrey(engine::Widget* cell, bool grey);
// A place for a gem in a piece of equipment, counted from 0: locked until its hole is drilled.
void showHole(engine::Widget* cell, const VEquipment& piece, int hole);
