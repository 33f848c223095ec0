#pragma once
#include "core/widgets/WelfarePages.h"

// KongMing's cottage as the one page of a popup.
class NewKomingLayer : public WelfarePages {
  public:
    static engine::Ref<NewKomingLayer> create() { return engine::make<NewKomingLayer>(); }
    static engine::Ref<NewKomingLayer> creatKM();  // as the tab of the cottage opens it
    NewKomingLayer();

    void reconnected() override;

  private:
    void OnClose();
};
