#pragma once
#include "core/Screen.h"

namespace engine {
class EditBox;
}

// Where a gift code is typed in.
class NewConversionLayer : public Screen {
  public:
    static engine::Ref<NewConversionLayer> create() { return engine::make<NewConversionLayer>(); }
    NewConversionLayer();
    void OnTouchConvert();
    void OnClose();

  private:
    engine::EditBox* code_ = nullptr;
};
