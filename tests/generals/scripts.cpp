/*
 * Each test plays one text script from start to end with a ScriptPlayer of its own.
 */
#include "ScriptPlayer.h"

TEST(GeneralsScript, Recruits) { ScriptPlayer().play("recruiting.txt"); }
TEST(GeneralsScript, FollowsTheGuide) { ScriptPlayer().play("generals.txt"); }
TEST(GeneralsScript, GrowsStronger) { ScriptPlayer().play("generals-growth.txt"); }
TEST(GeneralsScript, TrainsAndStudies) { ScriptPlayer().play("training-ruses.txt"); }
