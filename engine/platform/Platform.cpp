/*
 * Holds what the shell has given: a copy of its function table, and named options, of which the
 * last value set counts.
 */
#include "engine/platform/Platform.h"

#include <map>

namespace engine::platform {
namespace {

// Until set() is called, all functions in it are null.
GamePlatform current{};

std::map<std::string, std::string, std::less<>>& options() {
    static std::map<std::string, std::string, std::less<>> values;
    return values;
}

}  // namespace

void set(const GamePlatform& platform) { current = platform; }
const GamePlatform& get() { return current; }

void setOption(std::string_view name, std::string_view value) {
    options().insert_or_assign(std::string(name), std::string(value));
}

std::string option(std::string_view name, std::string_view otherwise) {
    auto found = options().find(name);
    return std::string(found == options().end() ? otherwise : std::string_view(found->second));
}

}  // namespace engine::platform
