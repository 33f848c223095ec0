#pragma once
#include <functional>

// The time of the game's world, in seconds since 1970. It runs by itself until a script moves it, from then
// on only with the script: a player whose game is stepped meets the same events at any speed.
namespace server {

double now();
int today();  // counts the days; a new one starts at midnight UTC
void setClock(double time);
void stepClock(double seconds);

void after(double seconds, std::function<void()> what);
void runDue();
int millisecondsToNext();  // -1: nothing waits

}  // namespace server
