/*
 * Plays a player's taps against the market, its refresh and purchase popups and the item shop,
 * with the server's side written by hand. A test first feeds in a list of offers with tell(), then
 * taps a slot, looks at the request that went out and tells a reply. What it checks afterwards is
 * on the screen (labels, sold marks, popups) and in the shared state behind it: bag, gold, guild
 * contribution and souls. Requests pile up until asked() takes them, so tests that count them call
 * it once beforehand to start from nothing.
 */
#include "core/GameApi.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/ui/Label.h"
#include "generals/GeneralManager.h"
#include "msg/KqMItemBuy.pb.h"
#include "msg/KqMMarket.pb.h"
#include "msg/KqMPushShopItems.pb.h"
#include "shop/goods/NewPropPopLayer.h"
#include "shop/refreshable/NewBuyItemConfirmLayer.h"
#include "shop/refreshable/NewRefreshShopLayer.h"
#include "town/town_stage.h"
#include "vo/KqVGuild.pb.h"

using namespace engine;

namespace {

class Market : public TownStage {
  protected:
    Market() { enter(); }

    // Works for each of the market's list replies, as they share the field vguildshopitemlist. The
    // order of the ids is the order of the slots: {13, 21, 16} puts 13 in slot 1 and 16 in slot 3.
    template <class Reply>
    static Reply offering(std::initializer_list<int> ids) {
        Reply answer;
        for (int id : ids) answer.add_vguildshopitemlist()->set_itemid(id);
        return answer;
    }
    // 13 is a gem for coin, 21 souls for gold, 16 leather for contribution.
    void open(int nextRedraw = 0) {
        auto answer = offering<RespMarketInfoMsg>({13, 21, 16, 1, 2, 3, 4, 5});
        answer.set_nextfreshtime(nextRedraw);
        tell("ReqMarketInfoMsg", answer);
        closePrompt();
    }
    void closePrompt() {
        // The prompt is looked up only after 0.3 seconds of play, and may be absent, hence the
        // test of the pointer.
        run(0.3);
        if (Node* prompt = player->GetRegisterLayer("GuidePromtLayer")) prompt->removeFromParent();
    }
    bool isSold(int slot) { return find(("ImageView_SoldAll" + itostr(slot)).c_str())->isVisible(); }
    // Returns whether the tap on a slot led to a purchase request for that offer. It doesn't
    // answer the request: the caller has to tell a reply, or leave it out on purpose. Slots count
    // from 1, like the widget names.
    bool buys(int slot, int offer) {
        tap(("ImageView_Item" + itostr(slot)).c_str());
        run(0.3);
        tap("Button_Buy");
        tap("Button_Buy");  // a quick finger
        ReqBuyMarketItemMsg request;
        // The name is compared first, so the body of some other message isn't decoded as a
        // purchase. The result is kept before time runs on, and nothing sent later can change it.
        const bool asked =
            isAsked("ReqBuyMarketItemMsg") && decode(request, lastBody) && request.id() == offer;
        run(0.3);
        return asked;
    }
    // Leaves the status at its default, which the tests use as success, and sets neither goods nor
    // contribution. Tests add these where they matter or overwrite the status for a refusal.
    static RespBuyMarketItemMsg bought(int offer) {
        RespBuyMarketItemMsg answer;
        answer.mutable_vguildshopitem()->set_itemid(offer);
        answer.mutable_vguildshopitem()->set_isselled(true);
        answer.set_surplusgold(700);
        // One coin less than the 6000 that offer 13 costs, so after this reply its price has to
        // look too dear.
        answer.set_surpluscoin(5999);
        return answer;
    }
    static Color priceColor(int slot) {
        return dynamic_cast<Label*>(find(("Label_Exploit" + itostr(slot)).c_str()))->style().color;
    }
};

}  // namespace

TEST_F(Market, SellsAnOfferOnce) {
    open();
    EXPECT_EQ(textOf("Label_Item1"), "碎琥珀");
    EXPECT_EQ(textOf("Label_Exploit1"), "6000");
    EXPECT_EQ(textOf("Label_ItemNum2"), "x5");
    ASSERT_TRUE(buys(1, 13));
    RespBuyMarketItemMsg answer = bought(13);
    // The position is the key by which the bag is asked below, so it must be the same 900 in both
    // places.
    VItem& stack = *answer.add_vitem();
    stack.set_itemid(40101);
    stack.set_pos(900);
    stack.set_num(2);
    tell("ReqBuyMarketItemMsg", answer);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(900, false)->num(), 2);
    EXPECT_EQ(player->GetRole()->gold(), 700);
    EXPECT_TRUE(isSold(1));
    EXPECT_FALSE(isSold(2));
    tap("ImageView_Item1");
    EXPECT_FALSE(isOpen("NewMarket_Tips"));
    run(0.2);
    // The reply left 5999 coins and 700 gold: short of 6000 for slot 1, plenty for the 80 of slot
    // 2.
    EXPECT_NE(priceColor(1), priceColor(2)) << "6000 coins are too dear now, 80 gold are not";

    // Souls, and a screen that has gone meanwhile.
    ASSERT_TRUE(buys(2, 21));
    // The request is already out when the screen goes, so the goods have to be booked without any
    // screen to show them.
    player->GetRegisterLayer("NewMarketLayer")->removeFromParent();
    answer = bought(21);
    answer.mutable_vgensoul()->set_genid(72);
    answer.mutable_vgensoul()->set_num(6);
    // A trap: the reply names 0 contribution although offer 21 costs gold. The 70 of the guild
    // must stay, while offer 16 below is paid in contribution and its 40 must be taken over.
    answer.set_surpluscontribute(0);
    player->GetGuild()->set_contribute(70);
    tell("ReqBuyMarketItemMsg", answer);
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(72), 6);
    EXPECT_EQ(player->GetGuild()->contribute(), 70) << "it was paid in gold";
    answer = bought(16);
    answer.set_surpluscontribute(40);
    tell("ReqBuyMarketItemMsg", answer);
    EXPECT_EQ(player->GetGuild()->contribute(), 40);
}

TEST_F(Market, RefusalsChangeNothing) {
    open();
    // Each refusal below still carries 700 gold and a sold mark, as bought() fills them in. If a
    // handler read these before the status, the gold at the end would differ and slot 1 would be
    // sold.
    const int gold = player->GetRole()->gold();
    for (auto [status, text] : {std::pair(2, 324), {3, 691}, {4, 690}, {5, 512}, {7, 1300}, {8, 593}}) {
        RespBuyMarketItemMsg answer = bought(13);
        answer.set_status(static_cast<RespBuyMarketItemMsg::Status>(status));
        tell("ReqBuyMarketItemMsg", answer);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    // Asked once after the loop: one of the refusals has to open this layer besides showing its
    // tip.
    EXPECT_TRUE(isOpen("NewPrivilegeTipLayer"));
    RespBuyMarketItemMsg noCoin;
    noCoin.set_status(RespBuyMarketItemMsg::BUY_FAILED_COIN_NOTENOUGH);
    tell("ReqBuyMarketItemMsg", noCoin);
    EXPECT_TRUE(isOpen("NewTreasureTipLayer"));
    // The refused redraw brings a different list, starting with offer 1. Slot 1 must go on showing
    // the name of offer 13.
    auto refused = offering<RespRefreshMarketMsg>({1, 2, 3, 4, 5, 6});
    refused.set_status(RespRefreshMarketMsg::REFRESH_FAILED_UNKNOW);
    tell("ReqRefreshMarketMsg", refused);
    EXPECT_EQ(textOf("Label_Item1"), "碎琥珀");
    EXPECT_FALSE(isSold(1));
    EXPECT_EQ(player->GetRole()->gold(), gold);
}

TEST_F(Market, OfEqualOffersTheOneThatWasTappedIsSold) {
    // Offer 13 stands in slots 1 and 3. The reply names only the item, so the slot to mark has to
    // be remembered from the tap.
    tell("ReqMarketInfoMsg", offering<RespMarketInfoMsg>({13, 21, 13, 1, 2, 3}));
    closePrompt();
    ASSERT_TRUE(buys(3, 13));
    tell("ReqBuyMarketItemMsg", bought(13));
    EXPECT_TRUE(isSold(3) && !isSold(1));
    run(0.5);
    ASSERT_TRUE(buys(1, 13));
    tell("ReqBuyMarketItemMsg", bought(13));
    EXPECT_TRUE(isSold(1));
    // Fewer offers than before leave nothing of the old ones.
    tell("ReqMarketInfoMsg", offering<RespMarketInfoMsg>({13, 21}));
    // Two offers follow a list of six, so the third slot has to be switched off and not just left
    // as it was.
    EXPECT_FALSE(find("ImageView_Item3")->isEnabled());
}

// Replies that were under way never come.
TEST_F(Market, AsksAgainAfterALostLine) {
    open();
    ASSERT_TRUE(buys(1, 13));
    // The purchase is still unanswered here. Its outcome can only come from the fresh list, which
    // is why the list below has slot 1 sold.
    player->tellReconnected();
    ASSERT_TRUE(isAsked("ReqMarketInfoMsg"));
    auto state = offering<RespMarketInfoMsg>({13, 21});
    state.mutable_vguildshopitemlist(0)->set_isselled(true);
    tell("ReqMarketInfoMsg", state);
    EXPECT_TRUE(isSold(1));
    EXPECT_FALSE(isSold(2));
    // The same offer goes from sold back to unsold, so whatever dimmed its label has to be undone;
    // 255 is full opacity.
    state.mutable_vguildshopitemlist(0)->set_isselled(false);
    tell("ReqMarketInfoMsg", state);
    EXPECT_EQ(find("Label_Item1")->opacity(), 255) << "bright like any new offer";
}

TEST_F(Market, DrawsAnewAtItsTimesAndForMoney) {
    const long noon = NewDateAndTimeUtil::parseTime("12:00:00");
    // Starts two seconds before the redraw that open() announces for noon, so that time isn't past
    // when the screen learns of it.
    player->synchronizeClock(static_cast<int>(noon) - 2);
    open(static_cast<int>(NewDateAndTimeUtil::parseServerDateLocalTime("12:00:00")));
    asked();
    int requests = 0;
    constexpr int hour = 3600;
    // The clock jumps to 11:59:59, 12:00:02, 12:00:03, 22:00 and 10:00 the next day. Noon is
    // stepped over, so the screen has to notice that a time has passed and can't wait for an exact
    // match.
    for (int second : {-1, 2, 3, 10 * hour, 22 * hour}) {  // asleep at noon itself, and over midnight
        player->synchronizeClock(static_cast<int>(noon) + second);
        run(0.5);
        // asked() hands over the names since the last call, so each request is counted in one
        // round only. Other messages don't count.
        for (const std::string& name : asked()) requests += name == "ReqAutoRefreshMarketMsg";
    }
    EXPECT_EQ(requests, 3);
    // Nothing is known of offer 999, so its slot is switched off while its neighbours are filled.
    tell("ReqAutoRefreshMarketMsg", offering<RespAutoRefreshMarketMsg>({14, 999, 3}));
    EXPECT_EQ(textOf("Label_Item1"), "碎翡翠");
    EXPECT_FALSE(find("ImageView_Item2")->isEnabled()) << "no such offer";
    // A purchase reply for 13 arrives after 14 has taken its slot. Marking by slot alone would
    // sell the wrong offer.
    tell("ReqBuyMarketItemMsg", bought(13));
    EXPECT_FALSE(isSold(1)) << "another one stands there now";

    for (const char* button : {"Button_Cancel", "Button_Confirm"}) {
        tap("Button_Refresh");
        run(0.3);
        EXPECT_EQ(textOf("LabelAtlas_Num"), "50");
        // Drops whatever was sent up to here, so the size below counts the two taps alone.
        asked();
        tap(button);
        tap(button);
        // Cancelling sends nothing, and confirming twice sends one request: a second one could be
        // paid for again.
        EXPECT_EQ(asked().size(), button == std::string("Button_Confirm") ? 1u : 0u);
        run(0.3);
    }
    auto paid = offering<RespRefreshMarketMsg>({8, 9, 10, 11, 12, 13});
    paid.set_surplusgold(1230);
    tell("ReqRefreshMarketMsg", paid);
    EXPECT_EQ(player->GetRole()->gold(), 1230);
    // Slot 2 was off because of 999 and now holds offer 9, so a redraw has to switch slots on as
    // well as off.
    EXPECT_TRUE(find("ImageView_Item2")->isEnabled());
}

// What the shops of arena, tower and guild send through the same popups.
TEST_F(Market, EveryShopAsksInItsOwnWords) {
    const struct {
        RefreshType shop;
        BuyType confirmed;
        const char *refresh, *buy;
    } shops[] = {{REFRESH_MARKET, BUY_MARKET, "ReqRefreshMarketMsg", "ReqBuyMarketItemMsg"},
                 {REFRESH_GUILD_STORE, BUY_GUILD_STORE, "ReqRefreshGuildShopMsg", "ReqBuyItemMsg"},
                 {REFRESH_ARENA_SHOP, BUY_ARENA_SHOP, "ReqRefreshShopMsg", "ReqBuyShopItemMsg"},
                 {REFRESH_TOWER_SHOP, BUY_TOWER_SHOP, "ReqRefreshExquisteTowerShopMsg",
                  "ReqBuyExquisteTowerShopItemMsg"}};
    // The popups hang directly on the town, without the shop they belong to, so what they send can
    // depend only on the values given to create().
    FinalMainLayer* hub = FinalMainLayer::getInstance();
    asked();
    for (const auto& [shop, confirmed, refresh, buy] : shops) {
        SCOPED_TRACE(refresh);
        hub->addChild(NewRefreshShopLayer::create(50, shop, shopFamily(shop).refreshMoney));
        run(0.3);
        tap("Button_Confirm");
        EXPECT_TRUE(isAsked(refresh));
        // A refresh request has no fields set, which protobuf encodes as zero bytes.
        EXPECT_EQ(lastBody, "");
        // No reply is told in this loop, so the wait for the network is ended by hand before the
        // next popup.
        ComLoadingLayer::RespNetworking(0);
        run(0.3);
        // An assertion, since the purchase popup below is made for offer 7 in every one of these
        // shops. The lookup of 7777 must come back empty.
        ASSERT_TRUE(shopFamily(shop).goods(7));
        EXPECT_FALSE(shopFamily(shop).goods(7777));
        hub->addChild(NewBuyItemConfirmLayer::create(7, confirmed));
        run(0.3);
        tap("Button_Confirm");
        EXPECT_TRUE(isAsked(buy));
        // In protobuf's encoding 08 is field 1 as a varint and 07 its value: each of the four
        // purchase messages carries the offer id in its first field.
        EXPECT_EQ(lastBody, "\x08\x07");
        ComLoadingLayer::RespNetworking(0);
        run(0.3);
    }
    const auto unknown = static_cast<RefreshType>(4);
    // The references keep both popups alive until their turn comes, as the second has no parent
    // while the first is shown.
    for (const Ref<Screen>& popup :
         {Ref<Screen>(NewRefreshShopLayer::create(50, unknown, CONSUME_GOLD)),
          Ref<Screen>(NewBuyItemConfirmLayer::create(7, static_cast<BuyType>(unknown)))}) {
        hub->addChild(popup);
        run(0.3);
        tap("Button_Confirm");
        run(0.3);
    }
    EXPECT_TRUE(asked().empty());
    // The two differ for a shop they don't know: the refresh popup closes on confirming, the
    // purchase popup stays. Neither sends anything.
    EXPECT_TRUE(isOpen("NewBuyItemConfirmLayer") && !isOpen("NewRefreshShopLayer"));
}

// ---- The item shop

TEST_F(Market, QuantitiesAreBoughtAtTheirPrice) {
    VShopItem offer;
    offer.set_itemid(30002);
    offer.set_shopid(4);
    offer.set_sellprice(25);
    FinalMainLayer::getInstance()->addChild(NewPropPopLayer::create(offer), 2);
    run(0.3);
    // The steps build on each other, starting from 1. Left_1 at 1 stays at 1, Right_2 adds ten and
    // Right_1 one. Left_2 isn't simply minus ten: from 12 it lands on 1, from 21 on 11. The sum
    // follows each step, for instance 25 * 12 = 300.
    for (auto [button, quantity] : {std::pair("Button_Left_1", 1),
                                    {"Button_Right_2", 11},
                                    {"Button_Right_1", 12},
                                    {"Button_Left_2", 1},
                                    {"Button_Right_2", 11},
                                    {"Button_Right_2", 21},
                                    {"Button_Left_2", 11},
                                    {"Button_Left_1", 10}}) {
        tap(button);
        EXPECT_EQ(textOf("Label_Pro_Num"), itostr(quantity));
        EXPECT_EQ(textOf("Label_Cur_Money"), itostr(25 * quantity));
    }
    // A tap on the popup's own background must not close it, or the purchase that follows would
    // find no button.
    tap("ImageView_Pop_Bg");
    asked();
    tap("Button_Buy");
    const auto request = sent<ReqItemBuyMsg>();
    EXPECT_EQ(request.num(), 10);
    EXPECT_EQ(request.shopid(), 4);

    RespItemBuyMsg answer;
    // A refusal keeps the popup open, with the success that follows as the contrast: only that
    // closes it and books gold and goods.
    answer.set_status(RespItemBuyMsg::FAILED_NOT_EXIST);
    tell("ReqItemBuyMsg", answer);
    EXPECT_TRUE(isOpen("NewPropPopLayer"));
    answer.set_status(RespItemBuyMsg::SUCC);
    answer.set_gold(1030);
    answer.mutable_item()->set_itemid(30002);
    answer.mutable_item()->set_pos(901);
    answer.mutable_item()->set_num(10);
    tell("ReqItemBuyMsg", answer);
    run(0.3);
    EXPECT_FALSE(isOpen("NewPropPopLayer"));
    EXPECT_EQ(player->GetRole()->gold(), 1030);
    EXPECT_EQ(GameBagManager::getIndance()->getOneItemToBag(901, false)->num(), 10);

    FinalMainLayer::getInstance()->addChild(NewPropPopLayer::create(offer), 2);
    run(0.3);
    // Raw touches, as the point lies outside the popup and has no widget name to tap.
    touch::began(0, {20, 300});
    touch::ended(0, {20, 300});
    run(0.3);
    EXPECT_FALSE(isOpen("NewPropPopLayer")) << "a touch beside it is the way out";
}

TEST_F(Market, OffersOfTheItemShopAreReplacedAsAWhole) {
    PushShopItemsMsg push;
    for (auto kind : {VShopItem::OFF_SALE, VShopItem::HOT_SALE}) {
        // Both entries share shop id 5 and differ in kind alone, so each has to land in the map of
        // its kind.
        push.add_shopitems()->set_shopid(5);
        push.mutable_shopitems()->rbegin()->set_cate(kind);
    }
    // Goes straight to the handler of message 272, since this is a push and no request precedes
    // it.
    MessageCmd::GetCmd()->HandleManager(272, encode(push));
    EXPECT_EQ(player->GetShopItemSpecialMap().size(), 1u);
    EXPECT_EQ(player->GetShopItemHotSaleMap().size(), 1u);
    // The second push has no hot offer. An update that merely added entries would leave the old
    // one in the map.
    push.mutable_shopitems()->RemoveLast();
    MessageCmd::GetCmd()->HandleManager(272, encode(push));
    EXPECT_TRUE(player->GetShopItemHotSaleMap().empty());
}
