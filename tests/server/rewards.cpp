// What the player claims is given once, and the purse of the reply is the purse of the server.
#include "msg/KqMActivity.pb.h"
#include "msg/KqMAttendence.pb.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMRoleAchievement.pb.h"
#include "msg/KqMRoleActive.pb.h"
#include "msg/KqMRoleTask.pb.h"
#include "ServerTest.h"

namespace {

// Starts each test with a role at level 10 and offers one routine that checks any kind of claim
// against the server's own figures.
class Rewards : public ServerTest {
  protected:
    Rewards() {
        server.order("role");
        server.order("level 10");
    }
    int held(const std::string& what) { return std::stoi(server.order("player " + what)); }

    // The second time nothing changes.
    template <class Reply, class Request>
    Reply claimTwice(const Request& request, Reply::Status granted, Reply::Status refused) {
        // Five kinds of claim share the checks below, so a failure has to name the request it
        // belongs to.
        SCOPED_TRACE(request.GetTypeName());
        const int gold = held("gold"), coin = held("coin"), items = held("items 30001");
        const Reply first = ask<Reply>(request);
        EXPECT_EQ(first.status(), granted);
        const int newGold = held("gold"), newCoin = held("coin"), newItems = held("items 30001");
        // A reward may be gold, coin or item 30001, and the sum covers all three. With 100 gold,
        // 500 coin and no items before, anything above 600 passes, whichever part grew.
        EXPECT_GT(newGold + newCoin + newItems, gold + coin + items);
        // The new figures must be read before this second request, or a double payment would
        // already be contained in them.
        EXPECT_EQ(ask<Reply>(request).status(), refused);
        EXPECT_EQ(held("gold"), newGold);
        EXPECT_EQ(held("coin"), newCoin);
        EXPECT_EQ(held("items 30001"), newItems);
        // The caller checks the fields peculiar to its reply. Its purse can still be compared
        // then, since the second claim has moved nothing.
        return first;
    }
};

}  // namespace

// All the claims run on one role, one after another. This works because `claimTwice` takes fresh
// readings each time instead of expecting fixed amounts.
TEST_F(Rewards, AreGivenOnce) {
    server.order("clock 1701000000");  // late in the month
    ReqAttendenceMsg today;
    today.set_attendencetype(ReqAttendenceMsg::ATTENDENCE);
    claimTwice<RespAttendenceMsg>(today, RespAttendenceMsg::ATTENDENCE_SUCC,
                                  RespAttendenceMsg::ATTENDENCE_FAILED_ALREADY_ATTENDENCE);

    ReqActivityAwardMsg activity;
    activity.set_taskid(131);
    claimTwice<RespActivityAwardMsg>(activity, RespActivityAwardMsg::REWARD_SUCCESS,
                                     RespActivityAwardMsg::REWARD_HAS_COMPLETED);

    ReqGetAchievementMsg achievement;
    achievement.set_id(101);
    const auto achieved = claimTwice<RespGetAchievementMsg>(achievement, RespGetAchievementMsg::SUCC,
                                                            RespGetAchievementMsg::FAILED_UNKNOW_ERROR);
    // Once 101 is claimed, the reply already shows its successor 102, and asking for 101 again
    // counts as an unknown error.
    EXPECT_EQ(achieved.achievement().id(), 102);
    EXPECT_EQ(achieved.curcoin(), held("coin"));

    server.order("routine 1 1");
    server.order("routine 2 1");
    ReqExchangeActiveReward box;
    box.set_id(1);
    const auto opened = claimTwice<RespExchangeActiveReward>(
        box, RespExchangeActiveReward::ACTIVE_REWARD_STATUS_SUCC,
        RespExchangeActiveReward::ACTIVE_REWARD_STATUS_HASBEEN_HAVE_RECEIVED);
    EXPECT_EQ(opened.vrole().coin(), held("coin"));

    server.order("task 3 1 3");
    ReqGetTaskRewardMsg task;
    task.set_taskid(3);
    const auto paid = claimTwice<RespGetTaskRewardMsg>(task, RespGetTaskRewardMsg::SUCC,
                                                       RespGetTaskRewardMsg::FAILED_TASK_NOT_REACHED);
    // A paid task goes into waiting. That is why the second claim is refused as not reached, and
    // not as already paid.
    EXPECT_EQ(paid.task().status(), RoleTask::AWAIT_REFRESH_STATUS);
    EXPECT_EQ(paid.curcoin(), held("coin"));
}

TEST_F(Rewards, DeedsAreCounted) {
    server.order("task 1 1 0");  // win its stage three times
    ReqFinalCheckHurdleBattleMsg check;
    check.set_hurdleid(1101);
    ReqFinalHurdleBattleNewMsg result;
    result.set_hurdleid(1101);
    // The defeat in the middle tells wins from fights: progress goes 1, 1, 2, while a count of
    // fights would end at 3.
    for (bool won : {true, false, true}) {
        ask<RespFinalCheckHurdleBattleMsg>(check);
        // The message is reused, so the outcome has to be set anew in each pass.
        result.mutable_vfightmsg()->set_win(won);
        ask<RespFinalHurdleBattleNewMsg>(result);
    }
    EXPECT_EQ(ask<RespShowTaskMsg>(ReqShowTaskMsg()).task(0).curprogress(), 2);
}
