#pragma once
#include <functional>
#include <string>
#include <string_view>

// What a name inside a formula stands for, as text.
using NameValue = std::function<std::string(std::string_view name)>;

// Replaces every $(…) of a cell: a name alone by its text, anything else by the whole number it comes to.
// Knows + - * / %, brackets, min(a, b) and max(a, b). Throws std::runtime_error with the reason.
std::string fillFormulas(std::string_view cell, const NameValue& valueOf);
