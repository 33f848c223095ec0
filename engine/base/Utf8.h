#pragma once
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8 everywhere. Bytes that are none count as one character each, shown as U+FFFD.
namespace engine::utf8 {

inline constexpr char32_t replacement = 0xFFFD;

// Takes one character off the front of a text that is not empty.
char32_t next(std::string_view& text);
void append(std::string& text, char32_t character);

// In characters, not bytes.
size_t length(std::string_view text);
std::string_view prefix(std::string_view text, size_t characters);
std::string_view withoutLast(std::string_view text);

// One string a character, for texts that are written letter by letter.
std::vector<std::string> split(std::string_view text);
std::u32string decode(std::string_view text);

}  // namespace engine::utf8
