/*
 * Keeps the world's time as a start value plus what the steady clock has measured since, and the
 * calls that wait for a moment, sorted by when they are due. Once stepClock has been used, time
 * stands still between steps, and each step runs what has come due.
 */
#include "Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <map>

namespace server {
namespace {

using Steady = std::chrono::steady_clock;

double start = static_cast<double>(time(nullptr));  // the time at `since`
Steady::time_point since = Steady::now();
bool stepped = false;
std::multimap<double, std::function<void()>> waiting;

}  // namespace

double now() {
    return stepped ? start : start + std::chrono::duration<double>(Steady::now() - since).count();
}

int today() { return static_cast<int>(now() / 86400); }

void setClock(double time) {
    // What waits, waits as long as before.
    double moved = time - now();
    std::multimap<double, std::function<void()>> later;
    // Moving the clock from 100 to 500 moves a call due at 130 to 530.
    for (auto& [due, what] : waiting) later.emplace(due + moved, std::move(what));
    waiting = std::move(later);
    start = time;
    since = Steady::now();
}

void stepClock(double seconds) {
    // now() has to be read before `stepped` is set, or the time that ran by since the last start
    // would be lost.
    start = now() + seconds;
    stepped = true;
    runDue();
}

void after(double seconds, std::function<void()> what) { waiting.emplace(now() + seconds, std::move(what)); }

void runDue() {
    while (!waiting.empty() && waiting.begin()->first <= now()) {
        auto what = std::move(waiting.begin()->second);
        // Taken out before it runs, since the call may itself add to `waiting` through after().
        waiting.erase(waiting.begin());
        what();
    }
}

int millisecondsToNext() {
    if (waiting.empty()) return -1;
    double left = waiting.begin()->first - now();
    // A stepped clock doesn't reach a later moment by itself, so there is nothing to wake up for.
    // Otherwise the time is rounded up, so as not to wake too early.
    if (stepped && left > 0) return -1;
    return static_cast<int>(std::clamp(std::ceil(left * 1000), 0., 1e6));
}

}  // namespace server
