#include "ScriptPlayer.h"

TEST(BossScript, PlaysTheZitherAndChallengesTheBoss) {
    setenv("TZ", "UTC", 1);  // the boss comes by the hours of the device
    ScriptPlayer().play("kongming-boss.txt");
}
