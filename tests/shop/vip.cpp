/*
 * Checks the recharge screen: which offers it lists, the monthly card, the packs for each level
 * and what follows a payment. The tests change one server reply, state, step by step and hand it
 * to the screen by opening it anew or by telling it as an answer. Cells are found by the tag of
 * their picture, which is the offer id. Replies are also told after the screen has been removed,
 * since gold and goods must arrive regardless.
 */
#include <chrono>
#include <thread>

#include "core/GameApi.h"
#include "core/ShellServices.h"
#include "engine/platform/Inspect.h"
#include "engine/ui/ScrollView.h"
#include "shop/vip/NewGameVIP.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

class Vip : public TownStage {
  protected:
    Vip() { enter(); }

    void open() {
        Town::open<NewGameVIP>()->InitMsg(state);
        run(0.4);
    }
    void close() {
        tap("Button_Close");
        run(0.3);
        EXPECT_FALSE(isOpen("NewGameVIP"));
    }
    // Returns the ids in the order of the cells. Cells without a recharge picture are passed over,
    // so the result can be shorter than the list.
    static std::vector<int> offers(const char* list) {
        std::vector<int> ids;
        for (const auto& cell : find(list)->children()) {
            if (Node* offer = cell->find("ImageView_Recharge_Cell")) ids.push_back(offer->tag());
        }
        return ids;
    }
    // Gives null when the list has no such offer; the callers use the result unchecked, so the
    // offer has to be listed at that point.
    static Node* offer(const char* list, int id) {
        for (const auto& cell : find(list)->children()) {
            Node* found = cell->find("ImageView_Recharge_Cell");
            if (found && found->tag() == id) return found;
        }
        return nullptr;
    }
    static bool shows(Node* cell, const char* part) { return cell->find(part)->isVisible(); }
    static bool canTap(Node* cell) { return dynamic_cast<Widget*>(cell)->isTouchEnabled(); }
    static bool markerShown() {
        return MainLayerAniManager::getMainLayerAniManager()->isMainTipShown(MAIN_UI_PAY);
    }
    // Several cells have children of the same name, so tap() with a name can't choose between
    // them. This touches the middle of the area where the given node is shown.
    static void tapOn(const Node& node) {
        const Rect area = inspect::shownArea(node);
        touch::began(0, {area.x + area.width / 2, area.y + area.height / 2});
        touch::ended(0, {area.x + area.width / 2, area.y + area.height / 2});
    }

    // Kept between openings: a test sets only what changes, and everything set earlier still
    // holds.
    RespShowRechargeInfoMsg state;
};

}  // namespace

TEST_F(Vip, OffersFollowWhatWasRechargedBefore) {
    open();
    // With nothing recharged yet offer 1 is missing. Further down it heads the list once 7000 have
    // been recharged.
    EXPECT_EQ(offers("ScrollView_Right_List"), (std::vector{2, 3, 4, 5, 6}));
    EXPECT_EQ(find("ScrollView_Left_List")->children().size(), 6u);
    close();
    state.set_addupgold(7000);
    state.set_viplevel(6);
    state.add_limitpurchaseid(7);
    open();
    EXPECT_EQ(offers("ScrollView_Right_List"), (std::vector{1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(offers("ScrollView_Left_List"), (std::vector{7, 8}));
    // Offer 7 can be bought once and is used up. It stays in the list but takes no touch, unlike
    // 8.
    EXPECT_FALSE(canTap(offer("ScrollView_Left_List", 7)));
    EXPECT_TRUE(canTap(offer("ScrollView_Left_List", 8)));
    EXPECT_EQ(textOf("Label_ExpNum"), "7000 / 12000");
    close();
    // Level 11 still has a next level to show, 12 is the last. Level 40 lies beyond it and must
    // look like the last one too.
    for (auto [level, total, way] :
         {std::tuple(11, 100000, true), {12, 250000, false}, {40, 250000, false}}) {
        state.set_viplevel(level);
        state.set_addupgold(total);
        open();
        EXPECT_EQ(find("Panel_BG")->isEnabled(), way);
        EXPECT_EQ(find("Label_Max")->isVisible(), !way);
        close();
    }
}

TEST_F(Vip, TheMonthlyCardPaysOnceADay) {
    // Enough for the card, offer 1, to be listed; without any recharge it would be missing and the
    // lookup below would give null.
    state.set_addupgold(300);
    open();
    Node* card = offer("ScrollView_Right_List", 1);
    EXPECT_TRUE(shows(card, "ImageView_MonthCardCost") && !shows(card, "Label_Surplus"));
    close();
    state.set_hasboughtmonthcard(true);
    state.set_monthcardsurplusday(2);
    open();
    card = offer("ScrollView_Right_List", 1);
    EXPECT_TRUE(markerShown());
    asked();
    // The same cell that sells the card now collects the day's gold, as the card is running and
    // today's share is still open.
    tapOn(*card);
    EXPECT_TRUE(isAsked("ReqGetMonthCardGoldMsg"));

    RespGetMonthCardGoldMsg got;
    got.set_curgold(1380);
    got.set_monthcardsurpluscangetday(1);
    tell("ReqGetMonthCardGoldMsg", got);
    EXPECT_EQ(player->GetRole()->gold(), 1380);
    EXPECT_FALSE(markerShown());
    // Today's gold has been taken, so the cell is locked although a day is left.
    EXPECT_FALSE(canTap(card));
    EXPECT_EQ(text(card, "Label_Surplus"), "剩餘1天");
    state.set_todayhasgotmonthcard(true);
    state.set_monthcardrenew(true);
    tell("ReqShowRechargeInfoMsg", state);
    // Looked up again, since the new reply may have built the list afresh and the old pointer
    // would then dangle.
    card = offer("ScrollView_Right_List", 1);
    EXPECT_FALSE(canTap(card));
    tapOn(*card->find("Button_Renew"));
    EXPECT_TRUE(isOpen("NewGameVIPLoading")) << "paid for before it ends";
    // No order is answered in this test, so the loading layer is taken away by hand.
    player->GetRegisterLayer("NewGameVIPLoading")->removeFromParent();
    // With no day left the card has run out, and the cell turns from collecting back to selling.
    got.set_monthcardsurpluscangetday(0);
    tell("ReqGetMonthCardGoldMsg", got);
    EXPECT_TRUE(canTap(card) && shows(card, "ImageView_MonthCardCost")) << "for sale again";

    player->GetRegisterLayer("NewGameVIP")->removeFromParent();
    for (auto [status, text] : {std::pair(2, 1000), {3, 1069}, {4, 1070}}) {
        got.set_status(static_cast<RespGetMonthCardGoldMsg::Status>(status));
        // Refusals that carry a gold value: 5 must not replace the 1380, even with the screen
        // gone.
        got.set_curgold(5);
        tell("ReqGetMonthCardGoldMsg", got);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    EXPECT_EQ(player->GetRole()->gold(), 1380);
}

TEST_F(Vip, APackIsBoughtOnceAndFromTheLevelOn) {
    state.set_addupgold(400);
    state.set_viplevel(2);
    state.set_curgold(1310);
    state.add_vipspreeitemid(1);
    state.add_vipspreeitemid(77);
    open();
    EXPECT_EQ(player->GetRole()->gold(), 1310);
    tap("Button_Privilege");
    run(0.3);
    // The pages stand in the order of the levels inside the first child of the panel. Levels count
    // from 1 and children from 0, hence the minus one.
    const auto page = [](int level) {
        return find("Panel_Level")->children()[0]->children()[level - 1].get();
    };
    const auto bought = [&](int level) { return page(level)->find("ImageView_Have_Buy")->isVisible(); };
    EXPECT_TRUE(bought(1) && !bought(2) && !bought(3));
    // The player is at level 2, so the pack of level 3 can be looked at but not bought.
    EXPECT_FALSE(canTap(page(3)->find("Button_Buy")));
    asked();
    tapOn(*page(2)->find("Button_Buy"));
    const auto request = sent<ReqBuyVipSpreeItemMsg>();
    EXPECT_EQ(request.itemid(), 2) << "the page of the own level is open";
    RespBuyVipSpreeItemMsg answer;
    // This refusal says the pack is already owned, yet the page isn't marked by it; the mark comes
    // with a success or a fresh list.
    answer.set_status(RespBuyVipSpreeItemMsg::HAD_BOUGHT_THE_ITEM);
    tell("ReqBuyVipSpreeItemMsg", answer);
    EXPECT_FALSE(bought(2));
    answer.set_status(RespBuyVipSpreeItemMsg::SUCC);
    answer.set_curgold(1160);
    answer.mutable_vitem()->set_itemid(30001);
    answer.mutable_vitem()->set_pos(902);
    answer.mutable_vitem()->set_num(20);
    tell("ReqBuyVipSpreeItemMsg", answer);
    EXPECT_TRUE(bought(2));
    EXPECT_EQ(player->GetRole()->gold(), 1160);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(902, false)->num(), 20);
    // The answer for another pack was lost with the line.
    player->tellReconnected();
    ASSERT_TRUE(isAsked("ReqShowRechargeInfoMsg"));
    // The fresh state also lists pack 3, for which no answer ever came, so its page has to be
    // marked from the list.
    state.set_viplevel(3);
    state.add_vipspreeitemid(2);
    state.add_vipspreeitemid(3);
    tell("ReqShowRechargeInfoMsg", state);
    EXPECT_TRUE(bought(3));
    EXPECT_TRUE(find("Panel_Privilege")->isEnabled()) << "the player stays where he was";
    EXPECT_EQ(offers("ScrollView_Right_List"), (std::vector{1, 2, 3, 4, 5, 6}));
    // Nobody looks any more: still in the bag.
    player->GetRegisterLayer("NewGameVIP")->removeFromParent();
    // The same position with a new number: the bag must show 30, so the stack is replaced and not
    // added to the 20.
    answer.mutable_vitem()->set_num(30);
    tell("ReqBuyVipSpreeItemMsg", answer);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(902, false)->num(), 30);
}

TEST_F(Vip, ALineThatDiedDuringAPaymentIsNoticedAtItsEnd) {
    open();
    asked();
    // The end of a payment sends one request without covering the screen. That request is what
    // brings a dead connection to light.
    payCalledBack(1);
    EXPECT_EQ(asked().size(), 1u);
    EXPECT_FALSE(isOpen("ComLoadingLayer")) << "nothing to wait for";
    server.hangUp();
    // A closed connection isn't noticed at once, so the payment's end is repeated with a
    // millisecond of real time in between, at most 5000 times so that a failure can't hang the
    // run.
    for (int tries = 0; tries < 5000 && !isOpen("NewOfflineErrorLayer"); ++tries) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        payCalledBack(1);
    }
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
}
