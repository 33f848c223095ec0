#include <algorithm>

#include "engine/anim/Figure.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

struct File {
    std::string path;
    Ref<Skeleton> skeleton;  // null when the file is wrong
    int registrations = 0;

    bool holds(std::string_view name) const { return skeleton && skeleton->name() == name; }
};

// Kept for the life of the process: there may be no surface any more when statics die.
struct Store {
    std::vector<File> files;
    std::vector<Ref<Skeleton>> unknown;
};
Store& store() {
    static auto& store = *new Store;
    return store;
}

// A file that failed to load is kept too, with a null skeleton, so adding it again gives false
// without another read until forget() has dropped the entry. The reference is good only until
// files grows or shrinks.
File& load(std::string_view path) {
    auto& files = store().files;
    auto known = std::ranges::find(files, path, &File::path);
    if (known != files.end()) return *known;
    File file{std::string(path), Skeleton::load(std::string(path))};
    if (file.skeleton) {
        const std::string& name = file.skeleton->name();
        auto same = std::ranges::find_if(files, [&](const File& other) { return other.holds(name); });
        if (same != files.end()) {
            LOG_ERROR("%s and %s both hold an animation %s", same->path.c_str(), file.path.c_str(),
                      name.c_str());
        }
    }
    return files.emplace_back(std::move(file));
}

}  // namespace

bool animations::add(std::string_view dataFile) {
    File& file = load(dataFile);
    ++file.registrations;
    return static_cast<bool>(file.skeleton);
}

void animations::remove(std::string_view dataFile) {
    auto file = std::ranges::find(store().files, dataFile, &File::path);
    if (file != store().files.end() && file->registrations > 0) --file->registrations;
}

void animations::forget() {
    // One reference is the store's own, so a count of 1 means that nobody else holds the skeleton.
    std::erase_if(store().files, [](const File& file) {
        return file.registrations == 0 && (!file.skeleton || file.skeleton->references() == 1);
    });
}

Ref<Skeleton> animations::skeleton(std::string_view name) {
    for (const File& file : store().files) {
        if (file.registrations > 0 && file.holds(name)) return file.skeleton;
    }
    auto& unknown = store().unknown;
    auto known = std::ranges::find(unknown, name, &Skeleton::name);
    if (known != unknown.end()) return *known;
    LOG_ERROR("No registered file holds an animation %s", std::string(name).c_str());
    return unknown.emplace_back(Skeleton::unknown(name));
}

}  // namespace engine
