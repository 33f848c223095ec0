#pragma once
#include <functional>
#include <map>
#include <string>

// The requests of the web platform and of the resource server.
namespace server {

using Query = std::map<std::string, std::string>;  // decoded; what is missing reads as ""

// One line a page:  const Page version{"/resource/Halvik/SERVERA/version", [](Query&) { return … }};
struct Page {
    using Body = std::function<std::string(Query&)>;
    Page(const std::string& path, Body body);
};
bool hasPage(const std::string& lastPart);

void endSilence();  // the lines on which nothing came are cut

int openWeb(int port);  // the port taken

}  // namespace server
