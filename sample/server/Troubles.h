#pragma once
#include <functional>
#include <optional>
#include <string>

// What a script orders to go wrong: for a request of the game by its name, for one of the web by the last
// part of its path.
namespace server {

struct Trouble {
    std::string name;    // "*" for all
    std::string action;  // status, code, late, hold, silence, cut, half, rubbish, absurd, refuse
    std::string value;
    bool always = false;
};

void addTrouble(Trouble trouble);
void endTroubles();
size_t waitingTroubles();
std::optional<Trouble> troubleFor(const std::string& name);  // one that is meant once is gone then

// Answers that wait for the script.
void hold(const std::string& name, std::function<void()> answer);
int release(const std::string& name);  // how many

}  // namespace server
