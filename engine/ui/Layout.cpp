#include "engine/ui/Layout.h"

#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/ProgressTarget.h"
#include "engine/ui/Content.h"
#include "engine/ui/LayoutPiece.h"

namespace engine {

namespace {

struct State {
    std::map<std::string, std::unique_ptr<LayoutPiece>, std::less<>> files;  // null: wrong, and said so
    std::vector<std::string> folders;                                        // where they were found
    std::set<std::string, std::less<>> missingWidgets;
};

State& state() {
    static State& instance = *new State;
    return instance;
}

void complain(Node* root, std::string_view name, const char* what) {
    const Node* named = root;  // the root of a layout has no name, the screen around it has
    while (named && named->name().empty() && named->parent()) named = named->parent();
    std::string line =
        "\"" + std::string(name) + "\" below \"" + (named ? named->name() : "nothing") + "\" " + what;
    if (state().missingWidgets.insert(line).second) LOG_WARNING("Widget %s", line.c_str());
}

template <class T>
T* widgetThat(Node* root, std::string_view name, const char* failure) {
    Node* found = widget(root, name);
    auto* able = dynamic_cast<T*>(found);
    if (found && !able) complain(root, name, failure);
    return able;
}

void collectPictures(const LayoutPiece& piece, std::vector<std::string_view>& names) {
    for (const auto& setting : piece.settings) {
        if (!setting.argument.picture.empty()) names.push_back(setting.argument.picture);
    }
    for (const LayoutPiece& child : piece.children) collectPictures(child, names);
}

}  // namespace

namespace layouts {

namespace {

// None when the file is missing or wrong.
const LayoutPiece* parsed(std::string_view name) {
    // An update has brought new files.
    if (state().folders != files::searchPaths()) {
        forget();
        state().folders = files::searchPaths();
    }
    auto& layouts = state().files;
    auto known = layouts.find(name);
    if (known == layouts.end()) known = layouts.emplace(name, parseLayout(name)).first;
    return known->second ? &*known->second : nullptr;
}

std::vector<std::string_view> picturesOf(const LayoutPiece& layout) {
    std::vector<std::string_view> names;
    collectPictures(layout, names);
    return names;
}

}  // namespace

Ref<Widget> load(std::string_view name) {
    const LayoutPiece* layout = parsed(name);
    if (!layout) return nullptr;
    pictures::load(picturesOf(*layout));
    return buildLayout(*layout, {});
}

void prepare(std::string_view name) {
    if (const LayoutPiece* layout = parsed(name)) pictures::prepare(picturesOf(*layout));
}

void forget() { state().files.clear(); }

}  // namespace layouts

Widget* widget(Node* root, std::string_view name) {
    auto* found = root ? root->find<Widget>(name) : nullptr;
    if (!found) complain(root, name, "is missing");
    return found;
}

void setText(Node* root, std::string_view name, std::string_view text) {
    if (auto* found = widgetThat<HasText>(root, name, "has no text")) found->setText(text);
}

std::string text(Node* root, std::string_view name) {
    auto* found = widgetThat<HasText>(root, name, "has no text");
    return found ? found->text() : "";
}

void setPicture(Node* root, std::string_view name, std::string_view file) {
    if (auto* found = widgetThat<HasPicture>(root, name, "has no picture")) found->setPicture(file);
}

void setVisible(Node* root, std::string_view name, bool visible) {
    if (auto* found = widget(root, name)) found->setVisible(visible);
}

void setEnabled(Node* root, std::string_view name, bool enabled) {
    if (auto* found = widget(root, name)) found->setEnabled(enabled);
}

void setUsable(Node* root, std::string_view name, bool usable) {
    if (Widget* button = widget(root, name)) {
        button->setBright(usable);
        button->setTouchEnabled(usable);
    }
}

void setPercent(Node* root, std::string_view name, float percent) {
    if (auto* found = widgetThat<ProgressTarget>(root, name, "has no percent")) found->setPercent(percent);
}

}  // namespace engine
