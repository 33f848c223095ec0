/*
 * Gathers what the features offer, so that the server needn't know them by name. Static objects in
 * the feature files call the constructors here, which put handlers and functions into lists before
 * main() starts. Later the server finds the handler for a request by its message name, and runs
 * the listed functions on entering, on returning and after a granted request.
 */
#include "Feature.h"

#include <map>
#include <stdexcept>
#include <vector>

#include "Control.h"
#include "Messages.h"

namespace {

// Made at the first use: features register before main() starts, in any order.
std::map<std::string, Answers::Raw>& answers() {
    static std::map<std::string, Answers::Raw> all;
    return all;
}
std::vector<void (*)(Player&, RespEnterGameMsg&)>& entering() {
    static std::vector<void (*)(Player&, RespEnterGameMsg&)> all;
    return all;
}
std::vector<Deeds::Count>& deeds() {
    static std::vector<Deeds::Count> all;
    return all;
}
std::vector<void (*)(Player&, RefreshData&)>& returning() {
    static std::vector<void (*)(Player&, RefreshData&)> all;
    return all;
}

}  // namespace

const Answers::Raw* Answers::find(const std::string& request) {
    auto found = answers().find(request);
    // The pointer stays good while other answers are added, since a map doesn't move its entries.
    return found == answers().end() ? nullptr : &found->second;
}

void Answers::add(const std::string& request, const std::string& reply, Raw answer) {
    const server::Command* command = server::commandOf(request);
    // The reply goes out under the id of its request, so a pair that differs from the table would
    // reach the game as a message of another type. The request is compared too, because the name
    // must stand in the table as a request, not merely be found there.
    if (!command || command->request != request || command->reply != reply) {
        throw std::logic_error(request + " is not answered by " + reply + " in the table of commands");
    }
    if (!answers().emplace(request, std::move(answer)).second) {
        throw std::logic_error(request + " is answered twice");
    }
}

Entering::Entering(void (*add)(Player&, RespEnterGameMsg&)) { entering().push_back(add); }
void Entering::all(Player& player, RespEnterGameMsg& reply) {
    // They run in the order in which they registered. Between files C++ doesn't fix that order, so
    // no feature may count on another's having run.
    for (auto add : entering()) add(player, reply);
}

Deeds::Deeds(Count count) { deeds().push_back(count); }
void Deeds::all(Player& player, const std::string& request, std::string_view body) {
    for (auto count : deeds()) count(player, request, body);
}

Returning::Returning(void (*add)(Player&, RefreshData&)) { returning().push_back(add); }
void Returning::all(Player& player, RefreshData& data) {
    for (auto add : returning()) add(player, data);
}

Order::Order(const std::string& name, const std::string& help, Action action) {
    server::addOrder(name, help, std::move(action));
}

namespace server {

int number(std::istream& in) {
    int value = 0;
    // A word that is no number counts as missing too; the control port answers with this text
    // after "error".
    if (!(in >> value)) throw std::runtime_error("a number is missing");
    return value;
}

std::string word(std::istream& in) {
    std::string text;
    if (!(in >> text)) throw std::runtime_error("a word is missing");
    return text;
}

std::string rest(std::istream& in) {
    std::string text;
    // Unlike number and word, this doesn't throw when nothing follows: it gives an empty string,
    // which `help` and `requests` take as no argument.
    std::getline(in >> std::ws, text);
    return text;
}

}  // namespace server
