/*
 * Tests both ways out of the layer that claims an achievement's reward: a touch beside it closes
 * it without a request, the sure button closes it and sends the achievement's id.
 */
#include "activity/achievements/NewAchieveButtonGetLayer.h"
#include "msg/KqMRoleAchievement.pb.h"
#include "town/look_stage.h"

using namespace engine;

namespace {

constexpr int achievement = 202;

class AchievementClaim : public Look {
  protected:
    // `hub` is initialized before this body runs, so the town has been entered by the time `asked`
    // is called.
    AchievementClaim() { asked(); }
    void open() {
        hub->addChild(NewAchieveButtonGetLayer::create(achievement), 2);
        run(0.5);
    }
    FinalMainLayer* hub = enter();
};

}  // namespace

TEST_F(AchievementClaim, TakesTheRewardOrIsLeftByATouchBesideIt) {
    open();
    shoot("achievement-claim");
    touch::began(0, {20, 300});
    touch::ended(0, {20, 300});
    run(0.3);
    EXPECT_FALSE(isOpen("NewAchieveButtonGetLayer"));
    EXPECT_FALSE(isAsked("ReqGetAchievementMsg"));

    open();
    // A touch on the layer's own picture must not count as one beside it.
    tap("ImageView_AwardBg1");
    EXPECT_TRUE(isOpen("NewAchieveButtonGetLayer"));
    tap("Button_Sure");
    const auto request = sent<ReqGetAchievementMsg>();
    EXPECT_EQ(request.id(), achievement);
    run(0.3);
    EXPECT_FALSE(isOpen("NewAchieveButtonGetLayer"));
}
