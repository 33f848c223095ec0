#pragma once
#include <string>

// What the library's command-line compiler prints when it runs in the folder of the schema.
std::string protoc(const std::string& arguments, const std::string& input = {});
