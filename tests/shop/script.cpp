/*
 * Runs the script shopping.txt through a fresh ScriptPlayer as a single test.
 */
#include "ScriptPlayer.h"

TEST(ShopScript, SpendsAndRecharges) { ScriptPlayer().play("shopping.txt"); }
