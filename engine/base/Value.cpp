/*
 * Keeps one JSON or property list value in a variant and converts it when it is read. Lists and
 * tables share one kind of content, a vector of values that carry their own keys; table_ alone
 * tells the two apart. Lookups that fail return a reference to one shared missing value, so they
 * can be chained without checks between them.
 */
#include "engine/base/Value.h"

#include <algorithm>
#include <charconv>
#include <climits>

#include "engine/base/Number.h"

namespace engine {
namespace {

const Value& missing() {
    static const Value value;
    return value;
}

}  // namespace

Value Value::emptyList() {
    Value value;
    value.content_.emplace<std::vector<Value>>();
    return value;
}

Value Value::emptyTable() {
    Value value = emptyList();
    value.table_ = true;
    return value;
}

void Value::add(std::string key, Value value) {
    auto* entries = std::get_if<std::vector<Value>>(&content_);
    // On anything but a list or a table the new entry is dropped silently.
    if (!entries) return;
    value.key_ = std::move(key);
    entries->push_back(std::move(value));
}

Value::Kind Value::kind() const {
    // In the order of the variant's alternatives, since index() picks from it; a new alternative
    // needs its place here and in the switches below.
    static constexpr Kind kinds[] = {Kind::missing, Kind::boolean, Kind::number,
                                     Kind::number,  Kind::text,    Kind::list};
    return table_ ? Kind::table : kinds[content_.index()];
}

bool Value::boolean() const {
    if (auto* text = std::get_if<std::string>(&content_)) return *text == "true" || number() != 0;
    return number() != 0;
}

// Clamped instead of wrapped: 3000000000 reads as 2147483647.
int Value::integer() const { return static_cast<int>(std::clamp<long long>(whole(), INT_MIN, INT_MAX)); }

long long Value::whole() const {
    if (auto* value = std::get_if<long long>(&content_)) return *value;
    if (auto* text = std::get_if<std::string>(&content_)) {
        // Not through a floating number, which would round a long id.
        long long value = 0;
        const char* end = text->data() + text->size();
        auto [stop, error] = std::from_chars(text->data(), end, value);
        // The number has to fill the whole text. "12.5" stops at the point and goes through
        // number() below, as does one too long for long long.
        if (error == std::errc() && stop == end) return value;
    }
    return toWhole(number());
}

double Value::number() const {
    switch (content_.index()) {
        case 1: return std::get<bool>(content_) ? 1 : 0;
        case 2: return static_cast<double>(std::get<long long>(content_));
        case 3: return std::get<double>(content_);
        case 4: return toNumber(std::get<std::string>(content_)).value_or(0);
        default: return 0;
    }
}

std::string Value::text() const {
    switch (content_.index()) {
        case 1: return std::get<bool>(content_) ? "true" : "false";
        case 2: return toText(std::get<long long>(content_));
        case 3: return toText(std::get<double>(content_));
        case 4: return std::get<std::string>(content_);
        default: return "";
    }
}

const Value& Value::operator[](std::string_view key) const {
    if (!table_) return missing();
    for (const Value& entry : entries()) {
        // Searched from the front, so a lookup costs time in proportion to the table's size.
        if (entry.key_ == key) return entry;
    }
    return missing();
}

const Value& Value::operator[](size_t index) const {
    return index < entries().size() ? entries()[index] : missing();
}

const std::vector<Value>& Value::entries() const {
    static const std::vector<Value> none;
    auto* entries = std::get_if<std::vector<Value>>(&content_);
    return entries ? *entries : none;
}

}  // namespace engine
