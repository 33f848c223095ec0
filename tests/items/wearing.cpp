/*
 * Checks that wear requests are settled one at a time: each reply belongs to the oldest request
 * still unanswered, even when an unrelated error has let the next one out early.
 */
#include "items/Wearing.h"
#include "items_stage.h"
#include "msg/KqMItemWear.pb.h"

namespace {

using Wearing = ItemsStage;

}  // namespace

// An error for something else has let a second request out. The replies don't say which piece they are about.
TEST_F(Wearing, OnlyWhatIsWornLeavesTheBag) {
    GameBagManager::getIndance()->addItemToBag(stackOf(7, blade, 1), true);
    wearing::ReqItemWear(5, smith);
    wearing::ReqItemWear(7, smith);
    EXPECT_EQ(sent<ReqItemWearMsg>().bagpos(), 5) << "one after the other";
    // With nothing awaited any more, the request for 7 goes out though the one for 5 has had no
    // reply.
    while (MessageUtil::getInstance()->awaitedReplies()) {
        MessageUtil::getInstance()->answered(MSG_DATA::serverError);
    }
    wearing::ReqItemWear(7, smith);
    EXPECT_EQ(sent<ReqItemWearMsg>().bagpos(), 7);

    RespItemWearMsg worn;
    worn.mutable_geninfo()->set_genid(smith);
    *worn.mutable_geninfo()->add_wearitemlist() = stackOf(0, lance, 1, 4);
    *worn.mutable_item() = stackOf(8, blade, 1, 12);
    worn.set_curcoin(777);
    tell("ReqItemWearMsg", worn);
    // The success settles 5 and the refusal settles 7, so 7 keeps its blade.
    refuse<RespItemWearMsg>("ReqItemWearMsg", RespItemWearMsg::EQUIP_QUALITY_DISABLE);
    EXPECT_EQ(count(5), 0);
    EXPECT_EQ(count(7), 1);
    EXPECT_EQ(count(8), 1);
    EXPECT_EQ(role().coin(), 777);
}
