#pragma once
#include "core/Screen.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMRoleVip.pb.h"

class NewGameVIPLoading;
class VipPages;
class WebReply;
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

    // ---- Paying. An order is made at the web platform, then the phone's channel takes the money.
    static void RequestOrder(int offerId);
    void OnYINLIAN(engine::Widget* amount);  // on a page of the bank; the tag is the money
    void OnZHIFUBO();
    void OnCloseChongZhi();  // the choice between these ways, a child of this screen with the tag 888

    // ---- Replies
    void RespGetMonthCard(int daysLeft);
    void SetCurGiftHaveBuy();

    void reconnected() override;

  private:
    static void RequestOrderCalledBack(int offerId, NewGameVIPLoading* waiting, const WebReply& reply);
    void OnScroll(engine::ScrollView* list, engine::ScrollEvent event);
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
