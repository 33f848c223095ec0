#include "../ScriptPlayer.h"

TEST(GeneralsScript, Recruits) { ScriptPlayer().play("recruiting.txt"); }
