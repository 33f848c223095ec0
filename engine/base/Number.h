#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The whole text must be one finite number. The locale plays no part, here and below.
std::optional<double> toNumber(std::string_view text);
// Cuts the fraction; what is out of range gives the nearest whole number, "not a number" gives 0.
long long toWhole(double number);
std::string toText(long long number);
std::string toText(double number);

}  // namespace engine
