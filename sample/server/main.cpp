// The other end of the game for playing and testing on one machine: the game server and the web platform of a
// single player, kept in memory.
#include <signal.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "Control.h"
#include "Game.h"
#include "Loop.h"
#include "Tables.h"
#include "Web.h"

namespace {

// Ends the process with 2, which tells a wrong command line from a failure while running, for
// which main() returns 1.
[[noreturn]] void usage(const char* program) {
    std::fprintf(stderr,
                 "usage: %s [--port N] [--web-port N] [--control-port N] [--pack FOLDER]\n"
                 "Ports are 0, any free one, by default; the first line printed names them.\n",
                 program);
    std::exit(2);
}

int run(int count, char** arguments) {
    int game = 0, web = 0, control = 0;
    std::string pack = PACK_DIR;
    // Options come in pairs of name and value, so the loop steps by two, and a name at the very
    // end has no value to read.
    for (int i = 1; i < count; i += 2) {
        std::string name = arguments[i];
        if (i + 1 == count) usage(arguments[0]);
        const char* value = arguments[i + 1];
        if (name == "--port") {
            // atoi gives 0 for text that isn't a number, which then means any free port.
            game = std::atoi(value);
        } else if (name == "--web-port") {
            web = std::atoi(value);
        } else if (name == "--control-port") {
            control = std::atoi(value);
        } else if (name == "--pack") {
            pack = value;
        } else {
            usage(arguments[0]);
        }
    }
    // The tables are read before a port opens, so no request can arrive while they are lacking.
    server::readTables(pack);
    // Each call returns the port that it opened, which replaces the wish from the command line and
    // is what gets printed.
    game = server::openGame(game);
    web = server::openWeb(web);
    control = server::openControl(control);
    std::printf("game %d web %d control %d\n", game, web, control);
    // Output to a pipe is held in a buffer, and the loop below doesn't come back to empty it, so a
    // waiting program would never see the ports.
    std::fflush(stdout);
    server::runForever();
}

}  // namespace

int main(int count, char** arguments) {
    // Whoever started it is its only user.
    pid_t parent = getppid();
    // Asks the kernel to kill this process when its parent ends, so that no server is left behind.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    // A parent that ended before the call above sends no signal any more. The changed parent id
    // shows it, and the server stops by itself.
    if (getppid() != parent) return 0;
    try {
        return run(count, arguments);
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s: %s\n", arguments[0], fault.what());
        return 1;
    }
}
