#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// The cells of a finished table of the pack by column number; a table that does not exist has no rows.
std::vector<std::map<int, std::string>> readTableRows(const std::filesystem::path& tables, int number);
