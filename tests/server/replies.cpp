// What is bought is paid, what is won is kept, and nothing counts twice.
#include "msg/KqMCityBox.pb.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMModify.pb.h"
#include "msg/KqMShowGenPos.pb.h"
#include "ServerTest.h"

namespace {

// GoogleTest builds a new fixture object for each test, so the constructor's order is given before
// any test body runs and `held` has a player to ask about.
class Replies : public ServerTest {
  protected:
    Replies() { server.order("role"); }
    // Asks the server for its own figure, so that a number in a reply can be compared with what
    // was really booked. `std::stoi` throws when the answer doesn't start with a number, so only
    // countable things can be asked for.
    int held(const std::string& what) { return std::stoi(server.order("player " + what)); }
};

TEST_F(Replies, ANewNameCostsGold) {
    server.order("gold 150");
    ReqModifyRoleNameMsg rename;
    rename.set_rolename("張三");
    auto first = ask<RespModifyRoleNameMsg>(rename);
    EXPECT_EQ(first.rolename(), "張三");
    EXPECT_EQ(first.surplusgold(), held("gold"));
    rename.set_rolename("李四");
    auto second = ask<RespModifyRoleNameMsg>(rename);
    EXPECT_EQ(second.status(), RespModifyRoleNameMsg::FAILED_NAME_GOLD_NOT_ENOUGH);
    // A refusal still carries the name and the purse. Both must be those of the first answer,
    // which shows that the failed attempt changed neither.
    EXPECT_EQ(second.rolename(), "張三");
    EXPECT_EQ(second.surplusgold(), first.surplusgold());
}

TEST_F(Replies, BoxesTakeKeysThenGold) {
    server.order("item 50001 5");
    int keys = ask<RespOpenUIMsg>(ReqOpenUIMsg()).keynum();
    // Without a key the loop below would run no pass and check nothing, so the test stops here.
    ASSERT_GT(keys, 0);
    ReqRecieveBoxMsg open;
    // The count falls before the body runs, so inside it `keys` is already what must remain: with
    // 5 keys the first answer has to say 4 and the last 0.
    while (keys-- > 0) {
        auto opened = ask<RespRecieveBosMsg>(open);
        ASSERT_EQ(opened.status(), RespRecieveBosMsg::REC_SUCC);
        EXPECT_EQ(opened.surpluskey().num(), keys);
        // A box holds one prize, an item or a gensoul. Adding both list sizes catches an empty box
        // as well as a double prize.
        ASSERT_EQ(opened.vitem_size() + opened.gensoul_size(), 1);
        if (opened.vitem_size() == 1) {
            int id = opened.vitem(0).itemid();
            // At least, not exactly: earlier boxes may have brought the same item.
            EXPECT_GE(held("items " + std::to_string(id)), opened.vitem(0).num());
        }
    }
    EXPECT_EQ(ask<RespRecieveBosMsg>(open).status(), RespRecieveBosMsg::REC_FAILED_KEY_NOTENOUGH);
    server.order("gold 25");
    // The flag stays set in the reused message, so both requests below offer gold. The first must
    // leave 5, and the second is refused for want of money.
    open.set_spendgold(1);
    EXPECT_EQ(ask<RespRecieveBosMsg>(open).surplusgold(), 5);
    EXPECT_EQ(ask<RespRecieveBosMsg>(open).status(), RespRecieveBosMsg::REC_FAILED_MONEY_NOTENOUGH);
}

TEST_F(Replies, AWonStageBringsItsRewardOnce) {
    ReqFinalCheckHurdleBattleMsg check;
    check.set_hurdleid(1102);
    // Stage 1102 is asked for while 1101 is still unwon, and has to be refused.
    EXPECT_EQ(ask<RespFinalCheckHurdleBattleMsg>(check).status(),
              RespFinalCheckHurdleBattleMsg::CONT_BAATLE_ERROR);
    check.set_hurdleid(1101);
    auto armies = ask<RespFinalCheckHurdleBattleMsg>(check);
    // Armies and places come as separate lists that belong together by index, so their lengths
    // must agree. The ids of the first monster and the first monster place are compared below for
    // the same reason.
    ASSERT_EQ(armies.geninfolist_size(), armies.ourvgenposlist_size());
    ASSERT_EQ(armies.vmonsterlist_size(), armies.monstervgenposlist_size());
    EXPECT_GT(armies.geninfolist(0).soldiernumtotal(), 0);
    EXPECT_GT(armies.vmonsterlist(0).soldiertotalnum(), 0);
    EXPECT_EQ(armies.vmonsterlist(0).id(), armies.monstervgenposlist(0).genid());

    // Read before the result is sent, because the reward is measured against these figures.
    int coin = held("coin"), energy = held("energy");
    ReqFinalHurdleBattleNewMsg result;
    result.set_hurdleid(1101);
    result.mutable_vfightmsg()->set_win(true);
    result.mutable_vfightmsg()->set_fightstar(2);
    // The answer is lost with the line, so the game sends the result again.
    server.order("on ReqFinalHurdleBattleNewMsg cut");
    // `request` only sends, and `next` then reports command 0 for the cut line. A new connection
    // is needed before anything more can be asked.
    request(result);
    EXPECT_EQ(next().command, 0);
    connect();
    auto won = ask<RespFinalHurdleBattleNewMsg>(result);
    ASSERT_EQ(won.status(), RespFinalHurdleBattleNewMsg::WIN);
    EXPECT_EQ(won.hurdle().star(), 2);
    EXPECT_GT(won.reward().coinreward(), 0);
    // The coin may grow by one reward only. Had the repeated result been paid again, the purse
    // would stand at the old coin plus twice the reward.
    EXPECT_EQ(won.role().coin(), coin + won.reward().coinreward());
    EXPECT_EQ(held("coin"), won.role().coin());
    EXPECT_LT(held("energy"), energy + 10);

    // Only the stage changes; the message still claims a win with two stars. No check was sent for
    // 1103, and the answer must be an error.
    result.set_hurdleid(1103);
    EXPECT_EQ(ask<RespFinalHurdleBattleNewMsg>(result).status(), RespFinalHurdleBattleNewMsg::UNKOW_ERROR);
}

TEST_F(Replies, ALineupIsJudgedAndSaved) {
    server.order("general 5");
    server.order("general 9");
    ReqDragGeneralMsg lineup;
    lineup.set_type(ShowGenPosType_Campaign);
    // Appends to the one `lineup` message, so each request below also carries all the entries
    // added before it: none, then two, then three.
    auto add = [&](int place, int general) {
        VGeneralPos& entry = *lineup.add_genposlist();
        entry.set_pos(static_cast<EGeneralBattlePos>(place));
        entry.set_genid(general);
    };
    EXPECT_EQ(ask<RespDragGeneralMsg>(lineup).status(), RespDragGeneralMsg::NEED_ONE_ERR);
    add(3, 5);
    add(1, 9);
    EXPECT_EQ(ask<RespDragGeneralMsg>(lineup).status(), RespDragGeneralMsg::SUCC);
    ReqShowGeneralPosMsg show;
    show.set_type(ShowGenPosType_Campaign);
    auto shown = ask<RespShowGeneralPosMsg>(show);
    EXPECT_EQ(shown.genposlist_size(), 2);
    // The power list doesn't follow the number of placed generals: it has three entries for the
    // two of this lineup.
    EXPECT_EQ(shown.gencombatpowerlist_size(), 3);
    // General 44 was never ordered for this role. The entries for 5 and 9 are still in the
    // message, so a single unknown general is enough to refuse the whole lineup.
    add(2, 44);
    EXPECT_EQ(ask<RespDragGeneralMsg>(lineup).status(), RespDragGeneralMsg::UID_ERROR);
}

}  // namespace
