#pragma once
#include <cstdarg>
#include <string_view>

// One line an event, callable from any thread. Formats are always literals of our own code; text from
// tables, layouts or the server goes in as an argument. Never log a password, a token or a login code.
namespace engine::log {

enum class Level { debug, info, warning, error, off };

// Lines below this level cost one comparison. Starts at warning; the shells set it from --log LEVEL.
void setLevel(Level level);
bool enabled(Level level);

// Every line also goes to this function (tests look for lines); an empty one takes it away.
using Sink = void (*)(Level level, std::string_view line, void* context);
void setSink(Sink sink, void* context);

[[gnu::format(printf, 2, 3)]] void write(Level level, const char* format, ...);

}  // namespace engine::log

#define LOG_AT(level, ...) \
    (::engine::log::enabled(level) ? ::engine::log::write(level, __VA_ARGS__) : static_cast<void>(0))
#define LOG_DEBUG(...) LOG_AT(::engine::log::Level::debug, __VA_ARGS__)
#define LOG_INFO(...) LOG_AT(::engine::log::Level::info, __VA_ARGS__)
#define LOG_WARNING(...) LOG_AT(::engine::log::Level::warning, __VA_ARGS__)
#define LOG_ERROR(...) LOG_AT(::engine::log::Level::error, __VA_ARGS__)
