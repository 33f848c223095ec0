// Gems and combining: what they cost is paid, and what comes out of a piece lies in the bag again.
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMEquipGemSet.pb.h"
#include "msg/KqMEquipHoles.pb.h"
#include "msg/KqMGenEquipGemUnSetMsg.pb.h"
#include "ServerTest.h"

namespace {

constexpr int general = 2, amber = 40101, betterAmber = 40102;

class GemReplies : public ServerTest {
  protected:
    // Runs before each test. The sums that the tests expect are what remains of these 120 gold and
    // 10000 coins.
    GemReplies() {
        for (const char* order : {"role", "general 2", "wears 2 10231 12", "gold 120", "coin 10000"}) {
            server.order(order);
        }
    }
    int held(const std::string& what) { return std::stoi(server.order("player " + what)); }
    int items(int id) { return held("items " + std::to_string(id)); }
    // The three requests about holes and gems name the piece by the same two fields, so one
    // template fills them all.
    template <class Request>
    static Request about() {
        Request request;
        request.set_genid(general);
        request.set_equptype(EEqupType_1);
        return request;
    }
    RespItemAdvancedMsg combine(int count) {
        ReqItemAdvancedMsg request;
        request.set_itemid(amber);
        request.set_itemnum(count);
        return ask<RespItemAdvancedMsg>(request);
    }
};

TEST_F(GemReplies, GoIntoHolesAndOutAgain) {
    const auto drill = about<ReqGenEquipHolesMsg>();
    const auto drilled = ask<RespGenEquipHolesMsg>(drill);
    EXPECT_EQ(drilled.genitem().equipment().hole(), 1);
    // The first hole costs 50 of the 120 gold. The second is refused with 70 left, so its price
    // must be higher.
    EXPECT_EQ(drilled.rolegold(), 70);
    EXPECT_EQ(ask<RespGenEquipHolesMsg>(drill).status(), RespGenEquipHolesMsg::GOLD_NOT_ENOUGH);

    server.order("item 40101 6");
    auto set = about<ReqGenEquipGemSetMsg>();
    // A cell without a gem is refused, and the six ambers stay as they are.
    set.set_gembagpos(99);
    EXPECT_EQ(ask<RespGenEquipGemSetMsg>(set).status(), RespGenEquipGemSetMsg::GEM_POS_ERR);
    // The amber lies in the first cell that was free.
    for (int position = 1; items(amber) == 6 && position < 40; ++position) {
        // The cell is not known beforehand, so each is tried until the count falls from 6 to 5.
        // Replies to wrong cells are ignored; if no cell fits, the check after the loop fails.
        set.set_gembagpos(position);
        ask<RespGenEquipGemSetMsg>(set);
    }
    EXPECT_EQ(items(amber), 5);
    // The request still names the cell that worked, where five ambers are left, so it is refused
    // for the gem already in the piece and not for an empty cell.
    EXPECT_EQ(ask<RespGenEquipGemSetMsg>(set).status(), RespGenEquipGemSetMsg::SAME_GEM_TYPE_ERR);

    auto unset = about<ReqGenEquipGemUnSetMsg>();
    unset.set_gemitemid(amber);
    const auto out = ask<RespGenEquipGemUnSetMsg>(unset);
    // The amber joins the five in the bag, which makes 6, and taking it out costs 500 of the 10000
    // coins.
    EXPECT_EQ(out.gemitem().num(), 6);
    EXPECT_EQ(out.rolecoin(), 9500);
    EXPECT_EQ(ask<RespGenEquipGemUnSetMsg>(unset).status(), RespGenEquipGemUnSetMsg::GEM_ITEM_ID_ERR);
}

TEST_F(GemReplies, FiveMakeABetterOne) {
    server.order("item 40101 12");
    // With 12 held, 7 is refused because it is no multiple of five, and 15 because it is more than
    // there is. Then 10 become two better ones for 800 coins. The remaining 2 ambers and 9200
    // coins also show that the refusals took nothing.
    EXPECT_EQ(combine(7).status(), RespItemAdvancedMsg::ADVANCED_ERR);
    EXPECT_EQ(combine(15).status(), RespItemAdvancedMsg::NOT_ENOUGH);
    EXPECT_EQ(combine(10).rolecoin(), 9200);
    EXPECT_EQ(items(amber), 2);
    EXPECT_EQ(items(betterAmber), 2);
}

}  // namespace
