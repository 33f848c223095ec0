#pragma once
#include "core/Screen.h"

namespace engine {
class EditBox;
}

// Takes a gift code, and the promotion code that an account may use once.
class NewConversionPlusLayer : public Screen {
  public:
    static engine::Ref<NewConversionPlusLayer> create() { return engine::make<NewConversionPlusLayer>(); }
    NewConversionPlusLayer();
    void OnTouchConvert();
    void OnTouchInvite();
    void OnClose();

  private:
    engine::EditBox* giftCode_ = nullptr;
    engine::EditBox* promotionCode_ = nullptr;
};
