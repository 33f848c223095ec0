/*
 * Photographs the shop's screens in chosen states: a test fills a reply, hands it over with `tell`
 * or straight to a layer, lets some time run and shoots the result under a name. Screens are
 * closed before the next one is opened, so that they don't cover each other. Each test ends by
 * demanding an empty log, which means that drawing these states gave no cause for a message.
 */
#include "shop/vip/NewGameVIP.h"
#include "town/look_stage.h"

#include "engine/platform/Inspect.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMBuyEnergy.pb.h"
#include "msg/KqMLotteryDraw.pb.h"
#include "msg/KqMMarket.pb.h"
#include "msg/KqMRoleVip.pb.h"
#include "msg/KqMStoneReward.pb.h"
#include "msg/KqMTreasureBowl.pb.h"
#include "shop/codes/NewConversionPlusLayer.h"
#include "shop/goods/NewPropPopLayer.h"
#include "shop/refreshable/NewBuyItemConfirmLayer.h"
#include "shop/vip/NewGameVIPLoading.h"

using namespace engine;

namespace {

// Adds nothing to `HubLook`; it gives these tests a suite name of their own.
class ShopLook : public HubLook {};

}  // namespace

TEST_F(ShopLook, OfTheMarket) {
    RespMarketInfoMsg market;
    for (int id : {23, 8, 13, 21, 16, 20}) {
        VGuildShopItem& offer = *market.add_vguildshopitemlist();
        offer.set_itemid(id);
        // Only offer 13 is sold, so one picture holds both kinds.
        offer.set_isselled(id == 13);
    }
    tell("ReqMarketInfoMsg", market);
    run(0.5);
    // The guide may lie over the market. It is closed only if present, since the test doesn't
    // depend on it.
    if (isOpen("GuidePromtLayer")) close("GuidePromtLayer");
    shoot("market");
    tap("ImageView_Item1");
    run(0.5);
    shoot("market-tip");
    close("NewMarket_Tips");
    tap("Button_Refresh");
    run(0.5);
    shoot("market-refresh");
    close("NewMarketLayer");
    // These two layers are created directly, without a reply that would open them.
    show(NewBuyItemConfirmLayer::create(7, BUY_ARENA_SHOP), "buy-confirm");
    VShopItem offer;
    offer.set_itemid(30002);
    offer.set_sellprice(25);
    show(NewPropPopLayer::create(offer), "quantity");
    // Comparing with an empty list, not just its size, makes a failure print the lines that were
    // logged.
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ShopLook, OfRecharging) {
    RespShowRechargeInfoMsg state;
    state.set_curgold(1280);
    // The first picture has only gold set; level, card and purchases are left at their defaults.
    // Later states are built on the same message, so whatever isn't set again carries over, such
    // as the 1280 gold.
    Town::open<NewGameVIP>()->InitMsg(state);
    run(0.5);
    shoot("vip-first");
    close("NewGameVIP");
    state.set_addupgold(7300);
    state.set_viplevel(6);
    state.set_hasboughtmonthcard(true);
    state.set_monthcardsurplusday(4);
    state.set_monthcardrenew(true);
    state.add_limitpurchaseid(7);
    state.add_vipspreeitemid(6);
    Town::open<NewGameVIP>()->InitMsg(state);
    run(0.5);
    shoot("vip");
    // Had there been more offers than find room.
    auto offers = dynamic_cast<ScrollView*>(find("ScrollView_Right_List"));
    // The list is made only 260 high so that the offers overflow and the shadows at its edges get
    // something to tell.
    offers->setSize({680, 260});
    // A shadow marks the side where more is hidden: at 0 percent only below, at 100 only above, at
    // 50 on both. The 50 comes last, so the picture after the loop shows both shadows.
    for (auto [percent, above, below] :
         {std::tuple(100.f, true, false), {0.f, false, true}, {50.f, true, true}}) {
        offers->scrollToPercent(percent);
        EXPECT_EQ(find("ImageView_Shadow_Top")->isVisible(), above) << percent;
        EXPECT_EQ(find("ImageView_Shadow_Down")->isVisible(), below) << percent;
    }
    shoot("vip-more");
    tap("Button_Privilege");
    run(0.5);
    shoot("vip-privilege");
    const Rect gift = inspect::find("ImageView_Pop_Gift")->worldBounds();
    // Pressing and releasing at the same point makes a tap. The point is the middle of the
    // picture: with x 100 and width 40 it lies at 120.
    touch::began(0, {gift.x + gift.width / 2, gift.y + gift.height / 2});
    touch::ended(0, {gift.x + gift.width / 2, gift.y + gift.height / 2});
    run(0.5);
    shoot("vip-gift");
    close("NewGameVIP");
    state.set_todayhasgotmonthcard(true);
    state.set_viplevel(12);
    state.set_addupgold(300000);
    Town::open<NewGameVIP>()->InitMsg(state);
    run(0.5);
    shoot("vip-top");
    show(NewGameVIPLoading::create(), "vip-loading");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ShopLook, OfTheLotteries) {
    RespLotteryDrawInfoMsg lottery;
    lottery.set_hastimes(20);
    lottery.set_surplustimes(13);
    lottery.set_extraawardtimes(6);
    lottery.set_extraaward(60003);
    tell("ReqLotteryDrawInfoMsg", lottery);
    run(0.5);
    shoot("lottery");
    RespLotteryDrawMsg prize;
    prize.set_rawardid(5);
    prize.set_surplustimes(12);
    tell("ReqLottryDrawMsg", prize);
    // The moments matter: 0.6 seconds after the prize the ring is photographed, at 1.9 the prize
    // itself, and the history is tapped only after 3.4.
    run(0.6);
    shoot("lottery-ring");
    run(1.3);
    shoot("lottery-prize");
    run(1.5);
    tap("Button_Award_History");
    RespLotteryListMsg won;
    // Twelve entries go through the prizes 1 to 8 and then 1 to 4 again.
    for (int i = 0; i < 12; ++i) won.add_lotterylist(1 + i % 8);
    tell("ReqLotteryListMsg", won);
    run(0.5);
    shoot("lottery-won");
    close("NewLuckyLottery");

    hub->OnStone();
    run(0.3);
    RespStoneRewardShowMsg stones;
    for (const char* name : {"漢中王", "西涼鐵騎大將軍", "赤壁借東風", "江東小霸王"}) {
        vStoneGetShow& winner = *stones.add_stonegetlist();
        winner.set_rolename(name);
        // The new entry is already counted here, so the sizes 1, 2, 3, 4 give the items 40201,
        // 40301, 40101 and 40201. The names run from three to seven characters, which shows how
        // the rows cope with long ones.
        winner.set_itemid(40101 + 100 * (stones.stonegetlist_size() % 3));
    }
    tell("ReqStoneRewardShowMsg", stones);
    run(0.5);
    shoot("stones");
    close("NewAmazingStoneLayer");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}

TEST_F(ShopLook, OfBowlEnergyAndCodes) {
    RespTreasureBowlRemainMsg bowl;
    bowl.set_maxcount(10);
    bowl.set_usecount(3);
    bowl.set_needgold(20);
    bowl.set_canbegetcoin(1280000);
    tell("ReqTreasureBowlRemainMsg", bowl);
    run(0.5);
    shoot("bowl");
    close("NewTreasureBasketLayer");
    hub->OnTreasureTip();
    run(0.5);
    shoot("bowl-tip");
    close("NewTreasureTipLayer");

    RespBuyEnerygInfo energy;
    energy.set_needgold(50);
    energy.set_buyenergy(60);
    energy.set_buytime(2);
    energy.set_nextviplv(4);
    energy.set_nextvipbuytime(6);
    tell("ReqBuyEnergyInfo", energy);
    run(0.5);
    shoot("energy-buy");
    close("NewEnargyErrorLayer");
    // With -1 there is no higher VIP level to advertise. The rest of the message stays, so the two
    // pictures differ only in this.
    energy.set_nextviplv(-1);
    tell("ReqBuyEnergyInfo", energy);
    run(0.5);
    shoot("energy-buy-top");
    close("NewEnargyErrorLayer");

    hub->OnConversion();
    run(0.5);
    shoot("gift-code");
    close("NewConversionLayer");
    show(NewConversionPlusLayer::create(), "gift-codes");
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
