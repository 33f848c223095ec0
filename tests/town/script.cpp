#include "../ScriptPlayer.h"

TEST(TownScript, LooksAround) { ScriptPlayer().play("town.txt"); }
