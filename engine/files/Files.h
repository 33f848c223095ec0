#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Game resources are named by relative paths and looked up in ordered search folders; the first hit wins.
// A name can't leave its folder: absolute names and names with ".." are never found.
namespace engine::files {

void setSearchPaths(std::vector<std::string> folders);
void addSearchPath(const std::string& folder, bool first = false);
const std::vector<std::string>& searchPaths();

// The folder that the game may write into, ending with '/'.
void setWritablePath(const std::string& folder);
const std::string& writablePath();

// Where the resource lies, or "" when no search folder has it. Remembered until the search paths change.
std::string fullPath(std::string_view name);
bool exists(std::string_view name);

// The whole resource. Nothing when it is missing or can't be read.
std::optional<std::string> read(std::string_view name);
// The same from the last search folder, the pack that the game came with, whatever an update lays over it.
std::optional<std::string> readOriginal(std::string_view name);

// Files outside the search paths, by their path as it stands.
std::optional<std::string> readFile(const std::string& path);
// Written beside and moved into place, so that a crash leaves the old or the new content. False with a log
// line. Missing folders on the way are created.
bool writeFile(const std::string& path, std::string_view content);
bool createFolder(const std::string& path);
// With all that is in it. True when it is gone, also when it never was there.
bool removeFolder(const std::string& path);

}  // namespace engine::files
