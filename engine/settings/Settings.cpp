#include "engine/settings/Settings.h"

#include <unistd.h>

#include <map>
#include <sstream>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::settings {
namespace {

struct Store {
    std::string folder;
    std::map<std::string, Value, std::less<>> values;
    bool changed = false;
    bool lost = false;  // the last write failed; the next change writes everything again

    std::string path() const { return folder + "settings.json"; }
    bool write();
    void read();
};

// What couldn't be read, as after a start by another user, would be lost with the file that holds it.
bool isClosedToUs(const std::string& path) {
    const bool closed = access(path.c_str(), F_OK) == 0 && access(path.c_str(), R_OK) != 0;
    if (closed) LOG_ERROR("%s can't be read and stays as it is", path.c_str());
    return closed;
}

bool Store::write() {
    if (!changed) return !lost;
    std::string text = "{\n";
    for (const auto& [key, value] : values) {
        if (text.size() > 2) text += ",\n";
        text += quotedJson(key) + ": ";
        text += value.kind() == Value::Kind::text ? quotedJson(value.text()) : value.text();
    }
    changed = false;
    lost = isClosedToUs(path()) || !files::writeFile(path(), text + "\n}\n");
    return !lost;
}

void Store::read() {
    values.clear();
    lost = false;
    std::optional<std::string> text = files::readFile(path());
    if (!text) return;
    const auto take = [this](const Value& table) {
        for (const Value& value : table) values.emplace(value.key(), value);
        return static_cast<bool>(table);
    };
    if (take(parseJson(*text, path()))) return;
    // Every line holds one setting: those without damage still count, and the next write loses nothing.
    files::writeFile(path() + ".damaged", *text);
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        if (line.ends_with(',')) line.pop_back();
        if (line.starts_with('"')) take(parseJson("{" + line + "}", path()));
    }
}

// The store of the writable folder, also after the folder has changed.
Store& store() {
    static Store instance;
    if (instance.folder != files::writablePath()) {
        instance.write();
        instance.folder = files::writablePath();
        instance.read();
    }
    return instance;
}

const Value& get(std::string_view key) {
    static const Value missing;
    const auto& values = store().values;
    auto found = values.find(key);
    return found == values.end() ? missing : found->second;
}

void set(std::string_view key, Value value) {
    const Value& old = get(key);
    if (old.kind() == value.kind() && old.text() == value.text()) return;
    store().values.insert_or_assign(std::string(key), std::move(value));
    store().changed = true;
}

}  // namespace

bool getBool(std::string_view key) { return get(key).boolean(); }
int getInt(std::string_view key) { return get(key).integer(); }
std::string getText(std::string_view key) { return get(key).text(); }

void setBool(std::string_view key, bool value) { set(key, Value(value)); }
void setInt(std::string_view key, int value) { set(key, Value(static_cast<long long>(value))); }
void setText(std::string_view key, std::string_view value) { set(key, Value(std::string(value))); }

bool flush() { return store().write(); }

}  // namespace engine::settings
