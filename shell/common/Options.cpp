/*
 * Reads the command line into Options and starts the game with platform services that need no
 * phone. startGame() copies the options into a file-wide variable, because the services are plain
 * functions that find their settings there. Login is answered from the options, payment goes over
 * a local socket to the practice server, and the key lies in the writable folder.
 */
#include "Options.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string_view>

#include "KeyStore.h"

namespace {

struct Services {
    Options options;
    bool* ended;
};
// Filled at the start of startGame(), before the game gets the functions that read it.
Services services;

// Never returns, so parse() can go on after a check as if the value were good.
[[noreturn]] void usage(const char* program, const char* reason) {
    std::fprintf(
        stderr,
        "%s: %s\n"
        "usage: %s --resources FOLDER --writable FOLDER [--size WxH] [--log debug|info|warning|error|off]\n"
        "       [--set NAME=VALUE]... [--channel CHECK_URL] [--mute] [--script FILE] [--control PORT]\n",
        program, reason, program);
    std::exit(2);
}

// Answers within the call itself: without --channel with state 4 and an empty address, with it
// with state 1 and the given one.
void login(void*) {
    const Options& options = services.options;
    constexpr int channel = 0;
    gameLoginResult(options.loginUrl.c_str(), options.loginState, channel);
}

// The practice server takes the money, and credits it.
void pay(void*, int kind, const char* order) {
    int server = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(services.options.control));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    std::string line = "pay " + std::to_string(kind) + " " + order + "\n";
    char answer[2] = "";
    // The steps run in order and the first failure makes `paid` false, also when there was no
    // socket. Kind 3 and order A7 send "pay 3 A7"; an answer that begins with 'o', as "ok" does,
    // means paid. The game waits here until the server answers.
    bool paid = connect(server, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
                send(server, line.data(), line.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(line.size()) &&
                recv(server, answer, 1, 0) == 1 && answer[0] == 'o';
    if (server >= 0) close(server);
    gamePayResult(paid);
}

int keyStoreKey(void*, unsigned char* key) {
    return readKey(services.options.writable, *reinterpret_cast<unsigned char(*)[32]>(key));
}

}  // namespace

Options Options::parse(int count, char** arguments) {
    Options options;
    const char* program = arguments[0];
    for (int i = 1; i < count; ++i) {
        std::string_view name = arguments[i];
        // The one option without a value, so it is handled before the next argument is claimed.
        if (name == "--mute") {
            options.sound = false;
            continue;
        }
        if (i + 1 >= count) usage(program, (std::string(name) + " needs a value").c_str());
        std::string value = arguments[++i];
        if (name == "--resources") {
            options.resources = value;
        } else if (name == "--writable") {
            options.writable = value;
        } else if (name == "--script") {
            options.script = value;
        } else if (name == "--control") {
            options.control = std::atoi(value.c_str());
        } else if (name == "--channel") {
            options.loginState = 1;
            options.loginUrl = value;
        } else if (name == "--size") {
            // The limits are looked at only when both numbers were read.
            if (std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2 ||
                options.width < 16 || options.height < 16 || options.width > 8192 || options.height > 8192) {
                usage(program, "--size takes WIDTHxHEIGHT in pixels, 16 to 8192");
            }
        } else if (name == "--log") {
            static constexpr const char* levels[] = {"debug", "info", "warning", "error", "off"};
            // -1 stands for a word not in the list; otherwise the level is its index, so "warning"
            // gives 2, the default.
            options.logLevel = -1;
            for (int level = 0; level < 5; ++level) {
                if (value == levels[level]) options.logLevel = level;
            }
            if (options.logLevel < 0) usage(program, "--log takes debug, info, warning, error or off");
        } else if (name == "--set") {
            // The first equals sign divides, so A=b=c sets A to "b=c", and "A=" sets it to an
            // empty text.
            size_t equals = value.find('=');
            if (equals == std::string::npos) usage(program, "--set takes NAME=VALUE");
            // Takes effect during parsing, thus before gameStart(), and isn't kept in Options.
            gameSetOption(value.substr(0, equals).c_str(), value.c_str() + equals + 1);
        } else {
            usage(program, ("unknown option " + std::string(name)).c_str());
        }
    }
    if (options.resources.empty() || options.writable.empty()) {
        usage(program, "--resources and --writable are needed");
    }
    return options;
}

bool startGame(const Options& options, bool* ended) {
    services = {options, ended};
    // The result doesn't matter when the folder exists already. Only the last folder of the path
    // is made, not its parents.
    mkdir(options.writable.c_str(), 0700);
    GameStart start{};
    start.resources = options.resources.c_str();
    start.writable = options.writable.c_str();
    start.logLevel = options.logLevel;
    start.sound = options.sound;
    start.platform.login = login;
    // Without a port the pay function stays null, as GameStart was zeroed above.
    if (options.control > 0) start.platform.pay = pay;
    start.platform.keyStoreKey = keyStoreKey;
    start.platform.endApplication = [](void*) { *services.ended = true; };
    return gameStart(&start, options.width, options.height) != 0;
}
