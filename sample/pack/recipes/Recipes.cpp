/*
 * Turns words that several recipes share into ranks, states, sides, colours and characters. Words
 * are taken in order, so the order in which a recipe calls these functions is the order a list
 * must keep. Names that fit no option throw from choice, while a character without a special case
 * is passed on as it is.
 */
#include "Recipes.h"

#include <algorithm>

using namespace colours;

Rank rankOf(Words& words) {
    return choice<Rank>(words.word("rank", "plain"), {{"main", Rank::Main}, {"plain", Rank::Plain}});
}

State stateOf(Words& words) {
    return choice<State>(
        words.word("state", "normal"),
        {{"normal", State::Normal}, {"pressed", State::Pressed}, {"disabled", State::Disabled}});
}

Colour colourOf(Words& words) {
    const std::string word = words.word("colour");
    // q7 gives entry 7 of the quality table, darkened; stoi throws when no number follows the q.
    if (word.starts_with('q')) return quality[std::stoi(word.substr(1))].shade(-.25);
    return choice<Colour>(word, {{"ink", ink},
                                 {"soft", softInk},
                                 {"red", vermilion},
                                 {"jade", jade},
                                 {"gold", 0xE3B765},
                                 {"amber", 0xB3701B},
                                 {"water", 0x4F8794},
                                 {"fire", 0xC2432E},
                                 {"stone", 0x9C927E},
                                 {"light", onLacquer},
                                 {"pale", 0xFFF4DC}});
}

char32_t characterOf(Words& words) { return characters(words.word("character")).front(); }

char32_t troopOf(Words& words) {
    const char32_t letter = characterOf(words);
    // 3 becomes the third character, 刀; what lies outside 1 to 5 is kept.
    return letter >= U'1' && letter <= U'5' ? U"盾弩刀謀砲"[letter - U'1'] : letter;
}

// The last of the name; for lords that of their house, and the first where two would look alike.
char32_t faceOf(Words& words) {
    const std::string name = words.word("name");
    // Whole names are compared: 劉備 gives 劉, while a name that isn't listed gives its last
    // character.
    for (const char* byFirst :
         {"劉備", "關羽", "張飛", "趙雲", "曹操", "呂布", "許褚", "貂蟬", "孟獲", "紀靈", "龐統", "小喬"})
        if (name == byFirst) return characters(name).front();
    return characters(name).back();
}

// What a thing is stands last in its name; numbers and marks after that say nothing.
char32_t thingOf(const std::string& name) {
    const auto letters = characters(name);
    // Searches from the end for a character in 0x4E00 to 0x9FFF, the CJK ideographs, so 劍+2 gives
    // 劍. If there is none the first character serves, so the name must not be empty.
    const auto last =
        std::find_if(letters.rbegin(), letters.rend(), [](char32_t c) { return c >= 0x4E00 && c < 0xA000; });
    return last == letters.rend() ? letters.front() : *last;
}

Side sideOf(Words& words) {
    return choice<Side>(words.word("side", "own"), {{"own", Side::Own}, {"other", Side::Other}});
}
