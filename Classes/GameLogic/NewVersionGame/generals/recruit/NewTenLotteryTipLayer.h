#pragma once
#include "core/Screen.h"
#include "engine/base/Geometry.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"

// What ten recruits at once have brought, one small card after another. A general is revealed first and
// waits for taps.
class NewTenLotteryTipLayer : public Screen {
  public:
    static engine::Ref<NewTenLotteryTipLayer> create() { return engine::make<NewTenLotteryTipLayer>(); }
    NewTenLotteryTipLayer();
    void ChangeWidgetDataed(const RespRecruitGeneralTenTimesMsg& reply);

    void OnClose();
    void OnTenAgain();

  private:
    void ChangeWidgetDataLoop();  // shows the next result
    engine::Ref<engine::Widget> nextCard() const;
    void showPrice();
    void showButtons();
    void setButtonsLive(bool live);

    // ---- The reveal of a general: his large card, then what he is worth, then his place among the others.
    void reveal(const RecruitGeneral& result);
    void OnReveal();
    void waitForTap(bool waiting);

    RespRecruitGeneralTenTimesMsg results_;
    int shown_ = 0;
    engine::Widget* card_ = nullptr;  // the small card of the general who is being revealed
    engine::Widget* reveal_ = nullptr;
    engine::Widget* large_ = nullptr;
    engine::Widget* worth_ = nullptr;  // souls, or the new general
    engine::Vec2 largePlace_;
};
