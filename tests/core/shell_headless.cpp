/*
 * Runs the headless shell as a process of its own with a script of commands, then judges it by
 * exit status, printed text and the picture it saved. play() writes the script into the test's
 * folder and returns when the process has ended.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <fstream>

#include "engine/graphics/Pixels.h"
#include "TestFolder.h"

namespace {

struct Played {
    int status = -1;
    std::string output;  // and errors
};

Played play(const TestFolder& folder, const std::string& script, const std::string& before = "") {
    // The temporary stream closes at the end of this statement, so the script is complete on disk
    // before the shell starts.
    std::ofstream(folder.path + "script") << script;
    // `before` goes in front of the program, which lets a test wrap it in another command such as
    // timeout.
    std::string command = before +
                          PACK_DIR "/../shell/headless --resources " PACK_DIR " --size 320x180 --writable " +
                          folder.path + "files --script " + folder.path + "script 2>&1";
    Played run;
    FILE* pipe = popen(command.c_str(), "r");
    char part[4096];
    while (size_t count = fread(part, 1, sizeof part, pipe)) run.output.append(part, count);
    run.status = WEXITSTATUS(pclose(pipe));
    return run;
}

}  // namespace

TEST(Headless, PlaysAScript) {
    TestFolder folder;
    std::string shot = folder.path + "shot.png";
    Played run =
        play(folder, "# a comment\nstep 1\nsize 400 300\nbackground\nforeground\ntapat 10 10\nshot " + shot +
                         "\ntree\nquit\nnonsense\n");
    EXPECT_EQ(run.status, 0) << run.output;
    // The surface of 400 x 300 keeps the scene 1280 wide, and 1280 * 300 / 400 makes it 960 high.
    // The status of 0 shows that nothing after `quit` was run.
    EXPECT_NE(run.output.find("Scene 0,0 1280x960"), run.output.npos) << run.output;
    engine::Pixels pixels;
    std::string error;
    EXPECT_TRUE(engine::decodePicture(engine::files::readFile(shot).value_or(""), pixels, error)) << error;
    ASSERT_EQ(std::pair(pixels.width, pixels.height), std::pair(400, 300));
    // The surface has grown, so the last pixel was drawn, too.
    const auto corner = pixels.rgba.end() - 4;
    EXPECT_GT(corner[0] + corner[1] + corner[2], 0);
}

TEST(Headless, SaysWhichCommandFailedAndWhy) {
    TestFolder folder;
    const std::pair<const char*, const char*> cases[] = {
        {"step 0.1\ntap Nothing\nquit", "script:2: tap Nothing: no such widget"},
        {"gone Nothing\nwait Nothing 1", "script:2: wait Nothing 1: it did not appear"},
        {"dance", "script:1: dance: unknown command"},
        {"step much", "needs seconds"},
        {"server hello", "there is no practice server"},
    };
    // The number after "script:" is the line of the failing command, counted from 1.
    for (auto& [script, line] : cases) {
        Played run = play(folder, script);
        EXPECT_EQ(run.status, 1);
        EXPECT_NE(run.output.find(line), run.output.npos) << run.output;
    }
}

TEST(Headless, EndsWhenItIsToldTo) {
    TestFolder folder;
    for (const std::string signal : {"INT", "TERM"}) {
        constexpr int timedOut = 124;  // 137 when it had to be killed
        // The step would last a billion seconds, so only the signal sent after 1 second can end
        // it. timeout gives 124 if the shell then stops by itself, and kills it after 5 more
        // seconds if not.
        EXPECT_EQ(play(folder, "step 1000000000", "timeout -k 5 -s " + signal + " 1 ").status, timedOut)
            << signal;
    }
}
