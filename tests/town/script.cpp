#include "../ScriptPlayer.h"

TEST(TownScript, LooksAround) { ScriptPlayer().play("town.txt"); }
TEST(TownScript, FollowsTheGuideToItsEnd) {
    ScriptPlayer player;
    player.play("guide.txt");
    EXPECT_EQ(player.server.order("last ReqDoGuideMsg"), "guideId: 29") << "the last step is 28";
}
TEST(TownScript, LivesThere) { ScriptPlayer().play("town-life.txt"); }
