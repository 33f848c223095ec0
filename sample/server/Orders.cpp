// The orders that belong to no feature: time and troubles.
#include <algorithm>
#include <array>
#include <stdexcept>

#include "Feature.h"
#include "Messages.h"
#include "Troubles.h"
#include "Web.h"

namespace server {
namespace {

// `takesValue` makes makeTrouble() read one more word; the other two say whether the action fits a
// request of the game, a page of the web, or both.
struct Action {
    const char* name;
    bool takesValue, inGame, inWeb;
};
constexpr std::array<Action, 10> actions{{
    {"status", true, true, true},
    {"code", true, false, true},
    {"late", true, true, true},
    {"hold", false, true, true},
    {"half", false, true, true},
    {"silence", false, true, true},
    {"cut", false, true, true},
    {"rubbish", false, true, true},
    {"absurd", false, true, true},
    {"refuse", false, true, false},
}};

// Reads a request, an action, a value if the action takes one, and perhaps "always": `heartbeat
// late 5 always` gives the value "5" and a trouble that stays. Each fault throws before
// addTrouble(), so a wrong order leaves no trouble behind.
std::string makeTrouble(std::istream& in) {
    Trouble trouble;
    trouble.name = word(in);
    trouble.action = word(in);
    // Null for names outside the table, as the heartbeat may be, so it is tested before each use.
    const Command* command = commandOf(trouble.name);
    bool all = trouble.name == "*", web = hasPage(trouble.name);
    // commandOf() also finds replies and pushes; the comparison lets only the name of a request
    // through.
    bool game = trouble.name == "heartbeat" || (command && command->request == trouble.name);
    if (!all && !web && !game) throw std::runtime_error("no request " + trouble.name);
    auto action = std::ranges::find(actions, trouble.action, &Action::name);
    // A name that is both page and request needs an action allowed for both. If it is neither,
    // which only "*" can be at this point, any action of the table will do.
    if (action == actions.end() || (web && !action->inWeb) || (game && !action->inGame)) {
        throw std::runtime_error("it can't do " + trouble.action);
    }
    if (action->takesValue) trouble.value = word(in);
    // Finds out now whether the reply has such a status.
    if (game && command && trouble.action == "status") refusal(command->reply, trouble.value);
    std::string always = rest(in);
    // Anything else left on the line is refused, so a value given to an action that takes none is
    // noticed.
    if (!always.empty() && always != "always") throw std::runtime_error("what is " + always + "?");
    trouble.always = !always.empty();
    addTrouble(trouble);
    return "ok";
}

const Order onOrder{
    "on",
    "REQUEST status N|late SECONDS|hold|silence|cut|half|rubbish|absurd|refuse [always]: what happens to its "
    "next answer; for the web by the last part of the path, there also code N",
    makeTrouble};
// Silence has a call of its own beside the one for troubles, so both are needed to get back to
// normal answers.
const Order healOrder{"heal", "no more troubles", [](std::istream&) -> std::string {
                          endTroubles();
                          endSilence();
                          return "ok";
                      }};
const Order troublesOrder{"troubles", "how many have not happened yet",
                          [](std::istream&) { return std::to_string(waitingTroubles()); }};
const Order releaseOrder{"release", "[REQUEST]: sends the answers that are held",
                         [](std::istream& in) -> std::string {
                             // Without a name "*" is released. A count of 0 becomes an error, so a
                             // script learns that it came too early or named the wrong request.
                             std::string name = rest(in);
                             if (release(name.empty() ? "*" : name) == 0)
                                 throw std::runtime_error("none is held");
                             return "ok";
                         }};
const Order clockOrder{"clock", "[SECONDS]: the time since 1970, or sets it",
                       [](std::istream& in) -> std::string {
                           // Where no number can be read, the order answers with the time instead,
                           // cut to whole seconds: 12.9 is shown as 12.
                           if (double time; in >> time) {
                               setClock(time);
                               return "ok";
                           }
                           return std::to_string(static_cast<long long>(now()));
                       }};
const Order passOrder{"pass", "SECONDS: time goes on by so much, and from now on only by this order",
                      [](std::istream& in) -> std::string {
                          double seconds;
                          // 0 is accepted, less is not, so this order can't turn time back.
                          if (!(in >> seconds) || seconds < 0)
                              throw std::runtime_error("seconds are missing");
                          stepClock(seconds);
                          return "ok";
                      }};

const Order chanceOrder{"chance", "SEED: what goes by chance comes out as after the same seed before",
                        [](std::istream& in) -> std::string {
                            // Sets the shared generator anew, so the results repeat only if the
                            // draws after it come in the same order as before.
                            chance().seed(static_cast<unsigned>(number(in)));
                            return "ok";
                        }};

}  // namespace

// The one generator that names and absurd messages draw from. It is handed out by reference
// because each draw must move the shared state on; a copy would give the same numbers again.
std::mt19937& chance() {
    // Made at the first call, so it is ready even for code that runs before main(). Its seed
    // differs from run to run until the `chance` order sets one.
    static std::mt19937 generator{std::random_device{}()};
    return generator;
}

}  // namespace server
