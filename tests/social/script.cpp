/*
 * Runs friends-mail.txt through a fresh ScriptPlayer as a single test case.
 */
#include "ScriptPlayer.h"

TEST(SocialScript, MakesAFriendAndReadsMail) { ScriptPlayer().play("friends-mail.txt"); }
