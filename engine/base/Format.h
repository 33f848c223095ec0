#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// One argument of format(): any number or text.
class FormatArgument {
  public:
    FormatArgument(int value) : value_(static_cast<long long>(value)) {}
    FormatArgument(long value) : value_(static_cast<long long>(value)) {}
    FormatArgument(long long value) : value_(value) {}
    FormatArgument(unsigned value) : value_(static_cast<long long>(value)) {}
    FormatArgument(unsigned long value) : value_(static_cast<long long>(value)) {}
    FormatArgument(unsigned long long value) : value_(static_cast<long long>(value)) {}
    FormatArgument(double value) : value_(value) {}
    FormatArgument(const char* value) : value_(std::string_view(value ? value : "")) {}
    FormatArgument(std::string_view value) : value_(value) {}
    FormatArgument(const std::string& value) : value_(std::string_view(value)) {}

    bool isEmptyText() const {
        auto text = std::get_if<std::string_view>(&value_);
        return text && text->empty();
    }

  private:
    friend std::string format(std::string_view, const FormatArgument*, size_t);
    std::variant<long long, double, std::string_view> value_;
};

// The one formatter for texts that are data (tables, layouts, the server). Replaces %s, %d, %i, %0.2d,
// %.2f and their like from left to right, whatever kind the argument has. Missing arguments leave the
// mark, extra ones are ignored, %% is a percent sign; any other % stands for itself.
std::string format(std::string_view text, const FormatArgument* arguments, size_t count);

inline std::string format(std::string_view text, std::initializer_list<FormatArgument> arguments) {
    return format(text, arguments.begin(), arguments.size());
}

}  // namespace engine
