// The battle scripts of sample/scripts, against a practice server.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/services_folder.h"
#include "PracticeServer.h"

class BattleScripts : public testing::TestWithParam<const char*> {};

TEST_P(BattleScripts, ComeToTheirEnd) {
    TestFolder folder;
    PracticeServer server;
    const std::string web = "http://127.0.0.1:" + std::to_string(server.web);
    const std::string command = HEADLESS " --resources " PACK_DIR " --writable " + folder.path +
                                " --set web=" + web + " --set resources=" + web + " --control " +
                                std::to_string(server.control) + " --script " SOURCE_DIR "/sample/scripts/" +
                                GetParam() + ".txt";
    EXPECT_EQ(std::system(command.c_str()), 0);
}

INSTANTIATE_TEST_SUITE_P(Script, BattleScripts, testing::Values("battle-won", "battle-left"),
                         [](auto& script) { return std::string(script.param).substr(7); });
