#pragma once
#include "engine/ui/Widget.h"
#include "msg/KqMKoming.pb.h"

// What KongMing's cottage shows and does, on the page that it is given, which is a screen of its own or one
// among others. Shows what the server said last.
class KongMingHelp : public engine::Node {
  public:
    explicit KongMingHelp(engine::Widget* page);
    static KongMingHelp* open();                            // on the screen that stands open, if one does
    static void markTown(const RespKomingEnterMsg& state);  // its dot, also when no screen is open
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
    virtual void updateView();
    engine::Widget* page() const { return page_; }
    const RespKomingEnterMsg& state() const { return state_; }

  private:
    enum Side { none, locked, attack, coolDown, reward, dayEnd };

    void OnPiano();
    void OnGetPianoReward();
    void OnGetKMFlightReward();
    void OnCoolDown();
    void OnAttack();

    void showPiano();
    void showBattle();
    void showSide(Side side);

    engine::Widget* const page_;
    RespKomingEnterMsg state_;
};
