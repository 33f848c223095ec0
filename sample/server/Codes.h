#pragma once
#include <string>

namespace server {

std::string newCode();  // that nobody guesses

// The web platform has let an account into a zone: its player is the one from now on. Another account begins
// anew.
std::string admit(int accountId);

}  // namespace server
