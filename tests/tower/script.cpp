/*
 * Has a ScriptPlayer play the session written down in tower-beasts.txt.
 */
#include "ScriptPlayer.h"

TEST(TowerScript, ClimbsAndBreaksAFormation) { ScriptPlayer().play("tower-beasts.txt"); }
