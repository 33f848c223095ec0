/*
 * Turns a player's belongings into one line of words parted by blanks, so that two states can be
 * compared as plain strings. Each word passes through a sorted set, so the order in which items,
 * generals and souls arrive has no effect on the result.
 */
#pragma once
#include <map>
#include <set>
#include <string>

#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

// What a player owns, in words that can be compared: both ends of the line write the same ones, in the same
// order.
template <class Items, class Generals>
std::string inventory(const VRole& role, const Items& items, const Generals& generals,
                      const std::map<int, int>& souls) {
    auto text = [](int value) { return std::to_string(value); };
    // An item 501 strengthened to 3 with gem 12 becomes "501+3&12". Gems keep the order of their
    // list, so the same gems in other places make another word.
    auto piece = [&](const VItem& item) {
        std::string words = text(item.itemid());
        if (item.equipment().stronglevel() > 0) words += "+" + text(item.equipment().stronglevel());
        for (const VGem& gem : item.equipment().gemlist()) {
            if (gem.itemid() > 0) words += "&" + text(gem.itemid());
        }
        return words;
    };
    std::set<std::string> words{"coin=" + text(role.coin()), "gold=" + text(role.gold()),
                                "level=" + text(role.level()), "exp=" + text(role.exp())};
    for (const VItem& item : items) {
        // Empty stacks leave no word, so a place with none left compares equal to a place that is
        // not listed.
        if (item.num() > 0)
            words.insert("bag" + text(item.pos()) + "=" + piece(item) + "*" + text(item.num()));
    }
    for (const VSimpleGen& general : generals) {
        const std::string start = "general" + text(general.genid());
        words.insert(start + "=level" + text(general.level()) + ",advance" + text(general.generaladvance()));
        for (const VItem& item : general.wearitemlist()) {
            if (item.itemid() > 0) words.insert(start + ".wears=" + piece(item));
        }
    }
    for (const auto& [general, count] : souls) {
        if (count > 0) words.insert("souls" + text(general) + "=" + text(count));
    }
    // The set sorts words as text, not by number: "bag10=..." comes before "bag2=...".
    std::string all;
    for (const std::string& word : words) all += (all.empty() ? "" : " ") + word;
    return all;
}
