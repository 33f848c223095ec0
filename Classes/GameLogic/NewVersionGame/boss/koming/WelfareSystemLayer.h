#pragma once
#include "core/widgets/WelfarePages.h"

// The hub of the welfare offers, with a tab for each. Only KongMing's cottage has a page so far.
class WelfareSystemLayer : public WelfarePages {
  public:
    static engine::Ref<WelfareSystemLayer> create() { return engine::make<WelfareSystemLayer>(); }
    static engine::Ref<WelfareSystemLayer> creatKM();  // with the tab of the cottage chosen
    WelfareSystemLayer();

    void reconnected() override;

  protected:
    void pageChanged() override;
};
