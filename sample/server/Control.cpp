/*
 * Carries out orders that come as lines of text over a local table of names and actions, which
 * other files fill through addOrder. Each connection collects its bytes in a string of its own;
 * serve cuts that into lines, and carryOut runs the action and gives back one line of answer. What
 * an action throws becomes an answer that begins with "error", so a failed order doesn't end the
 * server.
 */
#include "Control.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <map>
#include <memory>
#include <sstream>
#include <stdexcept>

#include "Feature.h"
#include "Loop.h"

namespace server {
namespace {

struct Entry {
    std::string help;
    std::function<std::string(std::istream&)> action;
};

// Made at the first call, because orders are added by static objects in several files, which may
// be built before this file's own.
std::map<std::string, Entry>& orders() {
    static std::map<std::string, Entry> all;
    return all;
}

std::string carryOut(const std::string& line, bool& known) {
    std::istringstream in(line);
    std::string name;
    in >> name;
    auto order = orders().find(name);
    known = order != orders().end();
    // An order that doesn't exist makes serve end the connection after this answer; one that
    // exists but fails leaves it open.
    if (!known) return "error no order \"" + name + "\"; help lists them";
    try {
        std::string answer = order->second.action(in);
        // The other side takes one line for one answer, so a line break inside would look like the
        // start of the next.
        std::ranges::replace(answer, '\n', ' ');
        return answer;
    } catch (const std::exception& fault) {
        return std::string("error ") + fault.what();
    }
}

void serve(int socket, std::string& waiting) {
    char part[4096];
    ssize_t count = recv(socket, part, sizeof part, 0);
    auto end = [socket] {
        // Unwatched before it is closed: once closed, the same number can be given to a new
        // connection.
        unwatch(socket);
        close(socket);
    };
    if (count <= 0) return end();
    waiting.append(part, static_cast<size_t>(count));
    // One read can bring several lines or a part of one. What follows the last line break stays in
    // `waiting` until more arrives.
    for (size_t length; (length = waiting.find('\n')) != std::string::npos;) {
        std::string line = waiting.substr(0, length);
        waiting.erase(0, length + 1);
        bool known = true;
        sendAll(socket, carryOut(line, known) + "\n");
        // A web page that is open on this machine could post orders here; its first line is none.
        if (!known) return end();
    }
}

const Order help{"help", "[ORDER]: what there is, and what one does", [](std::istream& in) -> std::string {
                     std::string name = rest(in), names;
                     if (!name.empty()) {
                         auto order = orders().find(name);
                         if (order == orders().end()) throw std::runtime_error("no order " + name);
                         return name + " " + order->second.help;
                     }
                     for (const auto& [each, entry] : orders()) names += (names.empty() ? "" : " ") + each;
                     return names;
                 }};

}  // namespace

void addOrder(const std::string& name, const std::string& text,
              std::function<std::string(std::istream&)> action) {
    // emplace leaves the earlier order in place, and the fault makes two orders of one name show
    // at the start.
    if (!orders().emplace(name, Entry{text, std::move(action)}).second) {
        throw std::logic_error("the order " + name + " stands twice");
    }
}

int openControl(int port) {
    int listener = listenOn(port);
    watch(listener, [listener] {
        int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (socket < 0) return;
        // The string is shared because a std::function must be copyable and its copies have to add
        // to the same text; it lives as long as the watching does.
        watch(
            socket, [socket, waiting = std::make_shared<std::string>()] { serve(socket, *waiting); },
            Turn::last);
    });
    return portOf(listener);
}

}  // namespace server
