/*
 * Keeps two lists for the script: troubles that wait for a matching name, and answers held back
 * until release runs them. Troubles are used in the order they were added.
 */
#include "Troubles.h"

#include <algorithm>

namespace server {
namespace {

std::vector<Trouble> troubles;
std::vector<std::pair<std::string, std::function<void()>>> held;

bool fits(const std::string& wanted, const std::string& name) { return wanted == "*" || wanted == name; }

}  // namespace

void addTrouble(Trouble trouble) { troubles.push_back(std::move(trouble)); }
void endTroubles() { troubles.clear(); }
size_t waitingTroubles() { return troubles.size(); }

std::optional<Trouble> troubleFor(const std::string& name) {
    auto found =
        std::ranges::find_if(troubles, [&](const Trouble& trouble) { return fits(trouble.name, name); });
    if (found == troubles.end()) return {};
    // Copied before the erase, which would leave `found` pointing at nothing.
    Trouble trouble = *found;
    if (!trouble.always) troubles.erase(found);
    return trouble;
}

void hold(const std::string& name, std::function<void()> answer) {
    held.emplace_back(name, std::move(answer));
}

int release(const std::string& name) {
    std::vector<std::function<void()>> answers;
    // The answers leave the list before they run, since one may call hold again, as a half-sent
    // web page does.
    std::erase_if(held, [&](auto& answer) {
        if (!fits(name, answer.first)) return false;
        answers.push_back(std::move(answer.second));
        return true;
    });
    for (auto& answer : answers) answer();
    return static_cast<int>(answers.size());
}

}  // namespace server
