/*
 * Reads and writes UTF-8 one character at a time. The functions that walk a text do so through
 * next(), which takes at least one byte off the view, so their loops end on broken input too. A
 * broken byte comes out as the replacement character, and reading goes on right behind it.
 * prefix() and withoutLast() return views into the caller's text, which has to outlive them.
 */
#include "engine/base/Utf8.h"

namespace engine::utf8 {
namespace {

struct Character {
    char32_t code;
    size_t bytes;
};

Character first(std::string_view text) {
    auto byte = [&](size_t at) { return static_cast<unsigned char>(text[at]); };
    unsigned char lead = byte(0);
    if (lead < 0x80) return {lead, 1};
    constexpr Character broken{replacement, 1};
    size_t bytes = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    // Below C2 lie stray continuation bytes and C0 and C1, which could start only overlong forms.
    if (lead < 0xC2 || lead > 0xF4 || text.size() < bytes) return broken;
    // Keeps the lead's share of the code: for E2, with 3 bytes, the mask is 0x7F >> 3 = 0x0F,
    // which leaves 2.
    char32_t code = lead & (0x7F >> bytes);
    for (size_t at = 1; at < bytes; ++at) {
        if ((byte(at) & 0xC0) != 0x80) return broken;
        code = code << 6 | (byte(at) & 0x3F);
    }
    // Longer than needed, half of a UTF-16 pair, or beyond the last character.
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    if (code < least[bytes] || (code >= 0xD800 && code < 0xE000) || code > 0x10FFFF) return broken;
    return {code, bytes};
}

}  // namespace

char32_t next(std::string_view& text) {
    Character character = first(text);
    text.remove_prefix(character.bytes);
    return character.code;
}

void append(std::string& text, char32_t code) {
    if (code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) code = replacement;
    auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (code < 0x80) {
        add(code);
        return;
    }
    if (code < 0x800) {
        add(0xC0 | code >> 6);
    } else {
        if (code < 0x10000) {
            add(0xE0 | code >> 12);
        } else {
            add(0xF0 | code >> 18);
            add(0x80 | (code >> 12 & 0x3F));
        }
        add(0x80 | (code >> 6 & 0x3F));
    }
    add(0x80 | (code & 0x3F));
}

size_t length(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); ++count) next(text);
    return count;
}

std::string_view prefix(std::string_view text, size_t characters) {
    std::string_view rest = text;
    for (; characters > 0 && !rest.empty(); --characters) next(rest);
    return text.substr(0, text.size() - rest.size());
}

std::string_view withoutLast(std::string_view text) {
    size_t count = length(text);
    return prefix(text, count > 0 ? count - 1 : 0);
}

std::vector<std::string> split(std::string_view text) {
    std::vector<std::string> characters;
    while (!text.empty()) append(characters.emplace_back(), next(text));
    return characters;
}

std::u32string decode(std::string_view text) {
    std::u32string characters;
    // Each character takes at least one byte, so the byte count is room enough.
    characters.reserve(text.size());
    while (!text.empty()) characters += next(text);
    return characters;
}

}  // namespace engine::utf8
