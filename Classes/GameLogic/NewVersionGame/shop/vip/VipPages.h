#pragma once
#include <array>

#include "engine/ui/PageView.h"
#include "msg/KqMRoleVip.pb.h"

// A page for each VIP level: its privileges, and the gift pack that can be bought once.
class VipPages : public engine::Node {
  public:
    static constexpr int levels = 12;

    // Binds the panel's arrows, dots and "Panel_Level".
    VipPages(engine::Widget* panel, const RespShowRechargeInfoMsg& state);
    void showPacks(const RespShowRechargeInfoMsg& state);
    void SetCurGiftHaveBuy();  // the pack that was asked for last

  private:
    engine::Ref<engine::Widget> makePage(int level);
    void OnBuyGift(engine::Widget* button);
    void SetGiftHaveBuy(int level);
    void OnClickLeft();
    void OnClickRight();
    void ProgressTwoDirButton();

    engine::Widget* panel_;
    engine::PageView* pages_ = nullptr;
    std::array<engine::Widget*, levels + 1> pageOf_{};  // by level
    int giftLevel_ = 0;
};
