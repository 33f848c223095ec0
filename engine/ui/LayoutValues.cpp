/*
 * Turns the raw values of a layout file into checked numbers, colors, texts and lengths, and
 * throws a LayoutFault for what doesn't fit. A Given carries the scope a value was written in;
 * real() follows a lone "$title" and may end in another scope, where reading then goes on. The
 * other readers build on number() and text(), so limits and parameters work alike in them.
 * argument() chooses the reader by the option's type.
 */
#include "engine/ui/LayoutValues.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <optional>

#include "engine/base/Format.h"
#include "engine/base/Number.h"

namespace engine {

// The place comes from the Given handed in, so a reader that has followed a parameter first points
// to where the parameter's value was written.
void fail(const Given& at, const std::string& what) {
    throw LayoutFault{at.scope->file->name + ":" + std::to_string(at.value->line()) + ": " + what};
}

std::string quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

namespace read {

namespace {

constexpr double largestNumber = 100000;
constexpr size_t longestText = 10000;

using Type = LayoutOption::Type;

std::optional<Given> parameter(const LayoutScope& scope, std::string_view name) {
    auto found = scope.parameters.find(name);
    if (found == scope.parameters.end()) return {};
    return found->second;
}

struct Share {
    double percent, units;
};

// Splits at the first percent sign: "100%-40" gives 100 and -40, "50%" gives 50 and 0. A plus
// after the sign is dropped before the conversion, a minus stays as part of the number.
std::optional<Share> share(const std::string& text) {
    size_t sign = text.find('%');
    if (sign == std::string::npos) return {};
    std::string rest = text.substr(sign + 1);
    if (rest.starts_with('+')) rest.erase(0, 1);
    auto percent = toNumber(text.substr(0, sign));
    auto units = rest.empty() ? 0.0 : toNumber(rest);
    if (!percent || !units || std::abs(*percent) > largestNumber || std::abs(*units) > largestNumber)
        return {};
    return Share{*percent, *units};
}

std::optional<Color> hexColor(const std::string& text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    uint32_t digits = 0;
    auto [stop, error] = std::from_chars(text.data() + 1, text.data() + text.size(), digits, 16);
    // from_chars ends without an error at the first character that is no hex digit, so it takes
    // the comparison with the end to reject "#12G456".
    if (error != std::errc() || stop != text.data() + text.size()) return {};
    // Six digits get full alpha in the lowest byte: "#FF8000" becomes 0xFF8000FF, in the same
    // order as eight digits.
    if (text.size() == 7) digits = digits << 8 | 0xFF;
    return Color{static_cast<uint8_t>(digits >> 24), static_cast<uint8_t>(digits >> 16),
                 static_cast<uint8_t>(digits >> 8), static_cast<uint8_t>(digits)};
}

// A hex color is taken directly, before the file's table is asked. An entry of that table must be
// a hex color itself, as it isn't looked up a second time.
Color color(Given given) {
    std::string name = text(given);
    auto direct = hexColor(name);
    const Value* named = given.scope->file->colors;
    auto known = direct || !named ? direct : hexColor((*named)[name].text());
    if (!known) fail(given, "unknown color " + quoted(name));
    return *known;
}

// One number for all, or as many as are allowed. Of two, the first is for both sides, the second for above
// and below.
std::array<float, 4> numbers(Given given, std::initializer_list<size_t> counts) {
    given = real(given);
    std::array<float, 4> result{};
    if (given.value->kind() == Value::Kind::number) {
        result.fill(number(given));
        return result;
    }
    size_t count = given.value->kind() == Value::Kind::list ? given.value->size() : 0;
    if (std::find(counts.begin(), counts.end(), count) == counts.end())
        fail(given, "expected a list of " + std::to_string(*counts.begin()) + " numbers");
    // The elements are read in the scope where real() ended, because a list given as a parameter
    // may use parameters of its own place.
    for (size_t i = 0; i < count; ++i) result[i] = number({&(*given.value)[i], given.scope});
    if (count == 2) {
        result[2] = result[0];
        result[3] = result[1];
    }
    return result;
}

size_t word(Given given, std::span<const std::string_view> words) {
    std::string written = text(given);
    auto found = std::find(words.begin(), words.end(), written);
    if (found != words.end()) return static_cast<size_t>(found - words.begin());
    std::string list;
    for (auto known : words) list += " " + std::string(known);
    fail(given, quoted(written) + " is none of:" + list);
}

std::array<float, 4> anchor(Given given) {
    static constexpr std::string_view words[] = {
        "centre", "left", "right", "top", "bottom", "top left", "top right", "bottom left", "bottom right"};
    static constexpr float points[][2] = {{0.5f, 0.5f}, {0, 0.5f}, {1, 0.5f}, {0.5f, 1}, {0.5f, 0},
                                          {0, 1},       {1, 1},    {0, 0},    {1, 0}};
    if (real(given).value->kind() != Value::Kind::text) return numbers(given, {2});
    auto& point = points[word(given, words)];
    return {point[0], point[1]};
}

}  // namespace

// A text that is nothing but "$title" is whatever was given for it, of any kind.
Given real(Given given) {
    // Each step goes on in the scope of the value it found, so a "$title" handed on through
    // several places is looked up where each was written. With an unknown name the text stays as
    // it is.
    while (given.value->kind() == Value::Kind::text) {
        std::string text = given.value->text();
        if (text.size() < 2 || text[0] != '$') break;
        auto found = parameter(*given.scope, std::string_view(text).substr(1));
        if (!found) break;
        given = *found;
    }
    return given;
}

std::string text(Given given) {
    given = real(given);
    if (given.value->kind() == Value::Kind::number) return given.value->text();
    if (given.value->kind() != Value::Kind::text) fail(given, "expected a text");
    std::string text = given.value->text();
    // An unknown name stays in the text with its "$". `at` moves past what was filled in, so a "$"
    // in there isn't looked up again in this scope; the inner call has already read it in its own.
    for (size_t at = text.find('$'); at != std::string::npos; at = text.find('$', at)) {
        size_t end = at + 1;
        while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
        auto found = parameter(*given.scope, std::string_view(text).substr(at + 1, end - at - 1));
        std::string filled = found ? read::text(*found) : text.substr(at, end - at);
        text.replace(at, end - at, filled);
        at += filled.size();
        // Parameters that stand in each other several times grow beyond all memory.
        if (text.size() > longestText) fail(given, "the text is too long");
    }
    return text;
}

std::string name(Given given) {
    std::string text = read::text(given);
    auto& numbers = given.scope->numbers;
    size_t marks = static_cast<size_t>(std::count(text.begin(), text.end(), '%'));
    if (marks == 0 || numbers.empty()) return text;
    // A single mark is the innermost family's number, two are the outer and the inner one's.
    size_t used = std::min(marks, numbers.size());
    // Taken from the end of the list: with the numbers 3 and 7, one mark gets 7, two get 3 and 7.
    std::vector<FormatArgument> arguments(numbers.end() - static_cast<ptrdiff_t>(used), numbers.end());
    return format(text, arguments.data(), arguments.size());
}

float number(Given given) {
    given = real(given);
    if (given.value->kind() != Value::Kind::number) fail(given, "expected a number");
    double number = given.value->number();
    // Negated so that "not a number" fails as well, since comparisons with it are false.
    if (!(std::abs(number) <= largestNumber)) fail(given, "the number is out of reach");
    return static_cast<float>(number);
}

int whole(Given given) {
    float number = read::number(given);
    if (number != std::floor(number)) fail(given, "expected a whole number");
    return static_cast<int>(number);
}

bool flag(Given given) {
    given = real(given);
    if (given.value->kind() != Value::Kind::boolean) fail(given, "expected true or false");
    return given.value->boolean();
}

int tag(Given given) {
    std::string digits = name(given);
    int tag = Value(digits).integer();
    // The number is turned back into text and compared, so "007", "+5" or a value beyond the range
    // of an int fails.
    if (std::to_string(tag) != digits) fail(given, "expected a whole number");
    return tag;
}

LayoutLength length(Given given) {
    given = real(given);
    // A bare number has no share. "100%-40" becomes -40 units and a share of 1, which is 260 in a
    // parent of 300.
    if (given.value->kind() != Value::Kind::text) return {number(given), 0};
    auto part = share(text(given));
    if (!part) fail(given, "expected a number or a share like \"50%\" or \"100%-40\"");
    return {static_cast<float>(part->units), static_cast<float>(part->percent / 100)};
}

// Looks at the value as it is written, without following parameters: "$width" is no length here,
// even if it stands for one.
bool isLength(const Value& value) {
    return value.kind() == Value::Kind::number ||
           (value.kind() == Value::Kind::text && share(value.text()).has_value());
}

// Fills the field that belongs to the option's type and leaves the others at their defaults. A
// flag becomes 0 or 1 and a word its index in the option's words, so the code that applies the
// setting has to read them back that way.
LayoutArgument argument(Given given, const LayoutOption& option) {
    LayoutArgument result;
    switch (option.type) {
        case Type::number: result.numbers[0] = number(given); break;
        case Type::flag: result.numbers[0] = flag(given); break;
        case Type::color: result.color = color(given); break;
        case Type::text: result.text = text(given); break;
        case Type::picture: result.picture = name(given); break;
        case Type::pair: result.numbers = numbers(given, {2}); break;
        case Type::rect: result.numbers = numbers(given, {4}); break;
        case Type::around: result.numbers = numbers(given, {4, 2}); break;
        case Type::anchor: result.numbers = anchor(given); break;
        case Type::word: result.numbers[0] = static_cast<float>(word(given, option.words)); break;
    }
    return result;
}

}  // namespace read

}  // namespace engine
