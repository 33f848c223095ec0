/*
 * Plays two scripts, each with a ScriptPlayer of its own.
 */
#include "ScriptPlayer.h"

TEST(GuildScript, JoinsFoundsAndLeadsAGuild) { ScriptPlayer().play("guild.txt"); }
TEST(GuildScript, TakesAStageOfTheBattle) { ScriptPlayer().play("guild-battle.txt"); }
