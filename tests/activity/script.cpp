/*
 * Hands the script rewards.txt to a fresh ScriptPlayer as one test.
 */
#include "ScriptPlayer.h"

TEST(ActivityScript, CollectsEveryReward) { ScriptPlayer().play("rewards.txt"); }
