#pragma once
#include <charconv>
#include <cstdlib>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

// How the text of a table cell turns into values. Everything here takes whatever a file holds.
namespace cells {

// The number at the start of the text, blanks before it skipped, the rest ignored. False when there is none
// (the value is 0) or when it is out of range (the value is the nearest that fits).
inline bool readNumber(std::string_view text, int& value) {
    value = 0;
    size_t start = text.find_first_not_of(" \t\n\v\f\r");
    if (start == std::string_view::npos) return false;
    text.remove_prefix(start);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    auto error = std::from_chars(text.data(), text.data() + text.size(), value).ec;
    if (error == std::errc::result_out_of_range) {
        value = text[0] == '-' ? std::numeric_limits<int>::min() : std::numeric_limits<int>::max();
    }
    return error == std::errc();
}

inline int number(std::string_view text) {
    int value;
    readNumber(text, value);
    return value;
}

// One piece more than there are separators: empty pieces stay.
inline std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (;;) {
        size_t end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

}  // namespace cells

// The same under the names that screens and stores use for settings and texts.
inline int strtoi(const char* text) { return cells::number(text ? text : ""); }
inline int strtoi(const std::string& text) { return cells::number(text); }
inline bool strtob(const char* text) { return strtoi(text) == 1; }
inline float strtof(const char* text) { return text ? ::strtof(text, nullptr) : 0; }
