/*
 * Pushes to the game the codes of places that have begun to wait for the player. RedDot objects
 * register a test by code, and tell runs the tests and sends what wasn't told before.
 */
#include "RedDots.h"

#include <set>

#include "Feature.h"

namespace {

constexpr double afterEntering = 1;

std::map<int, RedDot::Test>& dots() {
    // Made at the first call, so RedDot objects in other files can register while the program
    // starts.
    static std::map<int, RedDot::Test> all;
    return all;
}

struct Told {
    bool listening = false;  // the town is there
    std::set<int> codes;
};

void tell(Player& player) {
    Told& told = player.part<Told>();
    if (!told.listening) return;
    RespPushRedDotStatus push;
    for (auto [code, waits] : dots()) {
        if (!waits(player)) {
            // Forgotten when it no longer waits, so its return is news again.
            told.codes.erase(code);
        } else if (told.codes.insert(code).second) {
            push.add_status(static_cast<RespPushRedDotStatus::Status>(code));
        }
    }
    if (push.status_size() > 0) server::push(push);
}

const Deeds afterDeeds{[](Player& player, const std::string& request, std::string_view) {
    if (request != "ReqEnterGameMsg") return tell(player);
    player.part<Told>() = {};
    server::after(afterEntering, [] {
        server::player().part<Told>().listening = true;
        tell(server::player());
    });
}};

}  // namespace

RedDot::RedDot(RespPushRedDotStatus::Status code, Test waits) { dots()[code] = waits; }
