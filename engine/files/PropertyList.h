#pragma once
#include <string_view>

#include "engine/base/Value.h"

namespace engine {

// An XML property list. Broken text gives a missing value and a log line with the source's name.
Value parsePropertyList(std::string_view text, std::string_view source);

}  // namespace engine
