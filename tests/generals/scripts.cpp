#include "../ScriptPlayer.h"

TEST(GeneralsScript, Recruits) { ScriptPlayer().play("recruiting.txt"); }
TEST(GeneralsScript, TrainsAndStudies) { ScriptPlayer().play("training-ruses.txt"); }
