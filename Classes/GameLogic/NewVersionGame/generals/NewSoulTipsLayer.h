#pragma once
#include "core/tips/PersonTipLayer.h"

// A general, and how many of his souls the role has.
class NewSoulTipsLayer : public PersonTipLayer {
  public:
    static engine::Ref<NewSoulTipsLayer> create(int generalId) {
        return engine::make<NewSoulTipsLayer>(generalId);
    }
    explicit NewSoulTipsLayer(int generalId);
};
