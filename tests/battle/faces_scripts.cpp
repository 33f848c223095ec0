// Battles against a practice server, in the shell without a window.
#include <gtest/gtest.h>

#include <cstdlib>

#include "PracticeServer.h"
#include "TestFolder.h"

using engine::files::readFile;

// Whole battles run in a separate process: play() writes the script into the test's own folder,
// starts the shell against the practice server's ports and waits for its end.
class BattleScripts : public testing::TestWithParam<const char*> {
  protected:
    static std::string script(const std::string& name) {
        return readFile(SOURCE_DIR "/sample/scripts/" + name + ".txt").value();
    }
    // True only if the shell exits with 0, so a script fails through the exit status.
    bool play(const std::string& lines) {
        engine::files::writeFile(folder.path + "script.txt", lines);
        const std::string web = "http://127.0.0.1:" + std::to_string(server.web);
        const std::string command = HEADLESS " --log error --resources " PACK_DIR " --writable " +
                                    folder.path + " --set web=" + web + " --set resources=" + web +
                                    " --control " + std::to_string(server.control) + " --script " +
                                    folder.path + "script.txt";
        return std::system(command.c_str()) == 0;
    }

    TestFolder folder;
    PracticeServer server;
};

using BattleTroubles = BattleScripts;

TEST_P(BattleScripts, ComeToTheirEnd) { EXPECT_TRUE(play(script(GetParam()))); }

INSTANTIATE_TEST_SUITE_P(Sample, BattleScripts, testing::Values("battle-won", "battle-left"));

// The alias makes a second suite on the same fixture, so these troubles get their own parameters.
// The order must reach the server before play() starts the shell.
TEST_P(BattleTroubles, EndInTheResultAllTheSame) {
    server.order(std::string("on ReqFinalHurdleBattleNewMsg ") + GetParam());
    std::string lines = script("battle-won");
    const std::string result = "wait FlightEnd 100\n";
    // If the sample script loses this line, replace() would throw on the missing position; this
    // stops with a clear failure instead.
    ASSERT_NE(lines.find(result), lines.npos);
    lines.replace(lines.find(result), result.size(),
                  "wait NewOfflineErrorLayer 100\ntap NewOfflineErrorLayer/Button_Ok\nwait FlightEnd\n");
    EXPECT_TRUE(play(lines));
}

INSTANTIATE_TEST_SUITE_P(Answer, BattleTroubles, testing::Values("cut", "silence", "rubbish"));
