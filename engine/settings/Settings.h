#pragma once
#include <string>
#include <string_view>

// What the player's device remembers from run to run, by key. Held in memory and kept in one file in the
// writable folder, read when first asked for. A missing value is false, 0 or "". Main thread only.
namespace engine::settings {

bool getBool(std::string_view key);
int getInt(std::string_view key);
std::string getText(std::string_view key);

void setBool(std::string_view key, bool value);
void setInt(std::string_view key, int value);
void setText(std::string_view key, std::string_view value);

// Everything set so far is on disk when this returns true. Costs nothing when nothing changed: the game
// calls it after every frame, so that all changes of one frame are one write.
bool flush();

}  // namespace engine::settings
