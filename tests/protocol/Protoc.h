#pragma once
#include <string>

// What the library's command-line tool prints when it is given the whole schema.
std::string protoc(const std::string& arguments, const std::string& input = {});
