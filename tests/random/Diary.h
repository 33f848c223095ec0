#pragma once
#include <sys/mman.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <functional>
#include <new>
#include <string>

// What a launch leaves behind, however it ends: it lies in memory that the process shares with the one that
// waits for it.
struct Diary {
    static Diary& make() {
        void* memory =
            mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        return *new (memory) Diary;
    }

    // Lines of a script of the headless shell, as near as they come.
    void note(const std::string& action) {
        std::snprintf(actions[count++ % size], sizeof actions[0], "%s", action.c_str());
    }
    void print() const {
        for (unsigned at = count - std::min(count, size); at != count; ++at) std::puts(actions[at % size]);
    }

    void see(const char* screen) {
        for (Seen& seen : screens) {
            if (!seen.actions) std::snprintf(seen.name, sizeof seen.name, "%s", screen);
            if (!std::strncmp(seen.name, screen, sizeof seen.name - 1)) {
                ++seen.actions;
                return;
            }
        }
    }

    // How often a thing was touched, in all launches.
    unsigned& taps(const std::string& thing) { return taps_[std::hash<std::string>()(thing) % 65536]; }

    static constexpr unsigned size = 60;
    char actions[size][200] = {};
    unsigned count = 0;
    char fault[3000] = "";
    double seconds = 0;  // of game time, in all launches
    int compared = 0;    // how often both ends were
    struct Seen {
        char name[48];
        int actions;  // while it was open
    } screens[400] = {};

  private:
    unsigned taps_[65536] = {};
};
