#pragma once
#include <algorithm>
#include <cstdlib>
#include <string>

#include "engine/files/Files.h"
#include "PracticeServer.h"
#include "TestFolder.h"

// Plays scripts of sample/scripts in the shell without a window, against a practice server of its own. The
// player's folder stays from one script to the next.
class ScriptPlayer {
  public:
    // The log, when the script came to its end.
    std::string play(const std::string& name, int stepsASecond = 30) {
        namespace files = engine::files;
        std::string script = folder.path + name, log = folder.path + name + ".log";
        files::writeFile(script, "rate " + std::to_string(stepsASecond) + "\n" +
                                     files::readFile(SOURCE_DIR "/sample/scripts/" + name).value());
        std::string services;
        for (const char* service : {"web", "resources", "pay", "gift"}) {
            services += std::string(" --set ") + service + "=http://127.0.0.1:" + std::to_string(server.web);
        }
        std::string command = HEADLESS " --resources " PACK_DIR " --writable " + folder.path + "player" +
                              services + " --control " + std::to_string(server.control) + " --script " +
                              script + " --log debug 2> " + log;
        int status = std::system(command.c_str());
        std::string lines = files::readFile(log).value_or("");
        EXPECT_EQ(status, 0) << lines.substr(lines.size() - std::min<size_t>(lines.size(), 2000));
        return lines;
    }

    TestFolder folder;
    PracticeServer server;
};
