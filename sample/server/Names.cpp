/*
 * Draws names for roles and judges whether a name may be used. randomName() joins two random parts
 * and asks checkName() until one passes, so a drawn name meets the same rules as a typed one.
 */
#include "Names.h"

#include <algorithm>
#include <array>
#include <random>

#include "data/TextRows.h"
#include "engine/base/Utf8.h"
#include "Feature.h"
#include "People.h"
#include "Player.h"
#include "Tables.h"

namespace server {
namespace {

constexpr std::array surnames{"趙", "錢", "孫",   "李",   "周",   "吳",   "鄭",   "王",
                              "陳", "林", "諸葛", "司馬", "歐陽", "上官", "夏侯", "慕容"};
constexpr std::array givenNames{"子龍", "文遠", "伯言", "仲達", "公瑾", "孟德", "雲長", "翼德",
                                "奉孝", "元直", "伯符", "子敬", "興霸", "漢升", "孟起", "士元"};
constexpr size_t longestName = 8;

const char* pick(const auto& list) {
    std::mt19937& random = server::chance();
    return list[random() % list.size()];
}

bool isForbidden(const std::string& name) {
    // Rows are numbered from 1, and the first number without a row ends the search.
    for (int number = 1; const DIRTY_WORD* row = tables().GetDirtyWord(number); ++number) {
        // A word counts anywhere within the name. An empty one would be found in every name, so it
        // is skipped.
        if (!row->data2.empty() && name.find(row->data2) != std::string::npos) return true;
    }
    return false;
}

}  // namespace

// There are 16 * 16 = 256 combinations; at least one must be free, or this does not return.
std::string randomName() {
    for (;;) {
        std::string name = std::string(pick(surnames)) + pick(givenNames);
        if (checkName(name) == 1) return name;
    }
}

// The first rule broken decides the answer: a taken name that also holds a forbidden word gives 6,
// not 3.
int checkName(const std::string& name) {
    if (name.empty()) return 2;
    // Without the cast, bytes of Chinese letters could be negative and count as control
    // characters.
    if (std::ranges::any_of(name, [](char letter) { return static_cast<unsigned char>(letter) <= ' '; }))
        return 4;
    if (engine::utf8::length(name) > longestName) return 5;
    if (isForbidden(name)) return 6;
    // The player's own present name counts as taken too.
    if (name == player().role.name() || personCalled(name)) return 3;
    return 1;
}

}  // namespace server
