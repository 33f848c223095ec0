#pragma once
#include <string>
#include <string_view>

#include "engine/base/Value.h"

namespace engine {

// Broken text gives a missing value and a log line with the source's name and the line of the fault.
Value parseJson(std::string_view text, std::string_view source);

// The text in quotes, as it stands in a JSON text.
std::string quotedJson(std::string_view text);

}  // namespace engine
