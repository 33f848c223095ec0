#pragma once
#include <functional>
#include <string>

// Everything of the server happens on one thread, which waits here for sockets and for its clock.
namespace server {

int listenOn(int port);  // on this machine only; 0 takes any free port
int portOf(int socket);

enum class Turn { first, last };
// Who has the last turn waits until nobody else has anything to read: an order of a script finds all done
// that the game sent before it.
void watch(int file, std::function<void()> readable, Turn turn = Turn::first);
void unwatch(int file);
// Asked before each wait: milliseconds until `run` must be called, -1 for never.
void alsoRun(std::function<int()> wait, std::function<void()> run);
[[noreturn]] void runForever();

bool sendAll(int socket, const std::string& bytes);

}  // namespace server
