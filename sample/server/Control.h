#pragma once
#include <functional>
#include <istream>
#include <string>

// The port by which scripts and tests order the server about: a line in, a line out.
namespace server {

void addOrder(const std::string& name, const std::string& help,
              std::function<std::string(std::istream&)> action);
int openControl(int port);  // the port taken

}  // namespace server
