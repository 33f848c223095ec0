/*
 * Converts between numbers and text, and cuts doubles to whole numbers within range.
 */
#include "engine/base/Number.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace engine {

std::optional<double> toNumber(std::string_view text) {
    double number = 0;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, number);
    // Rejects text with anything left over, such as "12px", and the words for infinity that
    // from_chars() accepts.
    if (error != std::errc() || stop != end || !std::isfinite(number)) return {};
    return number;
}

long long toWhole(double number) {
    if (std::isnan(number)) return 0;
    constexpr double beyond = 0x1p63;
    // 2^63 itself is one too many, while -2^63 still fits. Casting a value out of range would be
    // undefined.
    if (number >= beyond) return std::numeric_limits<long long>::max();
    if (number < -beyond) return std::numeric_limits<long long>::min();
    return static_cast<long long>(number);
}

std::string toText(long long number) { return std::to_string(number); }

std::string toText(double number) {
    char buffer[32];
    return std::string(buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr);
}

}  // namespace engine
