#pragma once
#include "core/tips/TipLayer.h"

struct VItemData;

// What an item is, for all kinds but equipment.
class NewOtherItemTips : public TipLayer {
  public:
    static engine::Ref<NewOtherItemTips> create(const VItemData& item) {
        return engine::make<NewOtherItemTips>(item);
    }
    explicit NewOtherItemTips(const VItemData& item);
    void Stroke();  // outlines its texts
};
