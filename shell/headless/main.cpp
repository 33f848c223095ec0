// The game without a window, played by a script: the eyes and hands of tests and of everybody who works on a
// screen.
#include <cstdio>
#include <fstream>
#include <iostream>

#include "common/Options.h"
#include "Script.h"

int main(int count, char** arguments) {
    Options options = Options::parse(count, arguments);
    options.sound = false;
    std::ifstream file;
    if (!options.script.empty()) {
        file.open(options.script);
        if (!file) {
            std::fprintf(stderr, "%s: can't be read\n", options.script.c_str());
            return 1;
        }
    }
    Window window(Window::Kind::offscreen, options.width, options.height);
    bool ended = false;
    if (!startGame(options, &ended)) return 1;
    bool good;
    {
        Script script(window, options.control, ended);
        bool fromFile = !options.script.empty();
        good = script.run(fromFile ? file : std::cin, fromFile ? options.script : "standard input");
    }
    gameEnd();
    return good ? 0 : 1;
}
