#pragma once
#include "engine/ui/Panel.h"

class RespKomingBattleMsg;

// KongMing's cottage as a page among others.
class KMHelpRewardPanel : public engine::Panel {
  public:
    static engine::Ref<KMHelpRewardPanel> create() { return engine::make<KMHelpRewardPanel>(); }
    static KMHelpRewardPanel* getKMHelpRewardPanel();  // the one that is open, if one is
    KMHelpRewardPanel();

    void RespKomingBattleMsgCalled(const RespKomingBattleMsg& reply);
};
