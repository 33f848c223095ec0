#pragma once
#include <string>
#include <string_view>

#include "engine/ui/Widget.h"

namespace engine {

// Widget trees from layout files (docs/layouts.md).
namespace layouts {

// A fresh tree; none when the file is missing or wrong, with an error line that names file and line. For a
// wrong one of an update the original stands in.
// Parsed once, built many times.
Ref<Widget> load(std::string_view name);
// Its pictures are decoded in the background, for a screen that will open soon.
void prepare(std::string_view name);
void forget();  // files are read again at their next use

}  // namespace layouts

// Changes to a widget at or below `root` by name. A name that is missing, or of a kind that can't do it, is
// logged once and otherwise harmless.
Widget* widget(Node* root, std::string_view name);  // with the log line
template <class T>
T* widget(Node* root, std::string_view name) {
    return dynamic_cast<T*>(widget(root, name));
}
void setText(Node* root, std::string_view name, std::string_view text);
std::string text(Node* root, std::string_view name);
void setPicture(Node* root, std::string_view name, std::string_view file);
void setVisible(Node* root, std::string_view name, bool visible);
void setEnabled(Node* root, std::string_view name, bool enabled);
void setUsable(Node* root, std::string_view name, bool usable);  // bright and to be touched, or neither
void setPercent(Node* root, std::string_view name, float percent);

}  // namespace engine
