#pragma once
#include <string>

#include "core/start/Game.h"

// What both shells of this machine take on their command line, and the platform services they stand in for.
struct Options {
    int width = 1280, height = 720;
    std::string resources, writable, script;
    int control = 0;  // the port by which the practice server takes orders; 0: there is none
    int logLevel = 2;
    bool sound = true;
    int loginState = 4;  // the channel's answer: 4 = the game's own accounts, 1 = logged in at `loginUrl`
    std::string loginUrl;

    // Ends the program with a usage text when the line is wrong.
    static Options parse(int count, char** arguments);
};

// Starts the game in the current context. The end of the application is reported through `ended`.
bool startGame(const Options& options, bool* ended);
