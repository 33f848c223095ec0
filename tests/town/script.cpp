/*
 * Plays three text scripts, each with its own ScriptPlayer, and checks which guide step was the
 * last one requested.
 */
#include "ScriptPlayer.h"

TEST(TownScript, LooksAround) { ScriptPlayer().play("town.txt"); }
TEST(TownScript, FollowsTheGuideToItsEnd) {
    ScriptPlayer player;
    player.play("guide.txt");
    EXPECT_EQ(player.server.order("last ReqDoGuideMsg"), "guideId: 42")
        << "the last step waits for a way to the altar";
}
TEST(TownScript, LivesThere) { ScriptPlayer().play("town-life.txt"); }
