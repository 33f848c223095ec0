#pragma once
#include <algorithm>
#include <functional>
#include <utility>

// Puts the latest entry of a short memory before the others. An older one that is the same by `key` goes, or
// the oldest.
template <class Records, class Record, class Key = std::identity>
void putFirst(Records& records, Record latest, Key key = {}) {
    auto place = std::ranges::find(records, std::invoke(key, latest), key);
    if (place == records.end()) --place;
    std::move_backward(records.begin(), place, place + 1);
    records.front() = std::move(latest);
}
