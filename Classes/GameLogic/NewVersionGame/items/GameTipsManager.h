#pragma once
#include "core/tips/TipLayer.h"

class NewEquipTipLayer;
class VItem;

// The tips that explain items. To be added to a screen; none for an item that doesn't exist.
class GameTipsManager {
  public:
    static GameTipsManager* getTipsManager();

    // What an item is, wherever one is offered or won.
    engine::Ref<NewEquipTipLayer> getItemTipsLayer(int itemId);
    // What the player owns: equipment with its own value. Materials have no tip.
    engine::Ref<TipLayer> getGenItemsTipsLayer(const VItem& stack);
};
