/*
 * Looks texts up by key in a property list, which the first call reads and keeps until the program
 * ends.
 */
#include "core/text/ConfigText.h"

#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

std::string configText(std::string_view key) {
    static const auto texts = [] {
        constexpr const char* file = "textConfig.plist";
        auto text = engine::files::read(file);
        // A file that can't be read leaves an empty value, and it isn't tried again.
        return new engine::Value(text ? engine::parsePropertyList(*text, file) : engine::Value());
    }();
    return (*texts)[key].text();
}
