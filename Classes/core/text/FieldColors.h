#pragma once
#include "engine/base/Geometry.h"

// Fields lie in paper hollows.
inline constexpr engine::Color fieldInk{0x2A, 0x20, 0x1A, 0xFF};
inline constexpr engine::Color fieldPlaceholder{0x7A, 0x64, 0x46, 0xFF};
