// A request that costs something is carried out, and its answer is lost with the line.
#include "core/GameApi.h"
#include "core/Town.h"
#include "generals/new_player.h"
#include "login/WebPlatform.h"
#include "login_stage.h"
#include "msg/KqMAddBagGird.pb.h"
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMBuyEnergy.pb.h"
#include "msg/KqMEquipStrengthen.pb.h"
#include "msg/kqMGuildDonate.pb.h"
#include "msg/KqMItemOpenGift.pb.h"
#include "msg/KqMItemSell.pb.h"
#include "msg/KqMItemUseSpecial.pb.h"
#include "msg/KqMItemWear.pb.h"
#include "msg/KqMLotteryDraw.pb.h"
#include "msg/KqMMailAttachGetAll.pb.h"
#include "msg/KqMMarket.pb.h"
#include "msg/KqMModify.pb.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMStoneReward.pb.h"
#include "msg/KqMTreasureBowl.pb.h"
#include "Owned.h"

namespace {

// Puts a prepared player into the town and breaks the line at chosen requests. The measure is the
// server's answer to "player all": ownedHere describes the client's state in the same form, and
// once the player is back the two texts must be equal.
class LostReplies : public LoginStage {
  protected:
    // The goods are ordered before the player enters, so they reach him with the state he gets on
    // entering. The order matters again at the end: the tap needs the entry layer, and that needs
    // a zone.
    void enterTown() {
        for (const char* goods :
             {"role", "level 60", "vip 10", "guide -1", "gold 50000", "coin 5000000", "general 2 60",
              "wears 2 10231 12", "general 3 20", "souls 4 200", "item 60001 2", "item 30002 6",
              "item 40101 20", "item 10331 1", "guild 3 5000", "mail gold 50 賀禮 笑納"}) {
            server.order(goods);
        }
        GameBagManager::getIndance()->removeAllItemToBag();  // of the test before
        // Generals are kept outside the fixture like the bag, so those of an earlier test must go
        // as well.
        forgetGenerals();
        GamePlayer* player = GamePlayer::GetPlayer();
        player->m_strAccount = player->m_strPassword = "zhaoyun";
        player->m_iMainState = MainState::backFromBattle;  // no popups
        // A zone list read from a written-out reply replaces the account login, which these tests
        // don't need.
        WebReply::read(R"({"zones":[{"id":1,"name":"a","status":1,"areaName":"中原"}]})").value().takeZones();
        scene()->AddEnterLayer();
        settle();
        tap("Button_ClickEnterGame");
        ASSERT_TRUE(opens("FinalMainLayer"));
        settle();
    }
    // Finds the first stack of an item. Positions are looked up just before they are used, since
    // earlier requests may have changed the bag. An assertion that returns can't be used in a
    // function with a result, so a missing item is reported and 0 returned.
    static int positionOf(int itemId) {
        for (const auto& [position, item] : GameBagManager::getIndance()->getItemToBag(false)) {
            if (item.itemid() == itemId) return position;
        }
        ADD_FAILURE() << "no " << itemId << " in the bag";
        return 0;
    }

    // Afterwards the player has what the server says.
    template <class Request>
    void lose(const std::function<void(Request&)>& fill = [](Request&) {}) {
        Request request;
        fill(request);
        // The type name of the message is also the name under which it is sent and ordered. The
        // state is taken before the loss so that a change can be proved: a refused request would
        // leave both sides equal and otherwise pass unnoticed.
        const std::string name = request.GetTypeName(), before = server.order("player all");
        SCOPED_TRACE(name);
        // Must be ordered before the request is sent, because it applies to the next one with this
        // name.
        server.order("on " + name + " cut");
        GameApi::SendMsg(name, &request);
        ASSERT_TRUE(opens("NewOfflineErrorLayer"));
        run(0.5);
        tap("NewOfflineErrorLayer/Button_Ok");
        settle();
        const std::string there = server.order("player all");
        EXPECT_NE(there, before) << "the server refused it";
        EXPECT_EQ(ownedHere(), there);
        EXPECT_EQ(std::to_string(GamePlayer::GetPlayer()->GetRole()->energy()),
                  server.order("player energy"));
    }

    bool battleBegins() {
        // The server starts the battle unasked, so comes sees nothing awaited and spends game time
        // without a pause. Thirty seconds are about 900 steps, and a millisecond in each gives the
        // message roughly a second of real time to arrive.
        return comes(
            [] {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));  // nobody has asked for it
                return isOpen("FlightLogic");
            },
            30);
    }

    // A battle begins; the answer to its result is lost, and then the line with those to `later`.
    void loseOutcome(const char* result, const std::vector<const char*>& later, const char* how = "cut") {
        std::string trace = std::string(result) + " " + how + ", then";
        for (const char* request : later) trace += std::string(" ") + request;
        SCOPED_TRACE(trace);
        // Taken before the battle, so that its winnings show up as a difference at the end.
        const std::string before = server.order("player all");
        ASSERT_TRUE(battleBegins());
        server.order(std::string("on ") + result + " " + how);
        // The battle runs by itself until its result is sent and the answer lost; 100 seconds of
        // game time leave room for that.
        ASSERT_TRUE(comes([] { return isOpen("NewOfflineErrorLayer"); }, 100));
        for (const char* request : later) {
            // The next break is ordered while the question is still open, as its Ok starts the
            // requests that are to meet it.
            server.order(std::string("on ") + request + " cut");
            run(0.5);
            tap("NewOfflineErrorLayer/Button_Ok");
            ASSERT_TRUE(comes([&] { return isOpen("NewOfflineErrorLayer"); }));
        }
        run(0.5);
        // No break is waiting any more, so this Ok brings the player back for good and the end of
        // the battle appears with its button.
        tap("NewOfflineErrorLayer/Button_Ok");
        ASSERT_TRUE(comes([] { return find("Button_exit"); }, 10));
        settle();
        const std::string there = server.order("player all");
        // What a guild wins is fetched later.
        if (result != std::string("ReqBattleGuildNewMsg")) {
            EXPECT_NE(there, before) << "nothing was won";
        }
        EXPECT_EQ(ownedHere(), there);
        run(5);
        // One tap need not be enough to leave, so the button is pressed again each second while
        // the layer is there.
        while (isOpen("FlightEnd")) {
            tap("Button_exit");
            run(1);
        }
    }
};

}  // namespace

// The line is lost with a battle's outcome, and again while the player comes back.
TEST_F(LostReplies, ABattleCountsOnceHoweverOftenTheLineBreaks) {
    enterTown();
    // Each list names the requests whose answers are lost one after another on the way back; with
    // an empty one the first reconnection succeeds. Seven lists with two kinds of loss make 14
    // battles in one session, so anything left over from one battle would show in the next.
    const std::vector<const char*> breaks[] = {
        {},
        {"ReqReLoginMsg"},
        {"ReqReLoginMsg", "ReqReLoginMsg"},
        {"ReqReLoginMsg", "ReqEnterGameMsg"},
        {"ReqEnterGameMsg"},
        {"ReqFinalHurdleBattleNewMsg"},
        {"ReqReLoginMsg", "ReqFinalHurdleBattleNewMsg", "ReqEnterGameMsg"},
    };
    for (const auto& later : breaks) {
        // cut ends the line in place of an answer, rubbish sends something that can't be read;
        // both must lead to the same question.
        for (const char* how : {"cut", "rubbish"}) {
            server.order("battle 1101");
            loseOutcome("ReqFinalHurdleBattleNewMsg", later, how);
            ASSERT_TRUE(opens("FinalMainLayer"));
            settle();
        }
    }
}

// The state that was asked for behind it is faster.
TEST_F(LostReplies, AResultThatIsAnsweredLateCountsOnce) {
    enterTown();
    server.order("chance 6");
    server.order("battle 1101");
    ASSERT_TRUE(battleBegins());
    server.order("on ReqFinalHurdleBattleNewMsg cut");
    ASSERT_TRUE(comes([] { return isOpen("NewOfflineErrorLayer"); }, 100));
    run(0.5);
    // The first sending was already carried out. When the result is sent again after the
    // reconnection, its answer is held back at the server.
    server.order("on ReqFinalHurdleBattleNewMsg hold");
    tap("NewOfflineErrorLayer/Button_Ok");
    // Waits for exactly the order this test is about: the state has been answered and the result
    // has not. That state already contains the winnings, so the late answer must not add them a
    // second time.
    ASSERT_TRUE(comes([] {
        return GameApi::awaitsReply("ReqFinalHurdleBattleNewMsg") && !GameApi::awaitsReply("ReqEnterGameMsg");
    }));
    server.order("release");
    ASSERT_TRUE(opens("FlightEnd"));
    settle();
    EXPECT_EQ(ownedHere(), server.order("player all"));
}

TEST_F(LostReplies, ABattleWhoseResultTheServerRefusesCanBeLeft) {
    enterTown();
    server.order("battle 1101");
    ASSERT_TRUE(battleBegins());
    // With always, the order stays in force, so the result is refused again after the
    // reconnection. The player must then reach the town instead of being asked without end.
    server.order("on ReqFinalHurdleBattleNewMsg refuse always");
    ASSERT_TRUE(comes([] { return isOpen("NewOfflineErrorLayer"); }, 100));
    run(0.5);
    tap("NewOfflineErrorLayer/Button_Ok");
    EXPECT_TRUE(opens("FinalMainLayer"));
    EXPECT_FALSE(isOpen("NewOfflineErrorLayer"));
}

// Who has said no once isn't sent away for it after he has come back.
TEST_F(LostReplies, ADeclinedReconnectionIsForgottenWithTheNextOne) {
    enterTown();
    server.order("battle 1101");
    ASSERT_TRUE(battleBegins());
    // Each sending of the result loses the line again, so the question returns after the Ok too.
    server.order("on ReqFinalHurdleBattleNewMsg cut always");
    // The two refusals have a successful return between them. The last Cancel must therefore count
    // as a first one, which leaves the battle and the question standing.
    for (const char* answer : {"Cancel", "Ok", "Cancel"}) {
        ASSERT_TRUE(comes([] { return isOpen("NewOfflineErrorLayer"); }, 100));
        run(0.5);
        tap(std::string("NewOfflineErrorLayer/Button_") + answer);
    }
    run(1);
    EXPECT_TRUE(isOpen("FlightScene"));
    EXPECT_TRUE(isOpen("NewOfflineErrorLayer"));
}

// He leaves the game to switch the network on again.
TEST_F(LostReplies, APausedBattleWaitsForWhoReconnects) {
    enterTown();
    server.order("battle 1101");
    ASSERT_TRUE(battleBegins());
    run(5);
    tap("Button_Pause");
    // Reports the loss directly, so the test needn't wait for a real timeout.
    MessageUtil::getInstance()->netTimeOut();
    Application::enterBackground();
    Application::enterForeground();
    tap("NewOfflineErrorLayer/Button_Ok");
    settle();
    tap("Button_close");
    // The battle was paused by its button and then went through the background and a reconnection.
    // Closing the pause once must be enough to let the director run again.
    EXPECT_FALSE(engine::director::isPaused());
}

TEST_F(LostReplies, EveryKindOfBattleEndsOnceAndLeadsBack) {
    // One way into a battle and out again: how its first screen is opened, the buttons up to the
    // lineup, the request that carries the result, and the layer that must be there afterwards.
    struct Battle {
        std::function<void()> open;
        std::vector<const char*> taps;  // the way to the lineup
        const char* request;
        const char* backTo;
    };
    const Battle battles[] = {
        {[] { Town::getInstance()->OnAthletic(); },
         {"Button_Info5", "NewCommonBillBoardTipLayer/Button_Challenge"},
         "ReqAthleticBattleNewMsg",
         "NewBattleLayer"},
        {[] { Town::getInstance()->OnTower(); },
         {"NewTowerEnter/Button_Enter", "Button_Fight"},
         "ReqExquisiteTowerBattleMsg",
         "NewTowerLayer"},
        {[] { Town::getInstance()->OnAltar(); },
         {"Button_ZhuQue", "ImageView_Level1/Button_Difficulty", "Button_FaG"},
         "ReqBattleFourBeastNewMsg",
         "NewFourMatrixEach"},
        {[] { Town::getInstance()->OnKoming(); },
         {"Button_Tan", "Button_JiTui", "Button_EASY"},
         "ReqKomingBattleNewMsg",
         "NewKongMingHelpLayer"},
        {[] { GameApi::SendMsg("ReqShowSoulChallengeMsg"); },
         {"Button_BuZhen"},
         "ReqSoulsBattleNewMsg",
         "NewVersionSpiritEntryScene"},
        {[] { Town::getInstance()->OnGuild(); },
         {"Button_GuildBattle", "Button_EnterBattle", "Button_Level1",
          "NewGuildLevelInfoLayer/Button_Attack"},
         "ReqBattleGuildNewMsg",
         "NewGuildBattleMapLayer"},
    };
    setenv("TZ", "UTC", 1);  // the boss comes by the hours of the device
    constexpr int whenTheBossIsThere = 1700053500;
    // The clock is set before the player enters, so the client never sees another hour in this
    // test.
    server.order("clock " + std::to_string(whenTheBossIsThere));
    enterTown();
    for (const Battle& battle : battles) {
        SCOPED_TRACE(battle.request);
        battle.open();
        // A button may exist before it can be touched, for instance while a popup is still
        // opening, so each step waits for both and then for things to come to rest.
        auto follow = [&](const char* button) {
            ASSERT_TRUE(comes([&] {
                engine::Node* node = find(button);
                return node && engine::inspect::isTouchable(*node);
            })) << button;
            settle();
            tap(button);
            settle();
        };
        for (const char* button : battle.taps) follow(button);
        // The lineup is filled with generals 2 and 3, the two that enterTown has ordered.
        follow("GeneralsList_2");
        follow("GeneralsList_3");
        follow("Button_start");
        loseOutcome(battle.request, {"ReqReLoginMsg"});
        ASSERT_TRUE(opens(battle.backTo));
        settle();
        // Clears the way back to the town, so the next kind of battle starts from there and can't
        // find this layer.
        GamePlayer::GetPlayer()->GetRegisterLayer(battle.backTo)->removeFromParent();
        run(1);
    }
}

TEST_F(LostReplies, LeaveThePlayerWithWhatTheServerSays) {
    enterTown();
    // Both sides must agree before the first loss, or the later comparisons would say nothing
    // about the lost answers.
    ASSERT_EQ(ownedHere(), server.order("player all"));

    // All requests share one session and each starts from what the one before has left. Of the six
    // items 30002 two are sold here, which leaves enough for the one used further down.
    lose<ReqItemSellMsg>([](auto& sale) {
        sale.set_pos(positionOf(30002));
        sale.set_itemid(30002);
        sale.set_num(2);
        sale.set_bagtype(1);
    });
    lose<ReqItemOpenGiftMsg>([](auto& box) { box.set_bagpos(positionOf(60001)); });
    lose<ReqItemSpecialUseMsg>([](auto& pill) {
        pill.set_bagpos(positionOf(30002));
        pill.set_num(1);
        pill.set_genid(3);
    });
    lose<ReqItemWearMsg>([](auto& piece) {
        piece.set_bagpos(positionOf(10331));
        piece.set_genid(2);
    });
    lose<ReqGenEquipStrengthenMsg>([](auto& work) {
        work.set_genid(2);
        work.set_equptype(static_cast<EEqupType>(1));
        work.set_strengthentimes(3);
    });
    lose<ReqItemAdvancedMsg>([](auto& gems) {
        gems.set_itemid(40101);
        gems.set_itemnum(5);
    });
    lose<ReqAddBagGirdMsg>();
    lose<ReqRecruitSoulMsg>([](auto& souls) {
        souls.set_soultype(ReqRecruitSoulMsg::SOUL_RECRUIT);
        souls.set_genid(4);
    });
    lose<ReqRecruitGeneralTenTimesMsg>();
    lose<ReqRefreshMarketMsg>();
    lose<ReqStoneRewardMsg>([](auto& cut) { cut.set_cuttype(ReqStoneRewardMsg::STONE_CUT_5); });
    lose<ReqLottryDrawMsg>();
    lose<ReqTreasureBowlRechargeMsg>();
    lose<ReqBuyEnergy>();
    lose<ReqGuildDonateMsg>([](auto& gift) { gift.set_donateid(2); });
    lose<ReqMailAttachGetAllMsg>();
    lose<ReqModifyRoleNameMsg>([](auto& change) { change.set_rolename("桃園舊友"); });
    // The town's label has to show the new name too; equal data alone wouldn't prove that.
    EXPECT_EQ(text("Label_Name0"), "桃園舊友");
    EXPECT_TRUE(isOpen("FinalMainLayer"));
}

// The new line ends in the same moment as it has brought the player back.
TEST_F(LostReplies, GoodsComeHoweverSoonTheNextLineBreaks) {
    enterTown();
    server.order("on ReqLottryDrawMsg cut");
    GameApi::SendMsg("ReqLottryDrawMsg");
    ASSERT_TRUE(opens("NewOfflineErrorLayer"));
    run(0.5);
    // Holds the answer to the new login, so the loop below can tell when the request has reached
    // the server.
    server.order("on ReqReLoginMsg hold");
    tap("NewOfflineErrorLayer/Button_Ok");
    while (server.tryOrder("release") != "ok") std::this_thread::yield();
    // Between release and cut the game takes no step, so the client finds the answer and the end
    // of the line at the same time.
    server.order("cut");
    // Real time for both to arrive while the game stands still.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    ASSERT_TRUE(opens("NewOfflineErrorLayer"));
    run(0.5);
    tap("NewOfflineErrorLayer/Button_Ok");
    settle();
    // The draw was carried out before the first break, so its goods must be there after the second
    // return, and only once.
    EXPECT_EQ(ownedHere(), server.order("player all"));
}
