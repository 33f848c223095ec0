#pragma once
#include "core/Screen.h"
#include "msg/KqMSoulsBattle.pb.h"

struct SpiritData;

// The hall of the world boss while its period runs: its strength, the player's inspiration, and the way into
// battle.
class NewVersionSpiritEntryScene : public Screen {
  public:
    static engine::Ref<NewVersionSpiritEntryScene> create() {
        return engine::make<NewVersionSpiritEntryScene>();
    }
    static engine::Ref<NewVersionSpiritEntryScene> create(const SpiritData& data);  // filled, and kept
    NewVersionSpiritEntryScene();

    void reconnected() override;

    // ---- Replies
    void changeValueInThatLayer(const SpiritData& data);
    void refreshInspireData(int attack, int defence);
    void hideClearCDBtn();

    bool m_bSubToZero = false;  // a minute has run out: news of rewards may show

  private:
    void updateRemainTime();
    void onDelaySubToZero();
    void myUpdate();
    void showCoolDown(bool runs);
    void onSpire(engine::Widget* sign, engine::TouchEvent event, ReqSoulEncourage::CostType money);
    void onClearCD(engine::Widget* button, engine::TouchEvent event);
    void onBtnChallenge();
    void onGenArrayCalledBack();

    long opensAt_ = 0, closesAt_ = 0;
    int m_iPrepareBattleTime = 0;
    bool m_bCanChallenge = false;
};
