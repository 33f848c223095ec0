#pragma once
#include <string>

#include "core/tips/TipLayer.h"

class VItem;
struct VItemData;

// What a piece of equipment is: its value, who may wear it, its price. Shows items of other kinds as well.
class NewEquipTipLayer : public TipLayer {
  public:
    static engine::Ref<NewEquipTipLayer> create(const VItemData& item);
    // One that the player owns; none when its item doesn't exist.
    static engine::Ref<NewEquipTipLayer> create(const VItem& stack);
    NewEquipTipLayer(const VItemData& item, const std::string& value);
};
