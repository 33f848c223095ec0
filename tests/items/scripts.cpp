#include "ScriptPlayer.h"

// What the player has at the end is what the server says he has.
TEST(ItemsScript, UsesSellsAndForges) {
    ScriptPlayer player;
    player.play("bag-and-forge.txt");
    EXPECT_EQ(player.server.order("player items 10311"), "0");
    EXPECT_EQ(player.server.order("player items 30021"), "2");
    EXPECT_EQ(player.server.order("player items 20021"), "0");
}
