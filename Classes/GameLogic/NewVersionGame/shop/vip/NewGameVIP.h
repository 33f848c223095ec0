#pragma once
#include "core/Screen.h"
#include "msg/KqMRoleVip.pb.h"

class VipPages;
struct Recharge_Type;

// Recharging on one tab, what the VIP levels are worth on the other.
class NewGameVIP : public Screen {
  public:
    static engine::Ref<NewGameVIP> create() { return engine::make<NewGameVIP>(); }
    NewGameVIP();
    void InitMsg(const RespShowRechargeInfoMsg& reply);

    void OnRecharge();
    void OnPrivilege();
    void OnRechargeRmb(engine::Widget* offer);  // its tag is the offer's id
    void OnGetMonthCardGold();
    void OnClose();

    // ---- Replies
    void RespGetMonthCard(int daysLeft);
    void SetCurGiftHaveBuy();

  private:
    void UpdateView();
    void InitRightList();
    void InitFirstRecharge();
    void InitLimitBuy();
    engine::Widget* addOffer(engine::Widget* list, const Recharge_Type& offer, const std::string& icon);
    void addMonthCard(engine::Widget* list, const Recharge_Type& offer);
    void showMonthCard();
    void showTab(bool recharge);

    RespShowRechargeInfoMsg state_;  // as the server last told
    engine::Widget* monthCard_ = nullptr;
    VipPages* pages_ = nullptr;
};
