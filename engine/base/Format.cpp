/*
 * Fills printf-like marks in a text from a list of typed arguments without handing the text to
 * printf, so a mark that doesn't fit its argument can do no more than look odd. format() copies
 * plain text up to a percent sign, has readMark() take the mark apart, and converts the next
 * argument to what the mark's letter asks for. One of the layWhole(), layFraction() and layText()
 * functions then writes the body, and all three end in lay(), which pads it.
 */
#include "engine/base/Format.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/base/Number.h"
#include "engine/base/Utf8.h"

namespace engine {
namespace {

// A text from a table or the server may ask for any width; nothing on screen needs more than this.
constexpr int widest = 64;

// The length counts the percent sign and the letter, so format() can skip the whole mark. A
// precision of -1 means that none was given, which differs from 0.
struct Mark {
    size_t length = 0;
    char kind = 0;
    bool zeros = false;
    bool left = false;
    bool plus = false;
    int width = 0;
    int precision = -1;
};

// The cap is applied at every digit, so a long number can't overflow: "1000" goes 1, 10, 64, 64.
// All digits are passed over even so, and no digits give 0, as in "%.f".
int readNumber(std::string_view text, size_t& at) {
    int number = 0;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at) {
        number = std::min(number * 10 + (text[at] - '0'), widest);
    }
    return number;
}

// The mark that starts at the percent sign text[0], or nothing when this is a plain percent sign.
std::optional<Mark> readMark(std::string_view text) {
    Mark mark;
    size_t at = 1;
    for (; at < text.size(); ++at) {
        if (text[at] == '0') {
            mark.zeros = true;
        } else if (text[at] == '-') {
            mark.left = true;
        } else if (text[at] == '+') {
            mark.plus = true;
        } else {
            break;
        }
    }
    // A leading 0 has been taken as a flag by now: "%05d" gives zeros and width 5, "%0.2d" gives
    // zeros, width 0 and precision 2.
    mark.width = readNumber(text, at);
    if (at < text.size() && text[at] == '.') mark.precision = readNumber(text, ++at);
    while (at < text.size() && (text[at] == 'l' || text[at] == 'h' || text[at] == 'z')) ++at;
    // In "100% sure" a space follows the percent sign, so this is no mark and the sign stays as
    // text.
    if (at == text.size() || std::string_view("sdiuf").find(text[at]) == std::string_view::npos) return {};
    mark.kind = text[at];
    mark.length = at + 1;
    return mark;
}

// Sign, leading zeros and padding, as the mark wants them.
std::string lay(const Mark& mark, std::string body, bool number) {
    size_t length = utf8::length(body);
    size_t width = static_cast<size_t>(mark.width);
    if (length >= width) return body;
    size_t missing = width - length;
    if (mark.left) return body.append(missing, ' ');
    // Zeros are for numbers only, and a whole number with a precision is padded with spaces, as in
    // printf.
    bool zeros = mark.zeros && number && (mark.precision < 0 || mark.kind == 'f');
    // Zeros go behind the sign: "-5" at width 4 becomes "-005", while spaces go before it.
    size_t at = zeros && (body[0] == '-' || body[0] == '+') ? 1 : 0;
    return body.insert(at, missing, zeros ? '0' : ' ');
}

// For whole numbers the precision is the least count of digits, the sign left out: -5 under "%.2d"
// becomes "-05".
std::string layWhole(const Mark& mark, long long number) {
    std::string body = toText(number);
    size_t sign = number < 0 ? 1 : 0;
    size_t least = static_cast<size_t>(std::max(mark.precision, 0));
    if (body.size() - sign < least) body.insert(sign, least - (body.size() - sign), '0');
    if (mark.plus && number >= 0) body.insert(0, 1, '+');
    return lay(mark, std::move(body), true);
}

std::string layFraction(const Mark& mark, double number) {
    // Sign, point and at most 64 decimals, the cap of readNumber(), come on top of that, about 375
    // characters in all.
    char buffer[512];  // the largest number has 309 digits before the point
    int precision = mark.precision < 0 ? 6 : mark.precision;
    auto end = std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, precision).ptr;
    std::string body(buffer, end);
    if (mark.plus && body[0] != '-') body.insert(0, 1, '+');
    return lay(mark, std::move(body), true);
}

std::string layText(const Mark& mark, std::string_view text) {
    if (mark.precision >= 0) text = utf8::prefix(text, static_cast<size_t>(mark.precision));
    return lay(mark, std::string(text), false);
}

}  // namespace

std::string format(std::string_view text, const FormatArgument* arguments, size_t count) {
    std::string result;
    result.reserve(text.size() + 16 * count);
    size_t next = 0;
    while (!text.empty()) {
        size_t plain = std::min(text.find('%'), text.size());
        result += text.substr(0, plain);
        text.remove_prefix(plain);
        if (text.empty()) break;
        if (text.starts_with("%%")) {
            result += '%';
            text.remove_prefix(2);
            continue;
        }
        std::optional<Mark> mark = readMark(text);
        // With no argument left, the mark is copied as it stands. A plain percent sign is copied
        // alone, and the text behind it is read as usual.
        if (!mark || next == count) {
            size_t length = mark ? mark->length : 1;
            result += text.substr(0, length);
            text.remove_prefix(length);
            continue;
        }
        text.remove_prefix(mark->length);
        const auto& value = arguments[next++].value_;
        const std::string_view* words = std::get_if<std::string_view>(&value);
        // Text that is a number counts as one: "3" under "%.1f" gives "3.0".
        std::optional<double> parsed = words && mark->kind != 's' ? toNumber(*words) : std::nullopt;
        if (words && !parsed) {
            // A word where a number was wanted still says more than a zero.
            Mark wide = *mark;
            // The precision was meant for digits and would cut the word: "abc" under "%.2d" would
            // become "ab".
            if (mark->kind != 's') wide.precision = -1;
            result += layText(wide, *words);
            continue;
        }
        const long long* whole = std::get_if<long long>(&value);
        // Text that didn't parse has left the loop above, so what remains is parsed text, a whole
        // number or a double.
        double fraction = parsed ? *parsed : whole ? static_cast<double>(*whole) : std::get<double>(value);
        if (mark->kind == 'f') {
            result += layFraction(*mark, fraction);
        } else if (mark->kind == 's') {
            result += layText(*mark, whole ? toText(*whole) : toText(fraction));
        } else {
            // A whole number goes through untouched, since a double would round large ones. A
            // fraction is cut: 2.9 gives 2.
            result += layWhole(*mark, whole ? *whole : toWhole(fraction));
        }
    }
    return result;
}

}  // namespace engine
