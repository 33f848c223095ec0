#pragma once
#include <cstdint>

namespace engine {

// One 48-bit generator for the whole game, seeded from the clock at first use. Main thread only.
void seedRandom(uint32_t seed);
int randomOn(int low, int high);  // both ends included
double randomReal();              // from 0 up to, but not including, 1

}  // namespace engine
