/*
 * Runs the recharge screen from the server's replies: InitMsg stores a reply in state_, rebuilds
 * both lists and refreshes the header. The left list shows the gifts of a first recharge while
 * nothing has been recharged, and the limited offers afterwards; the right list holds the other
 * offers. A tap on an offer goes through its tag to RequestOrder, while showMonthCard switches the
 * monthly card between buying and fetching. The privilege pages are built on the first visit to
 * their tab and are then fed from the same state_.
 */
#include "shop/vip/NewGameVIP.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/TownMarks.h"
#include "core/widgets/ScrollMark.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "items/HeldTip.h"
#include "items/Reward.h"
#include "shop/SoldOut.h"
#include "shop/vip/VipPages.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Compared with data2 of a recharge row; a row with another value there is an ordinary offer.
enum OfferKind { monthCardOffer = 1, limitedOffer = 3 };

const CLoadXml& tables() { return *CLoadXml::GetXml(); }
std::string common(const std::string& name, int number) {
    return "ui/NewVersionUI/Common/" + name + itostr(number) + ".png";
}

void moveBehind(Widget* widget, const Widget* before) {
    constexpr float gap = 6;
    if (widget && before) {
        // The position of the widget before is taken as its left edge: at x 100, 80 wide and
        // scaled by 0.5, it puts this one at 100 + 40 + 6 = 146. The height stays as it was.
        widget->setPosition(before->position().x + before->size().width * before->scaleX() + gap,
                            widget->position().y);
    }
}

// One that stands alone in the last line stands in its middle.
void layOutPairs(ScrollView* list) {
    list->layOut(2);
    // An empty list counts as even too, so back() is not reached without a child.
    if (list->children().size() % 2 == 0) return;
    Node* last = list->children().back();
    const float free = list->size().width - last->size().width;
    // The anchor's share of the width is added because a position refers to the anchor. In a list
    // 400 wide, a last cell of 180 with its anchor at 0.5 has 220 free and lands at 110 + 90 =
    // 200.
    last->setPosition(free / 2 + last->anchor().x * last->size().width, last->position().y);
}

// Follows the finger, wherever that is let go.
void sinkWhenPressed(Widget* cell) {
    cell->onTouch(cell, [cell](Widget*, TouchEvent event) {
        // A move leaves the scale alone; whatever else ends the touch, inside the cell or not,
        // brings it back to 1.
        if (event != TouchEvent::moved) cell->setScale(event == TouchEvent::pressed ? 0.9f : 1);
    });
}

}  // namespace

NewGameVIP::NewGameVIP() : Screen("NewGameVIP", Covers::all) {
    useAnimations("Ani/MainLayerEffect/NewAnimationDailyRoutes.ExportJson");
    load("ui/NewVersionUI/NewGameVIP.json");
    onClick("Button_Close", &NewGameVIP::OnClose);
    onClick("Button_Recharge", &NewGameVIP::OnRecharge);
    onClick("Button_Privilege", &NewGameVIP::OnPrivilege);
    for (const char* list : {"ScrollView_Left_List", "ScrollView_Right_List"}) clip(widget(list), 3);
    popUp();
}

// The lists may be out of date after a lost connection. The answer ends in InitMsg, which builds
// them anew.
void NewGameVIP::reconnected() { GameApi::SendMsg("ReqShowRechargeInfoMsg"); }

void NewGameVIP::InitMsg(const RespShowRechargeInfoMsg& reply) {
    // Must be read before state_ is overwritten: an unset total means that no reply has come yet.
    const bool isFirst = !state_.has_addupgold();
    state_ = reply;
    // Sets the field even if the reply left it out, as a total of 0. Without this, a later reply
    // would count as the first again and throw the player back to the recharge tab.
    state_.set_addupgold(reply.addupgold());
    // The cell belongs to the right list, which InitRightList empties. The pointer is cleared
    // first, so that showMonthCard does not reach for a cell that is gone when no new card is
    // added.
    monthCard_ = nullptr;
    // The role is brought up to date before anything is drawn, since UpdateView and showPacks take
    // the VIP level from the role and not from the reply.
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    if (reply.has_viplevel()) role->set_viplevel(reply.viplevel());
    if (reply.has_curgold()) role->set_gold(reply.curgold());
    InitRightList();
    if (reply.addupgold() == 0) {
        InitFirstRecharge();
    } else {
        InitLimitBuy();
    }
    if (isFirst) OnRecharge();
    if (pages_) pages_->showPacks(state_);
    UpdateView();
}

// ---- Buttons

void NewGameVIP::OnRecharge() {
    GameApi::playEffect(Sound::opening);
    showTab(true);
}

void NewGameVIP::OnPrivilege() {
    GameApi::playEffect(Sound::opening);
    showTab(false);
    Widget* panel = widget("Panel_Privilege");
    // The pages are made once. Later visits just switch the panels, and new replies reach the
    // pages through showPacks in InitMsg.
    if (pages_ || !panel) return;
    auto pages = make<VipPages>(panel, state_);
    pages_ = pages;
    panel->addChild(pages);
}

// The two panels exclude each other, and the bright tab is the open one.
void NewGameVIP::showTab(bool recharge) {
    setEnabled("Panel_Recharge", recharge);
    setEnabled("Panel_Privilege", !recharge);
    if (Widget* tab = widget("Button_Recharge")) tab->setBright(recharge);
    if (Widget* tab = widget("Button_Privilege")) tab->setBright(!recharge);
}

void NewGameVIP::OnRechargeRmb(Widget* offer) {
    GameApi::playEffect(Sound::click);
    LOG_DEBUG("iTag = %d", offer->tag());
    RequestOrder(offer->tag());
}

void NewGameVIP::OnGetMonthCardGold() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqGetMonthCardGoldMsg");
}

void NewGameVIP::OnClose() { dismiss(); }

void NewGameVIP::OnCloseChongZhi() {
    constexpr int choice = 888;
    GameApi::playEffect(Sound::closing);
    if (Node* open = childWithTag(choice)) open->removeFromParent();
}

// ---- Replies

void NewGameVIP::RespGetMonthCard(int daysLeft) {
    // No days left means that the card has run out with this gift, so the cell goes back to being
    // for sale. With 12 days left it stays owned, marked as fetched for today.
    state_.set_hasboughtmonthcard(daysLeft != 0);
    state_.set_todayhasgotmonthcard(true);
    state_.set_monthcardsurplusday(daysLeft);
    showMonthCard();
}

void NewGameVIP::SetCurGiftHaveBuy() {
    if (pages_) pages_->SetCurGiftHaveBuy();
}

// ---- The header: how far it is to the next level

void NewGameVIP::UpdateView() {
    // A role may stand above the last row of the table. With 16 rows, counted from 0, a role at 20
    // is shown as 15.
    const int level =
        std::min(GamePlayer::GetPlayer()->GetRole()->viplevel(), std::max(tables().GetVipLevelSize() - 1, 0));
    const int total = state_.addupgold();
    const VIP_Level* next = tables().GetVipLevel(level + 1);
    // At the top there is no next row, so the present level's own threshold is shown beside the
    // total, and the bar below is full.
    const VIP_Level* aim = next ? next : tables().GetVipLevel(level);
    const int needed = aim ? aim->data2 : 0;
    setPicture("ImageView_Vip_Now", common("vip_num_", level));
    setText("Label_ExpNum", itostr(total) + " / " + itostr(needed));
    // A threshold of 0 also gives a full bar, which avoids a division by zero. Otherwise 250 of
    // 1000 fills 25 percent, and the label below asks for the other 750.
    setPercent("LoadingBar_Vip", next && needed > 0 ? 100.f * static_cast<float>(total) / needed : 100);
    setEnabled("Panel_BG", next);
    setVisible("Label_Max", !next);
    if (!next) return;
    setText("Label_Money", itostr(std::max(needed - total, 0)));
    setPicture("ImageView_Vip_To", common("vip_num_", level + 1));
    // The order matters: each widget is placed after the one before it has moved, and the first
    // follows the label whose text has just been set.
    moveBehind(widget("ImageView_Will_To"), widget("Label_Money"));
    moveBehind(widget("ImageView_Will_Vip"), widget("ImageView_Will_To"));
    moveBehind(widget("ImageView_Vip_To"), widget("ImageView_Will_Vip"));
}

// ---- What can be bought for money

Widget* NewGameVIP::addOffer(Widget* list, const Recharge_Type& offer, const std::string& icon) {
    Ref<Widget> root = list ? layouts::load("ui/NewVersionUI/NewGameVIP_Recharge_Cell.json") : nullptr;
    Widget* cell = root ? engine::widget(root, "ImageView_Recharge_Cell") : nullptr;
    if (!cell) return nullptr;
    // OnRechargeRmb gets nothing but the tapped widget, so the tag has to carry the id to order.
    cell->setTag(offer.data1);
    cell->onClick(this, &NewGameVIP::OnRechargeRmb);
    sinkWhenPressed(cell);
    engine::setPicture(cell, "ImageView_Icon", icon);
    engine::setVisible(cell, "ImageView_Recom", offer.data9 == 1);
    engine::setText(cell, "LabelAtlas_YuanBao", itostr(offer.data4));
    GameApi::setShadowLabelText(engine::widget(cell, "Label_Gift_Gold"), itostr(offer.data5));
    GameApi::setShadowLabelText(engine::widget(cell, "Label_Money"), itostr(offer.data3));
    list->addChild(root);
    return cell;
}

void NewGameVIP::InitRightList() {
    auto list = widget<ScrollView>("ScrollView_Right_List");
    if (!list) return;
    list->removeAllChildren();
    // The pictures count down and stay at 1: the first six ordinary offers get 6 to 1, a seventh
    // gets 1 again. The monthly card does not use up a number.
    int icon = 6;
    for (int id = 1; id <= tables().GetRechargeTypeSize(); ++id) {
        const Recharge_Type* offer = tables().GetRechargeType(id);
        if (!offer || offer->data2 == limitedOffer) continue;
        if (offer->data2 == monthCardOffer) {
            // Only for those who have recharged before.
            if (state_.addupgold() == 0) continue;
            addMonthCard(list, *offer);
        } else if (Widget* cell = addOffer(list, *offer, common("vipnor", std::max(icon--, 1)))) {
            engine::setVisible(cell, "ImageView_Gift_Symbol", offer->data5 != 0);
            // The icon is an ingot already.
            Widget *ingot = engine::widget(cell, "ImageView_YuanBao"),
                   *amount = engine::widget(cell, "LabelAtlas_YuanBao");
            if (!ingot || !amount) continue;
            ingot->setVisible(false);
            // The amount moves into the place of the hidden ingot, so no hole is left in front of
            // it.
            amount->setPosition(ingot->position());
        }
    }
    layOutPairs(list);
    list->onScroll(this, &NewGameVIP::OnScroll);
    list->scrollToTop();
    // Called by hand once, so that the mark and the shadows fit the new contents before the player
    // scrolls.
    OnScroll(list, ScrollEvent::scrolling);
}

// There is more above, there is more below.
void NewGameVIP::OnScroll(ScrollView* list, ScrollEvent) {
    const float y = list->innerPosition().y;
    placeScrollMark(list, widget("ImageView_Scrolling"));
    // One unit of slack keeps a shadow from showing at the very end. With a list 400 high and
    // contents of 1000, the upper one shows above -599 and the lower one below -1, so at -300 both
    // are seen.
    setVisible("ImageView_Shadow_Top", y > list->size().height - list->innerSize().height + 1);
    setVisible("ImageView_Shadow_Down", y < -1);
}

void NewGameVIP::InitLimitBuy() {
    setVisible("ImageView_3BEI", false);
    auto list = widget<ScrollView>("ScrollView_Left_List");
    if (!list) return;
    list->removeAllChildren();
    if (Widget* other = widget("ScrollView_Right_List")) {
        // The list takes the height of its neighbour; its width stays.
        list->setSize({list->size().width, other->size().height});
    }
    int icon = 4;
    for (int id = 1; id <= tables().GetRechargeTypeSize(); ++id) {
        const Recharge_Type* offer = tables().GetRechargeType(id);
        if (!offer || offer->data2 != limitedOffer) continue;
        Widget* cell = addOffer(list, *offer, common("viplimit", std::max(icon--, 1)));
        if (!cell) return;
        // The reply names the limited offers that the role has already used up, by the same id
        // that looks up the row.
        const bool bought = std::ranges::count(state_.limitpurchaseid(), id) > 0;
        engine::setVisible(cell, "ImageView_Icon_Frame", true);
        engine::setVisible(cell, "Label_Limit_Buy", true);
        if (bought) engine::setVisible(cell, "ImageView_MonthCardCost", false);
        showSoldOut(engine::widget(cell, "ImageView_Black"), bought);
        // A bought offer stays in view, but takes no tap and so cannot be ordered from here again.
        cell->setTouchEnabled(!bought);
    }
    list->layOut();
    list->scrollToTop();
}

// The first two cells are the same for all: what every first recharge opens.
void NewGameVIP::InitFirstRecharge() {
    auto list = widget<ScrollView>("ScrollView_Left_List");
    if (!list) return;
    list->removeAllChildren();
    for (const char* opened : {"NewGameVIP_Cell", "NewGameVIP_Cell2"}) {
        if (auto cell = layouts::load("ui/NewVersionUI/" + std::string(opened) + ".json"))
            list->addChild(cell);
    }
    for (int slot = 1; slot <= tables().GetFirstRewardSize(); ++slot) {
        const First_Reward* reward = tables().GetFirstReward(slot);
        // A slot without an item id is empty and gets no cell.
        if (!reward || reward->data2 == 0) continue;
        const Reward goods{Reward::item, reward->data2, 1};
        Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewGameVIP_Cell.json");
        // A reward without a name is left out instead of showing a blank cell.
        if (!cell || goods.name().empty()) continue;
        engine::setPicture(cell, "ImageView_icon", goods.picture());
        engine::setPicture(cell, "ImageView_SPBG", goods.frame());
        engine::setText(cell, "Label_title", goods.name());
        showTipWhenTapped(this, cell, goods);
        list->addChild(cell);
    }
    list->layOut(2);
    list->scrollToTop();
}

// ---- The monthly card: for sale, or a daily gift that waits or has been fetched

void NewGameVIP::addMonthCard(Widget* list, const Recharge_Type& offer) {
    // The cell starts as an ordinary offer. What follows replaces the amount, the captions and the
    // pictures, and showMonthCard at the end decides which of them are seen.
    monthCard_ = addOffer(list, offer, "ui/NewVersionUI/Common/vipyue.png");
    if (!monthCard_) return;
    engine::setText(monthCard_, "LabelAtlas_YuanBao", itostr(offer.data6));
    engine::setVisible(monthCard_, "ImageView_Gift_Symbol", false);
    engine::setPicture(monthCard_, "ImageView_Recom", "ui/NewVersionUI/Common/new_vip_keling_icon.png");
    // The label's text from the layout goes in together with data7 and is then replaced by the
    // result, so this needs a freshly loaded cell.
    engine::setText(monthCard_, "Label_Validity",
                    GameApi::GetString(engine::text(monthCard_, "Label_Validity"), offer.data7));
    if (Widget* caption = engine::widget(monthCard_, "ImageView_YuanBao")) {
        engine::setPicture(caption, "ImageView_YuanBao",
                           "ui/NewVersionUI/Common/new_vip_meirilingyuanbao_text.png");
        caption->setScale(1);
        moveBehind(engine::widget(monthCard_, "LabelAtlas_YuanBao"), caption);
    }
    engine::setPicture(monthCard_, "ImageView_Black", "ui/NewVersionUI/Common/login_claimed.png");
    if (Widget* claimed = engine::widget(monthCard_, "ImageView_Black"),
        *claim = engine::widget(monthCard_, "ImageView_Click_Get");
        claimed && claim) {
        // The mark for a fetched gift takes the place of the call to fetch it. The two are not
        // visible together, as one needs waits and the other its opposite.
        claimed->setAnchor({0, 0.5f});
        claimed->setPosition(claim->position());
        claimed->setScale(0.8f);
    }
    if (Widget* renew = engine::widget(monthCard_, "Button_Renew")) {
        // An owned card uses its own tap for the daily gift, so renewing needs a button with the
        // offer's id as its tag.
        renew->setTag(offer.data1);
        renew->onClick(this, &NewGameVIP::OnRechargeRmb);
    }
    showMonthCard();
}

void NewGameVIP::showMonthCard() {
    if (!monthCard_) return;
    const bool owned = state_.hasboughtmonthcard();
    // Three states follow from these two flags: not owned offers the purchase, owned and waiting
    // offers the gift, owned and fetched shows the claimed mark and takes no tap. The mark in the
    // town is set along with them.
    const bool waits = owned && !state_.todayhasgotmonthcard();
    TownMarks::getInstance()->setMainTipShow(MAIN_UI_PAY, waits);
    const auto show = [this](const char* name, bool visible) {
        engine::setVisible(monthCard_, name, visible);
    };
    show("ImageView_MonthCardCost", !owned);
    show("Label_Validity", !owned);
    show("Label_Surplus", owned);
    show("ImageView_Click_Get", waits);
    show("ImageView_Red_Hot", waits);
    show("ImageView_Recom", waits);
    show("ImageView_Black", owned && !waits);
    show("Button_Renew", owned && state_.monthcardrenew());
    constexpr int daysLeft = 1068;
    engine::setText(monthCard_, "Label_Surplus",
                    GameApi::GetString(daysLeft, itostr(state_.monthcardsurplusday())));
    monthCard_->setTouchEnabled(!owned || waits);
    // The same cell changes its meaning when state_ changes, so its tap is set again here: fetch
    // the gift when owned, otherwise order the card by its tag.
    if (owned) {
        monthCard_->onClick(this, &NewGameVIP::OnGetMonthCardGold);
    } else {
        monthCard_->onClick(this, &NewGameVIP::OnRechargeRmb);
    }
}
