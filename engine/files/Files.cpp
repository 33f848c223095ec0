/*
 * Finds game resources in an ordered list of folders and reads and writes whole files. read() goes
 * through fullPath(), which checks the name, asks the map of earlier hits and then tries the
 * folders, and hands the path to readFile(). Changing the folders, writing a file or removing a
 * folder empties that map, since any of them can change which file a name leads to. The lock is
 * held while a name is looked up, but not while content is read.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <mutex>

#include "engine/base/Log.h"

namespace engine::files {
namespace {

// Folders end with '/', so a path is folder + name. The transparent comparison in `found` lets a
// string_view be looked up without making a string of it.
struct State {
    std::mutex mutex;
    std::vector<std::string> folders;
    std::string writable = "./";
    std::map<std::string, std::string, std::less<>> found;
};

// Never destroyed: other threads may still read while the process ends.
State& state() {
    static State& instance = *new State;
    return instance;
}

void forgetFound() {
    std::lock_guard lock(state().mutex);
    state().found.clear();
}

std::string asFolder(std::string folder) {
    if (folder.empty()) return "./";
    if (folder.back() != '/') folder += '/';
    return folder;
}

bool staysInside(std::string_view name) {
    // A zero byte would end the path early at c_str(), so that another file than the one named
    // would be opened.
    if (name.empty() || name.front() == '/' || name.find('\0') != std::string_view::npos) return false;
    while (!name.empty()) {
        size_t end = std::min(name.find('/'), name.size());
        // Compared part by part: "a/../b" is refused, while "a..b" is a plain name.
        if (name.substr(0, end) == "..") return false;
        name.remove_prefix(std::min(end + 1, name.size()));
    }
    return true;
}

bool isFile(const std::string& path) {
    struct stat status {};
    // Regular files only, so that a folder of the same name doesn't count as a hit.
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        // write() may take less than it was given; the loop goes on with the rest.
        ssize_t count = ::write(file, content.data(), content.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        content.remove_prefix(static_cast<size_t>(count));
    }
    return true;
}

}  // namespace

void setSearchPaths(std::vector<std::string> folders) {
    for (std::string& folder : folders) folder = asFolder(std::move(folder));
    std::lock_guard lock(state().mutex);
    state().folders = std::move(folders);
    state().found.clear();
}

void addSearchPath(const std::string& name, bool first) {
    std::string folder = asFolder(name);
    std::lock_guard lock(state().mutex);
    auto& folders = state().folders;
    // Taken out first, so that a folder stands in the list once and adding it again moves it.
    std::erase(folders, folder);
    folders.insert(first ? folders.begin() : folders.end(), folder);
    state().found.clear();
}

const std::vector<std::string>& searchPaths() { return state().folders; }

void setWritablePath(const std::string& folder) { state().writable = asFolder(folder); }

const std::string& writablePath() { return state().writable; }

std::string fullPath(std::string_view name) {
    if (!staysInside(name)) return "";
    std::lock_guard lock(state().mutex);
    auto known = state().found.find(name);
    if (known != state().found.end()) return known->second;
    for (const std::string& folder : state().folders) {
        std::string path = folder + std::string(name);
        if (!isFile(path)) continue;
        // Only hits are remembered; a missing name is searched again at each call.
        state().found.emplace(name, path);
        return path;
    }
    return "";
}

bool exists(std::string_view name) { return !fullPath(name).empty(); }

std::optional<std::string> read(std::string_view name) {
    std::string path = fullPath(name);
    if (path.empty()) return {};
    return readFile(path);
}

std::optional<std::string> readOriginal(std::string_view name) {
    if (!staysInside(name)) return {};
    std::string path;
    {
        std::lock_guard lock(state().mutex);
        if (state().folders.empty()) return {};
        path = state().folders.back() + std::string(name);
    }
    return readFile(path);
}

std::optional<std::string> readFile(const std::string& path) {
    int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    struct stat status {};
    std::optional<std::string> content;
    if (fstat(file, &status) == 0 && S_ISREG(status.st_mode)) {
        // The size at opening sets the most that is read. If the file shrinks meanwhile, read()
        // returns 0 early and the text is cut to what came.
        content.emplace(static_cast<size_t>(status.st_size), '\0');
        size_t filled = 0;
        while (filled < content->size()) {
            ssize_t count = ::read(file, content->data() + filled, content->size() - filled);
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) content.reset();
            if (count <= 0) break;
            filled += static_cast<size_t>(count);
        }
        if (content) content->resize(filled);
    }
    ::close(file);
    return content;
}

bool writeFile(const std::string& path, std::string_view content) {
    size_t slash = path.rfind('/');
    // A path without a slash, or right below the root, needs no folder made.
    if (slash != std::string::npos && slash > 0 && !createFolder(path.substr(0, slash))) return false;
    // mkostemp() writes the real name over the X's. Being in the same folder keeps the rename
    // within one file system, where it replaces the old file in one step.
    std::string beside = path + ".XXXXXX";
    int file = ::mkostemp(beside.data(), O_CLOEXEC);
    // Synced before the rename, or a crash could leave the new name on content that never reached
    // the disk.
    bool written = file >= 0 && writeAll(file, content) && ::fsync(file) == 0;
    // Saved at once, as close() may change errno before the log line needs it.
    int error = errno;
    if (file >= 0) ::close(file);
    if (written && std::rename(beside.c_str(), path.c_str()) != 0) {
        written = false;
        error = errno;
    }
    if (!written) {
        if (file >= 0) ::unlink(beside.c_str());
        LOG_ERROR("can't write %s: %s", path.c_str(), std::strerror(error));
        return false;
    }
    forgetFound();
    return true;
}

bool createFolder(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    // Asks for the result instead of the error, so a folder that was there already counts as
    // success.
    if (std::error_code ignored; std::filesystem::is_directory(path, ignored)) return true;
    LOG_ERROR("can't create folder %s: %s", path.c_str(), error.message().c_str());
    return false;
}

bool removeFolder(const std::string& path) {
    std::error_code error;
    std::filesystem::remove_all(path, error);
    // Also after a failure, since a part of the folder may be gone by then.
    forgetFound();
    if (!error) return true;
    LOG_ERROR("can't remove folder %s: %s", path.c_str(), error.message().c_str());
    return false;
}

}  // namespace engine::files
