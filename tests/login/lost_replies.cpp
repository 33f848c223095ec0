// A request that costs something is carried out, and its answer is lost with the line.
#include "core/GameApi.h"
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

class LostReplies : public LoginStage {
  protected:
    void enterTown() {
        for (const char* goods :
             {"role", "level 60", "vip 10", "guide -1", "gold 50000", "coin 5000000", "general 2 60",
              "wears 2 10231 12", "general 3 20", "souls 4 200", "item 60001 2", "item 30002 6",
              "item 40101 20", "item 10331 1", "guild 3 5000", "mail gold 50 賀禮 笑納"}) {
            server.order(goods);
        }
        GameBagManager::getIndance()->removeAllItemToBag();  // of the test before
        GamePlayer* player = GamePlayer::GetPlayer();
        player->m_strAccount = player->m_strPassword = "zhaoyun";
        player->m_iMainState = MainState::backFromBattle;  // no popups
        WebReply::read(R"({"zones":[{"id":1,"name":"a","status":1,"areaName":"中原"}]})").value().takeZones();
        scene()->AddEnterLayer();
        settle();
        tap("Button_ClickEnterGame");
        ASSERT_TRUE(opens("FinalMainLayer"));
        settle();
    }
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
        const std::string name = request.GetTypeName(), before = server.order("player all");
        SCOPED_TRACE(name);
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
};

}  // namespace

// The line is lost with a battle's outcome, and again while the player comes back.
TEST_F(LostReplies, ABattleCountsOnceHoweverOftenTheLineBreaks) {
    enterTown();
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
        std::string trace = "then";
        for (const char* request : later) trace += std::string(" ") + request;
        SCOPED_TRACE(trace);
        const std::string before = server.order("player all");
        server.order("battle 1101");
        ASSERT_TRUE(comes(
            [] {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));  // nobody has asked for it
                return isOpen("FlightLogic");
            },
            30));
        server.order("on ReqFinalHurdleBattleNewMsg cut");
        ASSERT_TRUE(comes([] { return isOpen("NewOfflineErrorLayer"); }, 90));
        for (const char* request : later) {
            server.order(std::string("on ") + request + " cut");
            run(0.5);
            tap("NewOfflineErrorLayer/Button_Ok");
            ASSERT_TRUE(comes([&] { return isOpen("NewOfflineErrorLayer"); }));
        }
        run(0.5);
        tap("NewOfflineErrorLayer/Button_Ok");
        ASSERT_TRUE(comes([] { return find("Button_exit"); }, 10));
        settle();
        const std::string there = server.order("player all");
        EXPECT_NE(there, before) << "nothing was won";
        EXPECT_EQ(ownedHere(), there);
        run(5);
        while (isOpen("FlightEnd")) {
            tap("Button_exit");
            run(1);
        }
        ASSERT_TRUE(opens("FinalMainLayer"));
        settle();
    }
}

TEST_F(LostReplies, LeaveThePlayerWithWhatTheServerSays) {
    enterTown();
    ASSERT_EQ(ownedHere(), server.order("player all"));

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
    EXPECT_EQ(text("Label_Name0"), "桃園舊友");
    EXPECT_TRUE(isOpen("FinalMainLayer"));
}
