// Lotteries, the treasure bowl, energy.
#include "core/GameApi.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMBuyEnergy.pb.h"
#include "msg/KqMLotteryDraw.pb.h"
#include "msg/KqMPushRoleVip.pb.h"
#include "msg/KqMStoneReward.pb.h"
#include "msg/KqMTreasureBowl.pb.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

// Enters the town before each test, then plays the server by hand: `tell` delivers a reply under
// the name of its request, and the helpers read back the screen, the bag and the purse.
class Luck : public TownStage {
  protected:
    Luck() { enter(); }

    // Serves to open the lottery and also to refresh it while it is open. The draws made are
    // `total` minus `left`; for 10 and 3 that is 7.
    void openLottery(int total, int left, int extrasTaken) {
        RespLotteryDrawInfoMsg lottery;
        lottery.set_hastimes(total);
        lottery.set_surplustimes(left);
        lottery.set_reccontinuetimes(extrasTaken);
        lottery.set_extraaward(30002);
        tell("ReqLotteryDrawInfoMsg", lottery);
        run(0.3);
    }
    // Writes into an entry that the reply itself owns, as `mutable_` and `add_` hand them out, so
    // nothing has to be freed.
    static void fill(VItem* stack, int position, int count) {
        stack->set_itemid(30002);
        stack->set_pos(position);
        stack->set_num(count);
    }
    // Counts what lies at one place of the bag, not all items of a kind. An empty place gives null
    // and counts as 0.
    static int held(int position) {
        const VItem* stack = GameBagManager::getIndance()->getOneItemToBag(position, false);
        return stack ? stack->num() : 0;
    }
    // This is the game's own idea of the purse, which changes only when it accepts a reply.
    int gold() { return player->GetRole()->gold(); }
    // Takes the layer away without a tap on its button, so that a reply can arrive when nobody is
    // looking any more.
    void leave(const char* screen) { player->GetRegisterLayer(screen)->removeFromParent(); }
};

}  // namespace

TEST_F(Luck, SixDrawsBringSomethingExtra) {
    // The progress is the draws made less six for each extra already taken, and from six on an
    // extra can be claimed. So 10, 3, 1 gives 7 - 6 = 1 and no claim, while 20, 7, 0 gives 13 and
    // a claim.
    const struct {
        int total, left, taken;
        const char* progress;
        bool claim;
    } states[] = {
        {10, 3, 1, "1", false}, {10, 4, 0, "6", true}, {10, 3, 0, "7", true}, {20, 7, 0, "13", true}};
    for (const auto& state : states) {
        openLottery(state.total, state.left, state.taken);
        EXPECT_EQ(textOf("LabelAtlas_TodayFirst"), state.progress);
        EXPECT_EQ(find("Button_Ling")->isEnabled(), state.claim) << state.progress;
    }
    // Reading the requests also forgets them. Dropping the result here leaves only what the next
    // tap sends.
    asked();
    tap("Button_Ling");
    EXPECT_TRUE(isAsked("ReqReceiveContinueMsg"));
    RespReceiveContinueMsg extra;
    fill(extra.mutable_rawarditem(), 910, 1);
    extra.set_newrandomid(999);  // no such row
    tell("ReqReceiveContinueMsg", extra);
    EXPECT_EQ(held(910), 1);
    // Thirteen draws less the six just used up leave 7. That is enough for another extra, which is
    // why the last tap of this test can ask again.
    EXPECT_EQ(textOf("LabelAtlas_TodayFirst"), "7");
    tap("Button_Ling");
    EXPECT_TRUE(asked().empty()) << "the prize is in front of everything";
    // Two seconds clear the prize away, and the button can be reached again.
    run(2);
    tap("Button_Ling");
    EXPECT_TRUE(isAsked("ReqReceiveContinueMsg"));
}

TEST_F(Luck, TheFirstDrawAfterMidnightBeginsAnew) {
    // Eighteen draws and three extras: yesterday's account comes out at exactly 0.
    openLottery(20, 2, 3);
    asked();
    tap("Button_Lottery");
    RespLotteryDrawMsg prize;
    // The draws left rise from 2 to 19, which a draw alone can't do, so a new day has begun. With
    // the old extras, progress would be 1 - 18 = -17, hence the lottery has to be asked for
    // afresh.
    prize.set_surplustimes(19);
    tell("ReqLottryDrawMsg", prize);
    EXPECT_TRUE(isAsked("ReqLotteryDrawInfoMsg")) << "the extras taken yesterday don't count any more";
}

TEST_F(Luck, PrizesArriveWhoeverLooks) {
    openLottery(10, 10, 0);
    asked();
    tap("Button_Lottery");
    EXPECT_TRUE(isAsked("ReqLottryDrawMsg"));
    RespLotteryDrawMsg prize;
    prize.set_rawardid(1);
    prize.set_surplustimes(9);
    prize.set_rolegold(1230);
    fill(prize.mutable_rewarditem(), 911, 5);
    tell("ReqLottryDrawMsg", prize);
    EXPECT_EQ(textOf("Label_TodayFirst"), "1");
    run(0.3);
    EXPECT_NE(tip(), GameApi::GetString(756, "還魂丹", 1)) << "the ring still runs";
    // Tapping again while the ring runs skips the wait and shows the prize at once.
    tap("Button_Lottery");
    EXPECT_EQ(tip(), GameApi::GetString(756, "還魂丹", 1));
    leave("NewLuckyLottery");
    // The layer is gone, yet the prize was drawn: the place in the bag must go from 5 to 6 and the
    // purse to 1180, both without a screen.
    fill(prize.mutable_rewarditem(), 911, 6);
    prize.set_rolegold(1180);
    tell("ReqLottryDrawMsg", prize);
    EXPECT_EQ(held(911), 6);
    EXPECT_EQ(gold(), 1180);
    for (auto [status, text] : {std::pair(3, 812), {5, 813}}) {
        prize.set_status(static_cast<RespLotteryDrawMsg::Status>(status));
        // A refusal carries a purse of 1 that must not be believed; the gold is still 1180 after
        // both refusals.
        prize.set_rolegold(1);
        tell("ReqLottryDrawMsg", prize);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    EXPECT_EQ(gold(), 1180);
}

TEST_F(Luck, TheHistoryBeginsWithTheLatest) {
    openLottery(10, 10, 0);
    tap("Button_Award_History");
    run(0.3);
    RespLotteryListMsg won;
    tell("ReqLotteryListMsg", won);
    EXPECT_TRUE(find("Label_Nothing")->isVisible());
    // Together with the entry after the loop there are 31, of which the last twenty are 11 to 30.
    // The unknown 999 at 28 falls among them and gets no row, so 19 remain.
    for (int i = 0; i < 30; ++i) won.add_lotterylist(i == 28 ? 999 : 1);
    won.add_lotterylist(3);
    tell("ReqLotteryListMsg", won);
    const auto& rows = find("ScrollView_GetReward")->children();
    ASSERT_EQ(rows.size(), 19u) << "of the last twenty one is unknown";
    // The entry added last, prize 3, must come first. It is the only one that shows 5, so it can't
    // be mistaken for the others.
    EXPECT_EQ(text(rows.front(), "Label_Num"), "5");
    EXPECT_EQ(text(rows.back(), "Label_Num"), "1");
    // The order of the children says nothing about where they lie, so the positions are compared
    // too.
    EXPECT_GT(rows.front()->position().y, rows.back()->position().y);
    leave("NewLuckyLottery");
    // No check follows: it is enough that a history arriving after its layer has gone does no
    // harm.
    tell("ReqLotteryListMsg", won);
}

TEST_F(Luck, StonesAreCutForGold) {
    FinalMainLayer::getInstance()->OnStone();
    run(0.5);
    RespStoneRewardShowMsg winners;
    winners.set_remainfreecount(1);
    // Item 999 is unknown and gets no row, so three winners make two.
    for (int item : {40101, 999, 40201}) winners.add_stonegetlist()->set_itemid(item);
    tell("ReqStoneRewardShowMsg", winners);
    EXPECT_EQ(find("ScrollView_LotteryResult")->children().size(), 2u);
    RespStoneRewardShowMsg many;
    for (int i = 0; i < 80; ++i) many.add_stonegetlist()->set_itemid(40101);
    tell("ReqStoneRewardShowMsg", many);
    auto list = dynamic_cast<engine::ScrollView*>(find("ScrollView_LotteryResult"));
    // Unlike the history of the lottery, this list isn't cut to the last twenty: its height must
    // have room for all 80 rows.
    EXPECT_EQ(list->innerSize().height, 80 * list->children().front()->size().height) << "all winners";
    // The long list had no free cut in it. Sending the first one again brings that one back, and
    // while it lasts the single paid cut is disabled.
    tell("ReqStoneRewardShowMsg", winners);
    EXPECT_TRUE(find("Button_FreeLottery")->isEnabled() && !find("Button_LotteryOnce")->isEnabled());
    asked();
    tap("Button_LotteryFiveTimes");
    const auto request = sent<ReqStoneRewardMsg>();
    EXPECT_EQ(request.cuttype(), ReqStoneRewardMsg::STONE_CUT_5);
    RespStoneRewardMsg cut;
    cut.set_curgold(1130);
    fill(cut.add_vitem(), 912, 2);
    fill(cut.add_vitem(), 913, 1);
    tell("ReqStoneRewardMsg", cut);
    // The two stacks go to separate places, 2 and 1, and both must arrive.
    EXPECT_EQ(held(912) + held(913), 3);
    EXPECT_TRUE(isAsked("ReqStoneRewardShowMsg")) << "the winners have changed";
    RespStoneRewardMsg refused;
    refused.set_status(RespStoneRewardMsg::FAILED_GOLD_NOT_ENOUGH);
    tell("ReqStoneRewardMsg", refused);
    // The refusal leaves its gold field at 0, and that must not overwrite the 1130 of the paid
    // cut.
    EXPECT_EQ(gold(), 1130);
    ComLoadingLayer::RespNetworking(0);
    run(0.3);
    asked();
    tap("Button_Sure");
    EXPECT_TRUE(isAsked("ReqShowRechargeInfoMsg")) << "the offer of gold lies in front of the stones";
}

TEST_F(Luck, TheBowlTurnsGoldIntoCoin) {
    RespTreasureBowlRemainMsg remain;
    // Even with this status the bowl opens and shows what is left, 10 - 3 = 7.
    remain.set_status(RespTreasureBowlRemainMsg::FAILED_MAX);
    remain.set_usecount(3);
    remain.set_maxcount(10);
    tell("ReqTreasureBowlRemainMsg", remain);
    run(0.3);
    EXPECT_EQ(textOf("Label_RemainCount"), "7");
    RespTreasureBowlRechargeMsg use;
    use.set_status(RespTreasureBowlRechargeMsg::CRIT);
    use.set_usecount(4);
    use.set_addcoin(8000);
    use.set_critrate(2);
    use.set_curcoin(36640);
    use.set_curgold(1260);
    use.set_nextcostgold(20);
    tell("ReqTreasureBowlRechargeMsg", use);
    EXPECT_EQ(tip(), GameApi::GetString(832, 2, 8000));
    EXPECT_EQ(textOf("Label_RemainCount"), "6");
    EXPECT_EQ(textOf("LabelAtlas_UseYuan"), "20");
    leave("NewTreasureBasketLayer");
    use.set_curcoin(44640);
    // The reply comes after the bowl was taken away, and the coin must be booked all the same.
    tell("ReqTreasureBowlRechargeMsg", use);
    EXPECT_EQ(player->GetRole()->coin(), 44640) << "it was paid for";

    // Without gold the bowl gives way to the offer of more.
    tell("ReqTreasureBowlRemainMsg", remain);
    run(0.3);
    use.set_status(RespTreasureBowlRechargeMsg::FAILED_GOLD_NOT_ENOUGH);
    // A failed use carries a purse of 0, which must be ignored: the coin is still 44640 below.
    use.set_curcoin(0);
    tell("ReqTreasureBowlRechargeMsg", use);
    run(0.3);
    EXPECT_FALSE(isOpen("NewTreasureBasketLayer"));
    EXPECT_TRUE(isOpen("NewPrivilegeTipLayer"));
    EXPECT_EQ(player->GetRole()->coin(), 44640);
    leave("NewPrivilegeTipLayer");

    for (bool sure : {true, false}) {
        FinalMainLayer::getInstance()->OnTreasureTip();
        run(0.3);
        // Forgets whatever opening the layer may have sent, so that the count belongs to the
        // button alone: one request for yes, none for no.
        asked();
        tap(sure ? "Button_Sure" : "Button_Cancel");
        EXPECT_EQ(asked().size(), sure ? 1u : 0u);
        ComLoadingLayer::RespNetworking(0);
        run(0.3);
    }
}

TEST_F(Luck, EnergyIsBought) {
    RespBuyEnerygInfo terms;
    terms.set_needgold(50);
    terms.set_buytime(2);
    terms.set_nextviplv(4);
    terms.set_nextvipbuytime(6);
    tell("ReqBuyEnergyInfo", terms);
    run(0.3);
    EXPECT_EQ(textOf("Label_Surplus"), "今日還可購買2次");
    EXPECT_EQ(textOf("Label_Vip"), "升至VIP4，每日可購買");
    RespBuyEnergy bought;
    bought.set_status(RespBuyEnergy::BUY_ENERGY_FIALED_TIMEFULL);
    bought.set_roleenergy(1);
    tell("ReqBuyEnergy", bought);
    EXPECT_EQ(tip(), GameApi::GetString(1035));
    // A refusal leaves the layer open, whereas the success further down closes it.
    EXPECT_TRUE(isOpen("NewEnargyErrorLayer"));
    ComLoadingLayer::RespNetworking(0);
    // A push answers no request, so it can't be delivered with `tell`. It goes in as an encoded
    // message under its command number, and the open layer has to react by asking for its terms.
    MessageCmd::GetCmd()->HandleManager(364, encode(RespPushRoleVipMsg()));
    EXPECT_TRUE(isAsked("ReqBuyEnergyInfo")) << "the recharge may have changed the terms";
    bought.set_status(RespBuyEnergy::BUY_ENERGY_SUCC);
    bought.set_roleenergy(106);
    bought.set_rolegold(1230);
    bought.set_boughtenergy(3);
    tell("ReqBuyEnergy", bought);
    run(0.3);
    EXPECT_FALSE(isOpen("NewEnargyErrorLayer"));
    // The same reply again with 60 more energy, now that the layer has closed: the role must still
    // be brought up to date.
    bought.set_roleenergy(166);
    tell("ReqBuyEnergy", bought);
    EXPECT_EQ(player->GetRole()->energy(), 166);
    EXPECT_EQ(gold(), 1230);
    EXPECT_EQ(player->m_iBoughtEnergy, 3);
}

// When the line breaks after the tap, nobody knows whether the purchase went through. The layer
// therefore closes, so that a second tap can't pay twice. Without a purchase under way it stays
// and asks again, as the next test shows.
TEST_F(Luck, EnergyIsNotBoughtAgainByWhoReconnects) {
    tell("ReqBuyEnergyInfo", RespBuyEnerygInfo());
    run(0.3);
    tap("Button_Ok");
    EXPECT_TRUE(isAsked("ReqBuyEnergy"));
    player->tellReconnected();
    run(0.3);
    EXPECT_FALSE(isOpen("NewEnargyErrorLayer"));
}

// A reply that was lost has changed what these show.
TEST_F(Luck, WhatIsLeftIsAskedForAgainAfterALostLine) {
    RespTreasureBowlRemainMsg bowl;
    bowl.set_maxcount(10);
    bowl.set_usecount(3);
    RespBuyEnerygInfo energy;
    energy.set_buytime(5);
    energy.set_nextviplv(4);
    // Opens a layer with `state`, reconnects, and expects the same request once more before the
    // changed state is delivered. `change` runs between the two replies and edits the very object
    // that `state` refers to, so the second `tell` sends the new figures.
    const auto comeBack = [&](const char* request, auto& state, auto change) {
        tell(request, state);
        run(0.3);
        asked();
        player->tellReconnected();
        EXPECT_TRUE(isAsked(request));
        change();
        tell(request, state);
    };
    // One more use was booked while the line was down, so 10 - 4 = 6 must replace the 7 shown
    // before.
    comeBack("ReqTreasureBowlRemainMsg", bowl, [&] { bowl.set_usecount(4); });
    EXPECT_EQ(textOf("Label_RemainCount"), "6");
    leave("NewTreasureBasketLayer");
    comeBack("ReqBuyEnergyInfo", energy, [&] { energy.set_buytime(4); });
    EXPECT_EQ(textOf("Label_Surplus"), "今日還可購買4次");
    leave("NewEnargyErrorLayer");
    // The lottery is filled through its own helper, so the same steps are written out here: 5
    // draws made before the break, 6 after it.
    openLottery(10, 5, 0);
    asked();
    player->tellReconnected();
    EXPECT_TRUE(isAsked("ReqLotteryDrawInfoMsg"));
    openLottery(10, 4, 0);
    EXPECT_EQ(textOf("Label_TodayFirst"), "6");
}
