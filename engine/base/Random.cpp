/*
 * Steps one shared 48-bit linear congruential state, seeding it from the clock if nobody has, and
 * scales each new state to a whole number or a fraction.
 */
#include "engine/base/Random.h"

#include <chrono>
#include <utility>

namespace engine {

namespace {

constexpr uint64_t mask = (uint64_t{1} << 48) - 1;
uint64_t state = 0;
bool seeded = false;

uint64_t next() {
    if (!seeded)
        seedRandom(static_cast<uint32_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    state = (state * 0x5DEECE66D + 0xB) & mask;
    return state;
}

}  // namespace

void seedRandom(uint32_t seed) {
    state = (uint64_t{seed} << 16) | 0x330E;
    seeded = true;
}

int randomOn(int low, int high) {
    if (high < low) std::swap(low, high);
    int64_t choices = int64_t{high} - low + 1;
    // Drops the 16 low bits, whose patterns repeat soonest. The 32 left and the count of choices
    // fit int64_t, even for the full int range.
    return static_cast<int>(low + static_cast<int64_t>(next() >> 16) % choices);
}

double randomReal() { return static_cast<double>(next()) / static_cast<double>(mask + 1); }

}  // namespace engine
