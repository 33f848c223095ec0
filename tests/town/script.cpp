#include "../ScriptPlayer.h"

TEST(TownScript, LooksAround) { ScriptPlayer().play("town.txt"); }
TEST(TownScript, LivesThere) { ScriptPlayer().play("town-life.txt"); }
