/*
 * Waits with poll() for the watched files and calls the function registered for each that is
 * ready, in turn with timed work and one extra job. A round of runForever() serves the first turn,
 * runs what is due, and goes to the last turn only if the first had nothing. Callbacks may change
 * the shared map of watched files while a round is under way, so serve() walks a list made
 * beforehand and looks each file up again.
 */
#include "Loop.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <vector>

#include "Clock.h"

namespace server {
namespace {

struct Watched {
    std::function<void()> readable;
    Turn turn;
};
std::map<int, Watched> watched;
std::function<int()> extraWait = [] { return -1; };
std::function<void()> extraRun = [] {};

// A negative time means never, so it loses to any other: -1 and 200 give 200, 300 and 200 give
// 200, and two negative ones stay negative, on which poll() waits without limit.
int sooner(int first, int second) {
    if (first < 0) return second;
    return second < 0 ? first : std::min(first, second);
}

// Waits for anybody, and serves those whose turn it is. False when there was none of them.
bool serve(Turn turn, int milliseconds) {
    std::vector<pollfd> files;
    for (auto& [file, entry] : watched) files.push_back({file, POLLIN, 0});
    poll(files.data(), files.size(), milliseconds);
    bool any = false;
    for (const pollfd& file : files) {
        auto found = watched.find(file.fd);  // another one may have closed it
        // Any event counts, a hang-up or an error too, so the callback learns of it when it reads.
        // If poll() fails, the events stay 0 and nobody is served.
        if (!file.revents || found == watched.end() || found->second.turn != turn) continue;
        // Called through a copy, because unwatch() from inside would destroy the stored function
        // while it runs.
        auto readable = found->second.readable;  // it may take itself out
        readable();
        any = true;
    }
    return any;
}

}  // namespace

int listenOn(int port) {
    int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 ||
        listen(listener, 16) != 0) {
        std::fprintf(stderr, "practice_server: port %d can't be had\n", port);
        std::exit(1);
    }
    return listener;
}

// Asks the system, which is how the number becomes known after listenOn(0).
int portOf(int socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

void watch(int file, std::function<void()> readable, Turn turn) {
    watched[file] = {std::move(readable), turn};
}
void unwatch(int file) { watched.erase(file); }

void alsoRun(std::function<int()> wait, std::function<void()> run) {
    extraWait = std::move(wait);
    extraRun = std::move(run);
}

void runForever() {
    for (;;) {
        bool any = serve(Turn::first, sooner(millisecondsToNext(), extraWait()));
        runDue();
        extraRun();
        // No waiting here, as the first call has done it. A ready file of the last turn ends that
        // wait too, but is passed over there.
        if (!any) serve(Turn::last, 0);
    }
}

// send() may take only a part, so the rest is offered again. MSG_NOSIGNAL makes a closed
// connection a false result instead of a SIGPIPE that ends the process; part of the bytes may have
// gone out by then.
bool sendAll(int socket, const std::string& bytes) {
    for (size_t sent = 0; sent < bytes.size();) {
        ssize_t count = send(socket, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return false;
        sent += static_cast<size_t>(count);
    }
    return true;
}

}  // namespace server
