/*
 * Hands messages that the server sends unasked to the message dispatcher and checks what they
 * change in the player, the friends, the tips and the popups. Each test must enter the town first.
 */
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMPushGaveMeGrain.pb.h"
#include "msg/KqMPushRoleVip.pb.h"
#include "social/FriendManager.h"
#include "town/town_stage.h"

namespace {

class Pushes : public TownStage {
  protected:
    // Unlike tell(), this marks no request as answered, because a push has none.
    static void push(int command, const google::protobuf::MessageLite& message) {
        MessageCmd::GetCmd()->HandleManager(command, encode(message));
    }
};

}  // namespace

TEST_F(Pushes, ARechargeRaisesTheLevelAndTheFriends) {
    enter();
    FriendManager* friends = FriendManager::getFriendManager();
    const int before = friends->getMaxFriendNum();
    RespPushRoleVipMsg credited;
    credited.set_beforerechargeviplevel(3);
    credited.set_afterrechargeviplevel(8);
    credited.set_consumermb(60);
    credited.set_gaingold(600);
    credited.set_curgold(1880);
    credited.set_status(RespPushRoleVipMsg::RECHARGE);
    push(364, credited);
    EXPECT_EQ(player->GetRole()->gold(), 1880);
    EXPECT_EQ(player->GetRole()->viplevel(), 8);
    EXPECT_GT(friends->getMaxFriendNum(), before);
    EXPECT_EQ(tip(), "儲值60元，獲得元寶600");
    EXPECT_TRUE(isOpen("VipLevelBox"));
    // Taken away by hand, so that the check at the end can tell whether the second push opens it
    // again.
    player->GetRegisterLayer("VipLevelBox")->removeFromParent();
    run(4);

    // Level 8 before and after means no rise, so no box. The 60 paid is still in the message, but
    // with USE_ITEM the tip leaves it out.
    credited.set_beforerechargeviplevel(8);
    credited.set_status(RespPushRoleVipMsg::USE_ITEM);
    push(364, credited);
    EXPECT_EQ(tip(), "獲得元寶600");
    EXPECT_FALSE(isOpen("VipLevelBox"));
}

TEST_F(Pushes, GiftsOfFriendsAreKept) {
    enter();
    FriendManager* friends = FriendManager::getFriendManager();
    RespOpenGaveGrainMsg waiting;
    waiting.add_grainlist()->set_rolefriednid(101);
    waiting.add_grainlist()->set_rolefriednid(102);
    waiting.set_surreceivetimes(4);
    tell("ReqOpenGaveGrainMsg", waiting);
    tell("ReqOpenGaveGrainMsg", waiting);  // replaces the list
    RespPushGaveMeGrain another;
    another.mutable_friendgave()->set_rolefriednid(103);
    push(146, another);
    // Two from the second reply plus one pushed make 3; had the replies added up, it would be 5.
    ASSERT_EQ(friends->getStrengthList().size(), 3u);
    EXPECT_EQ(friends->getStrengthList().back().rolefriednid(), 103);
    EXPECT_EQ(friends->getLeftRecvTime(), 4);
}
