#pragma once
#include <string>

namespace server {

// A mail with goods for the player; the game is told.
void mailItem(const std::string& title, const std::string& text, int itemId, int count);

}  // namespace server
