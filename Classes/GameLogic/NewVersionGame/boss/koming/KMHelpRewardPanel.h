#pragma once
#include "engine/ui/Panel.h"

// KongMing's cottage as a page among others.
class KMHelpRewardPanel : public engine::Panel {
  public:
    static engine::Ref<KMHelpRewardPanel> create() { return engine::make<KMHelpRewardPanel>(); }
    KMHelpRewardPanel();
};
