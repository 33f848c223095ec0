/*
 * Fills the formulas inside a cell of text and leaves the rest of it untouched. fillFormulas cuts
 * out each bracketed part and gives it to a Reader, which works from left to right by recursive
 * descent: sum calls product, product calls atom, and atom calls sum again for brackets. All of
 * them eat from the front of rest_, so whatever is left there at the end is an error.
 */
#include "Formula.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <stdexcept>

namespace {

class Reader {
  public:
    Reader(std::string_view text, const NameValue& valueOf) : rest_(text), valueOf_(valueOf) {}

    std::string all() {
        skipBlanks();
        std::string_view whole = rest_.substr(0, rest_.find_last_not_of(' ') + 1);
        // A name alone may stand for any text; only inside a calculation must it be a number.
        if (std::string_view single = name(); !single.empty() && single == whole) return valueOf_(single);
        // name() has already eaten from rest_, so the calculation starts over from the whole
        // formula.
        rest_ = whole;
        long long value = sum();
        if (!rest_.empty()) fail();
        return std::to_string(value);
    }

  private:
    [[noreturn]] void fail() const {
        throw std::runtime_error("formula not understood at \"" + std::string(rest_) + "\"");
    }

    void skipBlanks() {
        while (!rest_.empty() && rest_.front() == ' ') rest_.remove_prefix(1);
    }

    // Eats the letter with the blanks around it, or only the blanks before it if another letter
    // follows.
    bool take(char letter) {
        skipBlanks();
        if (rest_.empty() || rest_.front() != letter) return false;
        rest_.remove_prefix(1);
        skipBlanks();
        return true;
    }

    std::string_view name() {
        size_t length = 0;
        auto isPart = [&](unsigned char letter) {
            // Digits and dots count only after a first letter; otherwise 2 would be read as a
            // name.
            return std::isalpha(letter) || (length > 0 && (std::isdigit(letter) || letter == '.'));
        };
        while (length < rest_.size() && isPart(static_cast<unsigned char>(rest_[length]))) ++length;
        std::string_view found = rest_.substr(0, length);
        rest_.remove_prefix(length);
        return found;
    }

    static long long toNumber(std::string_view text, std::string_view from) {
        long long value = 0;
        auto end = std::from_chars(text.data(), text.data() + text.size(), value);
        // The text must be a number to its last character; empty text, "12px" and values too large
        // for long long all end here.
        if (end.ec != std::errc() || end.ptr != text.data() + text.size()) {
            throw std::runtime_error(std::string(from) + " is no number: \"" + std::string(text) + "\"");
        }
        return value;
    }

    // Takes whole products, so 2 + 3 * 4 is 2 + 12. The loop works from the left: 10 - 4 - 3 is 3.
    long long sum() {
        long long value = product();
        for (;;) {
            if (take('+'))
                value += product();
            else if (take('-'))
                value -= product();
            else
                return value;
        }
    }

    long long product() {
        long long value = atom();
        for (;;) {
            if (take('*')) {
                value *= atom();
            } else if (take('/')) {
                // Whole numbers, cut towards 0: -7 / 2 is -3, and -7 % 2 is -1.
                value /= divisor();
            } else if (take('%')) {
                value %= divisor();
            } else {
                return value;
            }
        }
    }

    long long divisor() {
        long long value = atom();
        if (value == 0) throw std::runtime_error("division by 0");
        return value;
    }

    long long atom() {
        // The sign belongs to the next atom alone and is applied before any * or /.
        if (take('-')) return -atom();
        if (take('(')) {
            long long value = sum();
            if (!take(')')) fail();
            return value;
        }
        size_t digits = std::min(rest_.find_first_not_of("0123456789"), rest_.size());
        if (digits > 0) {
            std::string_view number = rest_.substr(0, digits);
            rest_.remove_prefix(digits);
            skipBlanks();
            return toNumber(number, "a number");
        }
        std::string_view word = name();
        if (word.empty()) fail();
        // Without a bracket behind them, min and max are names like any other.
        if ((word == "min" || word == "max") && take('(')) {
            long long first = sum();
            if (!take(',')) fail();
            long long second = sum();
            if (!take(')')) fail();
            return word == "min" ? std::min(first, second) : std::max(first, second);
        }
        skipBlanks();
        return toNumber(valueOf_(word), word);
    }

    std::string_view rest_;
    const NameValue& valueOf_;
};

// Counts the brackets from the one at open, so inner pairs do not end the formula. In "$(min(1,
// 2))x" open is 1 and the result 11, not 10.
size_t closingBracket(std::string_view cell, size_t open) {
    int depth = 0;
    for (size_t at = open; at < cell.size(); ++at) {
        if (cell[at] == '(') ++depth;
        if (cell[at] == ')' && --depth == 0) return at;
    }
    throw std::runtime_error("a formula without its end: \"" + std::string(cell) + "\"");
}

}  // namespace

std::string fillFormulas(std::string_view cell, const NameValue& valueOf) {
    std::string filled;
    for (;;) {
        size_t start = cell.find("$(");
        // Without another formula start is npos, and this takes all that remains.
        filled += cell.substr(0, start);
        if (start == std::string_view::npos) return filled;
        size_t end = closingBracket(cell, start + 1);
        // What a formula yields goes straight to the result and is not searched for formulas
        // again.
        filled += Reader(cell.substr(start + 2, end - start - 2), valueOf).all();
        cell.remove_prefix(end + 1);
    }
}
