#pragma once
#include <string>
#include <string_view>

// Texts that are needed before the tables are there; "" for a key without one.
std::string configText(std::string_view key);
