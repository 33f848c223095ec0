// The scripts of sample/scripts, in the shell without a window.
#include "ScriptPlayer.h"

using namespace engine;

namespace {
class RoadScripts : public ScriptPlayer, public testing::TestWithParam<int> {};
}  // namespace

TEST_P(RoadScripts, LeadIntoTheTownAndLeaveNoSecretBehind) {
    std::string log = play("new-player.txt", GetParam());
    // The password is taken from the server's record of the visit and reaches to the next space:
    // "password=abc123 " gives abc123, the 9 being the length of "password=".
    std::string entry = server.order("visits auth.php");
    size_t password = entry.find("password=");
    ASSERT_NE(password, entry.npos) << entry;
    std::string secret = entry.substr(password + 9, entry.find(' ', password) - password - 9);
    // A very short secret might turn up in the log by chance.
    ASSERT_GE(secret.size(), 6u) << entry;

    log += play("returning-player.txt", GetParam());
    // Proves that the visits are in the log at all; otherwise the missing secret below would mean
    // nothing. UserPassWord_0 does the same for the settings.
    EXPECT_NE(log.find("/auth.php?account=guest"), log.npos);
    EXPECT_EQ(log.find(secret), log.npos);
    std::string settings = files::readFile(folder.path + "player/settings.json").value();
    EXPECT_NE(settings.find("UserPassWord_0"), settings.npos);
    EXPECT_EQ(settings.find(secret), settings.npos);
}

INSTANTIATE_TEST_SUITE_P(StepsASecond, RoadScripts, testing::Values(30, 7),
                         testing::PrintToStringParamName());
