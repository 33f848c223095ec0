#pragma once
#include "core/Screen.h"
#include "msg/KqMKoming.pb.h"

// KongMing's cottage: who plays the zither there fights the waves of the day. Shows what the server said
// last.
class NewKongMingHelpLayer : public Screen {
  public:
    static engine::Ref<NewKongMingHelpLayer> create() { return engine::make<NewKongMingHelpLayer>(); }
    NewKongMingHelpLayer();
    // The number of waves a difficulty has.
    static int waves();

    // ---- Replies
    void RespKongMingEnterMsgCall(const RespKomingEnterMsg& reply);
    void RespKongPianoMsgCall(const RespKomingPianoMsg& reply);
    void RespKomingRewardMsgCall(const RespKomingRewardMsg& reply);
    void RespKomingBattleRewardMsgCall(const RespKomingBattleRewardMsg& reply);
    void OnCoolDownSuccess();

  protected:
    void update(float seconds) override;

  private:
    enum Side { none, locked, attack, coolDown, reward, dayEnd };

    void OnPiano();
    void OnGetPianoReward();
    void OnGetKMFlightReward();
    void OnCoolDown();
    void OnAttack();
    void OnClose();

    void updateView();
    void showPiano();
    void showBattle();
    void showSide(Side side);

    RespKomingEnterMsg state_;
};
