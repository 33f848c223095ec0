#pragma once
#include <string>

// Names of roles: who may be called what.
namespace server {

std::string randomName();
// 1 when the name is free and proper; else what the replies about names call it: 2 empty, 3 taken, 4
// characters that don't belong there, 5 too long, 6 a forbidden word.
int checkName(const std::string& name);

}  // namespace server
