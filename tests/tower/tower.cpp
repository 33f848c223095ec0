/*
 * Tests the tower from entrance to top: where it opens, its boxes, the climb, the reset, the way
 * into battle and the shop. The replies are told directly, many of them built by towerState() and
 * boxWith(), so a test decides when an answer comes, whether it comes twice and which screen is
 * still open. Two rules run through it: goods are booked even when their screen is gone, and a
 * refusal or a repeated answer books nothing.
 */
#include "battle/FlightMSG.h"
#include "core/ComLoadingLayer.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "tower/NewTowerLayer.h"
#include "tower_replies.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

class Tower : public TownStage {
  protected:
    Tower() : hub(enter()) { asked(); }

    void tellState(const RespEnterExquisiteTowerMsg& state) {
        tell("ReqEnterExquisiteTowerMsg", state);
        run(0.5);
    }
    // False for a missing button too, so a false answer alone does not prove that it is there.
    static bool isBright(const char* button) {
        Widget* found = find(button);
        return found && found->isBright();
    }
    // vitem and vgensoul hold totals after the box, addvitem what the box gave and the screen
    // shows. boxWith(30002, 10, 20) is a gain of 10 that makes 20.
    static RespOpenExquisiteTowerBoxMsg boxWith(int item, int count, int total) {
        RespOpenExquisiteTowerBoxMsg reply;
        VItem& stack = *reply.add_vitem();
        stack.set_itemid(item);
        stack.set_pos(901);
        stack.set_num(total);
        reply.add_addvitem()->set_itemid(item);
        reply.mutable_addvitem(0)->set_num(count);
        reply.add_vgensoul()->set_genid(11);
        reply.mutable_vgensoul(0)->set_num(total);
        return reply;
    }
    // Looks at place 901, where the replies here put their goods, and not at the whole bag; an
    // empty place counts as 0.
    static int owned() {
        const VItem* stack = GameBagManager::getIndance()->getOneItemToBag(901, false);
        return stack ? stack->num() : 0;
    }

    FinalMainLayer* hub;
};

}  // namespace

TEST_F(Tower, OpensWhereTheRoleLeftIt) {
    // Without a won battle the entrance opens. After one it is the tower itself, at floor 10 while
    // its box waits and 400 higher at floor 11.
    const struct {
        bool hasWon;
        int floor;
        const char* screen;
        double climbs;  // how far the floor lies above its place at first
    } cases[] = {
        {false, 11, "NewTowerEnter", 0}, {true, 10, "NewTowerLayer", 0}, {true, 11, "NewTowerLayer", 400}};
    for (const auto& [hasWon, floor, screen, climbs] : cases) {
        SCOPED_TRACE(floor);
        player->m_bTowerReturn = hasWon;
        tell("ReqEnterExquisiteTowerMsg", towerState(floor, 1, floor == 10));
        ASSERT_TRUE(isOpen(screen));
        // A screen without the arrow skips this check, so climbs matters just where it is found.
        if (Node* arrow = find("ImageView_Arrow")) {
            EXPECT_EQ(arrow->parent()->position().y, climbs);
        }
        player->GetRegisterLayer(screen)->removeFromParent();
        EXPECT_FALSE(player->m_bTowerReturn) << "counts once";
    }
    for (auto [status, text] : {std::pair(2, 1000), {3, 1003}}) {
        // A refusal with all its floors filled in must still open nothing.
        RespEnterExquisiteTowerMsg refused = towerState(11, 1);
        refused.set_status(static_cast<RespEnterExquisiteTowerMsg::Status>(status));
        tell("ReqEnterExquisiteTowerMsg", refused);
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_FALSE(isOpen("NewTowerEnter"));
    }
}

TEST_F(Tower, ABoxIsOpenedOnceAndLeadsUp) {
    Town::open<NewTowerLayer>()->InitData(towerState(15, 2, true));
    run(0.3);
    EXPECT_FALSE(isBright("Button_Fight"));
    tap("ImageView_Box");
    const auto request = sent<ReqOpenExquisiteTowerBoxMsg>();
    // The numbers fit one box for five floors: floor 15 holds box 15 / 5 = 3, and 1 and 2 are
    // opened already.
    EXPECT_EQ(request.boxid(), 3);
    for (auto [status, text] : {std::pair(2, 1000), {3, 1093}, {4, 1094}, {5, 1095}, {6, 1096}}) {
        // Each refusal has goods inside; none of them may reach the bag.
        RespOpenExquisiteTowerBoxMsg refused = boxWith(30002, 10, 10);
        refused.set_status(static_cast<RespOpenExquisiteTowerBoxMsg::Status>(status));
        tell("ReqOpenExquisiteTowerBoxMsg", refused);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    EXPECT_EQ(owned(), 0);
    EXPECT_TRUE(isAsked("ReqEnterExquisiteTowerMsg")) << "who has opened it already wants to go on";
    tell("ReqEnterExquisiteTowerMsg", towerState(15, 2, true));
    tap("ImageView_Box");
    ASSERT_TRUE(isAsked("ReqOpenExquisiteTowerBoxMsg")) << "still there";

    tell("ReqOpenExquisiteTowerBoxMsg", boxWith(30002, 10, 10));
    tell("ReqOpenExquisiteTowerBoxMsg", boxWith(30002, 10, 10));  // the answer comes twice
    EXPECT_EQ(owned(), 10);
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(11), 10);
    run(0.5);
    EXPECT_TRUE(find("NewTowerBoxAwardItem_1"));
    EXPECT_FALSE(find("NewTowerBoxAwardItem_2"));
    tap("Button_Ok");
    run(1.5);
    EXPECT_EQ(textOf("Label_Name"), "第16關");
    EXPECT_TRUE(isBright("Button_Fight"));
    // Waits once more, since a second climb set off by the repeated answer would show only now.
    run(1.5);
    EXPECT_EQ(textOf("Label_Name"), "第16關");

    // Without the tower the goods still arrive.
    player->GetRegisterLayer("NewTowerLayer")->removeFromParent();
    tell("ReqOpenExquisiteTowerBoxMsg", boxWith(30002, 10, 20));
    EXPECT_EQ(owned(), 20);
}

// The server has counted a box whose answer went with the line.
TEST_F(Tower, TheClimbGoesOnAfterALostLine) {
    // The line is lost either before the prize came or while it is still on show. In both cases
    // the server already stands at floor 16 with three boxes, and the climb must end there, not at
    // 17.
    for (bool prizeCame : {false, true}) {
        SCOPED_TRACE(prizeCame);
        Town::open<NewTowerLayer>()->InitData(towerState(15, 2, true));
        run(0.3);
        if (prizeCame) tell("ReqOpenExquisiteTowerBoxMsg", boxWith(30002, 10, 10));
        asked();
        player->tellReconnected();
        ASSERT_TRUE(isAsked("ReqEnterExquisiteTowerMsg"));
        tellState(towerState(16, 3));
        // The award has to be put away first; the climb waits for it.
        if (prizeCame) tap("Button_Ok");
        run(1.5);
        EXPECT_EQ(textOf("Label_Name"), "第16關");
        EXPECT_TRUE(isBright("Button_Fight"));
        player->GetRegisterLayer("NewTowerLayer")->removeFromParent();
    }
}

TEST_F(Tower, NothingLiesAboveTheTop) {
    Town::open<NewTowerLayer>()->InitData(towerState(20, 3, true));
    run(0.3);
    tell("ReqOpenExquisiteTowerBoxMsg", boxWith(30002, 1, 1));
    run(0.5);
    tap("Button_Ok");
    run(2);
    EXPECT_EQ(textOf("Label_Name"), "第20關");
    // The box of the last floor is empty now, and there is no floor 21 to climb to, so nothing is
    // requested.
    tap("ImageView_Box");
    EXPECT_TRUE(asked().empty());
}

TEST_F(Tower, BeginsAnewOnlyWhileResetsAreLeft) {
    RespEnterExquisiteTowerMsg state = towerState(7, 1);
    // towerState() leaves one reset, so this case takes it away.
    state.set_surplusreset(0);
    Town::open<NewTowerLayer>()->InitData(state);
    run(0.3);
    tap("Button_Reset");
    EXPECT_EQ(tip(), GameApi::GetString(1099));
    player->GetRegisterLayer("NewTowerLayer")->removeFromParent();

    Town::open<NewTowerLayer>()->InitData(towerState(7, 1));
    run(0.3);
    tap("Button_Reset");
    run(0.3);
    // A state told after a reconnection closes the open question, so it has to be called up again
    // below.
    player->tellReconnected();
    tellState(towerState(7, 1));
    EXPECT_FALSE(isOpen("NewTowerResetAskLayer")) << "it may have been answered";
    tap("Button_Reset");
    run(0.3);
    tap("Button_Ok");
    ASSERT_TRUE(isAsked("ReqResetExquisiteTowerMsg"));
    for (auto [status, text] : {std::pair(2, 1000), {3, 1098}, {4, 1099}}) {
        RespResetExquisiteTowerMsg refused;
        refused.set_status(static_cast<RespResetExquisiteTowerMsg::Status>(status));
        tell("ReqResetExquisiteTowerMsg", refused);
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_TRUE(isOpen("NewTowerLayer"));
    }
    // Success brings no floors with it: the client asks for the state, and that reply leads back
    // to the entrance.
    tell("ReqResetExquisiteTowerMsg", RespResetExquisiteTowerMsg());
    ASSERT_TRUE(isAsked("ReqEnterExquisiteTowerMsg"));
    tellState(towerState(1, 0));  // before the old floors have gone
    EXPECT_FALSE(isOpen("NewTowerLayer"));
    EXPECT_TRUE(isOpen("NewTowerEnter"));

    // The player has left meanwhile.
    player->GetRegisterLayer("NewTowerEnter")->removeFromParent();
    // The same success without a tower must not set off that request.
    tell("ReqResetExquisiteTowerMsg", RespResetExquisiteTowerMsg());
    EXPECT_TRUE(asked().empty());
}

TEST_F(Tower, ABattleNeedsItsTower) {
    RespCheckExquisiteTowerBattleMsg armies;
    armies.add_mygeninfolist()->set_genid(1);
    // The armies come before a tower is open and must not start a battle. Told again further down
    // with the tower there, they do: the town's main layer is gone then and the battle mode is
    // set.
    tell("ReqCheckExquisiteTowerBattleMsg", armies);
    EXPECT_EQ(FinalMainLayer::getInstance(), hub) << "nobody waits for it";
    Town::open<NewTowerLayer>()->InitData(towerState(7, 1));
    for (auto [status, text] : {std::pair(2, 73), {3, 644}, {4, 73}, {5, 1375}, {6, 160}, {7, 73}}) {
        armies.set_status(static_cast<RespCheckExquisiteTowerBattleMsg::Status>(status));
        tell("ReqCheckExquisiteTowerBattleMsg", armies);
        EXPECT_EQ(tip(), GameApi::GetString(text));
        EXPECT_EQ(FinalMainLayer::getInstance(), hub);
    }
    armies.set_status(RespCheckExquisiteTowerBattleMsg::SUCC);
    tell("ReqCheckExquisiteTowerBattleMsg", armies);
    EXPECT_FALSE(FinalMainLayer::getInstance());
    EXPECT_EQ(FlightMSG::getFlightMSGIndance()->battleMode, BATTLE_TOWER);
}

TEST_F(Tower, AResultWithoutItsBattleShowsNothing) {
    tell("ReqExquisiteTowerBattleMsg", RespExquisiteTowerBattleMsg());
    tell("ReqBattleFourBeastNewMsg", RespBattleFourBeastNewMsg());
    EXPECT_FALSE(isOpen("FlightEnd"));
}

TEST_F(Tower, SellsForItsOwnCoins) {
    Town::open<NewTowerLayer>()->InitData(towerState(7, 1));
    run(0.3);
    tap("Button_Shop");
    ASSERT_TRUE(isAsked("ReqOpenExquisteTowerShopMsg"));
    RespOpenExquisteTowerShopMsg goods;
    goods.set_status(RespOpenExquisteTowerShopMsg::OPEN_FAILED_UNKNOW);
    tell("ReqOpenExquisteTowerShopMsg", goods);
    EXPECT_FALSE(isOpen("NewTowerBoxShopLayer"));
    tap("Button_Shop");
    // Drops the request of this second tap, so that the check after the wait sees a new one.
    asked();
    ComLoadingLayer::RespNetworking(0);  // another reply has come
    // The shop's own answer never comes, and after 21 seconds the button has to ask again,
    // although another reply has ended the loading in between.
    run(21);
    tap("Button_Shop");
    EXPECT_TRUE(isAsked("ReqOpenExquisteTowerShopMsg")) << "there was no answer";
    goods.set_status(RespOpenExquisteTowerShopMsg::OPEN_SUCC);
    for (int id : {1, 9}) goods.add_vguildshopitemlist()->set_itemid(id);
    goods.set_curexquisitecoin(500);
    tell("ReqOpenExquisteTowerShopMsg", goods);
    run(0.5);
    tap("ImageView_PerWdtBg");
    run(0.3);
    tap("Button_Buy");
    const auto request = sent<ReqBuyExquisteTowerShopItemMsg>();
    EXPECT_EQ(request.id(), 1);
    run(0.3);
    for (auto [status, text] : {std::pair(2, 120), {3, 367}, {4, 893}, {5, 339}, {6, 73}, {7, 644}}) {
        RespBuyExquisteTowerShopItemMsg refused;
        refused.set_status(static_cast<RespBuyExquisteTowerShopItemMsg::Status>(status));
        tell("ReqBuyExquisteTowerShopItemMsg", refused);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    EXPECT_EQ(textOf("Label_MyJi"), "500");
    EXPECT_FALSE(find("ImageView_SoldAll")->isVisible());

    RespBuyExquisteTowerShopItemMsg bought;
    bought.mutable_vguildshopitem()->set_itemid(1);
    bought.mutable_vguildshopitem()->set_isselled(true);
    bought.set_curexquisitecoin(300);
    VItem& stack = *bought.add_vitem();
    stack.set_itemid(30003);
    stack.set_pos(901);
    stack.set_num(4);
    tell("ReqBuyExquisteTowerShopItemMsg", bought);
    // Here the balance is not set, and a field left out reads as its default in protobuf; the
    // label has to keep the 300 from the purchase.
    tell("ReqRefreshExquisteTowerShopMsg", RespRefreshExquisteTowerShopMsg());  // without the balance
    EXPECT_EQ(textOf("Label_MyJi"), "300");
    EXPECT_TRUE(find("ImageView_SoldAll")->isVisible());
    player->GetRegisterLayer("NewTowerBoxShopLayer")->removeFromParent();
    bought.mutable_vitem(0)->set_num(5);
    tell("ReqBuyExquisteTowerShopItemMsg", bought);
    EXPECT_EQ(owned(), 5) << "paid for, whatever has become of the shop";
}
