#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Value.h"
#include "engine/ui/LayoutOptions.h"

// Strict reading of the values in layout files: what doesn't fit throws a LayoutFault.
namespace engine {

struct LayoutFault {
    std::string text;
};

struct LayoutFile {
    std::string name;
    Value root;
    const Value* colors = nullptr;  // by name
};

struct LayoutScope;

// A value with the place where it was written, which decides about its styles, parameters and numbers.
struct Given {
    const Value* value = nullptr;
    const LayoutScope* scope = nullptr;
};

struct LayoutScope {
    const LayoutFile* file = nullptr;
    std::map<std::string, Given, std::less<>> parameters = {};  // what "$title" stands for
    std::vector<int> numbers = {};  // within the families around it, outermost first
};

[[noreturn]] void fail(const Given& at, const std::string& what);
std::string quoted(std::string_view text);

namespace read {

std::string text(Given given);
std::string name(Given given);  // with the families' numbers in place of %d
float number(Given given);
int whole(Given given);
bool flag(Given given);
int tag(Given given);
LayoutLength length(Given given);  // 12, "50%", "100%-40"
bool isLength(const Value& value);
Given real(Given given);  // what "$title" stands for
LayoutArgument argument(Given given, const LayoutOption& option);

}  // namespace read

}  // namespace engine
