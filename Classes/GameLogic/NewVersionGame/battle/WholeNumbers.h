#pragma once
#include <algorithm>
#include <limits>

#include "engine/base/Number.h"

// Battles count in whole numbers: what is worked out in fractions is cut, also where tables and messages
// bring figures that no int can hold.
inline int whole(double number) {
    using Int = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<long long>(engine::toWhole(number), Int::min(), Int::max()));
}
