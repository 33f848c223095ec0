/*
 * Hands arena.txt to a ScriptPlayer, whose play is the whole test.
 */
#include "ScriptPlayer.h"

TEST(ArenaScript, FightsBuysAndLooksAtTheRankings) { ScriptPlayer().play("arena.txt"); }
