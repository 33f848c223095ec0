/*
 * Parses XML with tinyxml2 and turns the first element inside "plist" into a tree of values.
 * convert() calls itself for the entries of dictionaries and arrays, so each value is complete
 * before its parent takes it in. Elements of no known kind become text.
 */
#include "engine/files/PropertyList.h"

#include <tinyxml2.h>

#include "engine/base/Log.h"
#include "engine/base/Number.h"

namespace engine {
namespace {

// The library refuses deeply nested documents, so this can't run out of stack.
Value convert(const tinyxml2::XMLElement& element) {
    std::string_view kind = element.Name();
    const char* content = element.GetText();
    std::string text = content ? content : "";
    Value value;
    if (kind == "dict") {
        value = Value::emptyTable();
        for (auto* key = element.FirstChildElement("key"); key; key = key->NextSiblingElement("key")) {
            auto* entry = key->NextSiblingElement();
            // A key followed directly by another key, or by nothing, has no value and is skipped:
            // from a, b, true only b gets an entry.
            if (!entry || std::string_view(entry->Name()) == "key") continue;
            value.add(key->GetText() ? key->GetText() : "", convert(*entry));
        }
    } else if (kind == "array") {
        value = Value::emptyList();
        for (auto* entry = element.FirstChildElement(); entry; entry = entry->NextSiblingElement()) {
            value.add("", convert(*entry));
        }
    } else if (kind == "true" || kind == "false") {
        value = Value(kind == "true");
    } else if (kind == "integer") {
        // Read by way of a text value, whose whole() keeps all digits of a long id.
        value = Value(Value(std::move(text)).whole());
    } else if (kind == "real") {
        value = Value(toNumber(text).value_or(0));
    } else {
        value = Value(std::move(text));
    }
    // Set last, because the branches above replace the whole value, its line included.
    value.setLine(element.GetLineNum());
    return value;
}

}  // namespace

Value parsePropertyList(std::string_view text, std::string_view source) {
    tinyxml2::XMLDocument document;
    document.Parse(text.data(), text.size());
    auto* root = document.FirstChildElement("plist");
    auto* content = root ? root->FirstChildElement() : nullptr;
    if (!document.Error() && content) return convert(*content);
    const char* reason = document.Error() ? document.ErrorName() : "not a property list";
    LOG_WARNING("%s:%d: %s", std::string(source).c_str(), document.ErrorLineNum(), reason);
    return {};
}

}  // namespace engine
