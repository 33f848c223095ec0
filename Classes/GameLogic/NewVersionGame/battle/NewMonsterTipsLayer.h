/*
 * Declares the tip for one enemy, which needs nothing but the monster's id to be built.
 */
#pragma once
#include "core/tips/PersonTipLayer.h"

// An enemy of the campaign.
class NewMonsterTipsLayer : public PersonTipLayer {
  public:
    static engine::Ref<NewMonsterTipsLayer> create(int monsterId) {
        return engine::make<NewMonsterTipsLayer>(monsterId);
    }
    explicit NewMonsterTipsLayer(int monsterId);
};
