#pragma once
#include "core/widgets/WelfarePages.h"

// A frame for pages of welfare offers. It has no pages of its own.
class NewActiveLayer : public WelfarePages {
  public:
    static engine::Ref<NewActiveLayer> create() { return engine::make<NewActiveLayer>(); }
    static engine::Ref<NewActiveLayer> creatKM();  // on page 1
    NewActiveLayer();

    void OnClose();
};
