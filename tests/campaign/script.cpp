/*
 * Plays the script campaign.txt through ScriptPlayer as one test.
 */
#include "ScriptPlayer.h"

TEST(CampaignScript, FromTheTownToASweep) { ScriptPlayer().play("campaign.txt"); }
