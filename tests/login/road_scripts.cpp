// The scripts of sample/scripts, in the shell without a window.
#include <cstdlib>

#include "../PracticeServer.h"
#include "engine/files/Files.h"
#include "engine/services_folder.h"

using namespace engine;

namespace {

class RoadScripts : public testing::TestWithParam<int> {
  protected:
    // The log, when the script came to its end.
    std::string play(const std::string& name) {
        std::string script = folder.path + name, log = folder.path + name + ".log";
        files::writeFile(script, "rate " + std::to_string(GetParam()) + "\n" +
                                     files::readFile(SOURCE_DIR "/sample/scripts/" + name).value());
        std::string web = "http://127.0.0.1:" + std::to_string(server.web);
        std::string command = HEADLESS " --resources " PACK_DIR " --writable " + folder.path +
                              "player --set web=" + web + " --set resources=" + web + " --control " +
                              std::to_string(server.control) + " --script " + script + " --log debug 2> " +
                              log;
        int status = std::system(command.c_str());
        std::string lines = files::readFile(log).value_or("");
        EXPECT_EQ(status, 0) << lines.substr(lines.size() - std::min<size_t>(lines.size(), 2000));
        return lines;
    }

    TestFolder folder;
    PracticeServer server;
};

}  // namespace

TEST_P(RoadScripts, LeadIntoTheTownAndLeaveNoSecretBehind) {
    std::string log = play("new-player.txt");
    std::string entry = server.order("visits");
    size_t password = entry.find("password=");
    ASSERT_NE(password, entry.npos) << entry;
    std::string secret = entry.substr(password + 9, entry.find(' ', password) - password - 9);
    ASSERT_GE(secret.size(), 6u) << entry;

    log += play("returning-player.txt");
    EXPECT_NE(log.find("/auth.php?account=guest"), log.npos);
    EXPECT_EQ(log.find(secret), log.npos);
    std::string settings = files::readFile(folder.path + "player/settings.json").value();
    EXPECT_NE(settings.find("UserPassWord_0"), settings.npos);
    EXPECT_EQ(settings.find(secret), settings.npos);
}

INSTANTIATE_TEST_SUITE_P(StepsASecond, RoadScripts, testing::Values(30, 7),
                         testing::PrintToStringParamName());
