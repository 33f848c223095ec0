/*
 * Draws login codes of 32 hexadecimal digits from the system's random device, and gives the player
 * a new one at each admission in place of the last.
 */
#include "Codes.h"

#include <random>

#include "Player.h"

namespace server {

std::string newCode() {
    static std::random_device random;
    std::string code;
    for (int i = 0; i < 32; ++i) code += "0123456789abcdef"[random() % 16];
    return code;
}

std::string admit(int accountId) {
    // Account 0 means that nobody has claimed this player yet, so the first account takes it over
    // as it is.
    if (player().accountId != 0 && player().accountId != accountId) forgetPlayer();
    player().accountId = accountId;
    return player().loginCode = newCode();
}

}  // namespace server
