#pragma once

#include "../drawing/Furniture.h"
#include "../Words.h"

#include <initializer_list>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>

// How the words of a picture list become a drawing. Each recipe takes its words in order.
using Recipe = Canvas (*)(Words& words);
using Recipes = std::map<std::string, Recipe>;

extern const Recipes pieceRecipes;  // pieces, and the small things that lie in cells
extern const Recipes boardRecipes;  // what screens are built of
extern const Recipes textRecipes;   // words and numbers as pictures
extern const Recipes sceneRecipes;  // maps, what stands on them, and what happens there

template <class Value>
Value choice(const std::string& word, std::initializer_list<std::pair<const char*, Value>> options) {
    for (const auto& [name, value] : options)
        if (word == name) return value;
    throw std::runtime_error("unknown word: " + word);
}

Rank rankOf(Words& words);
State stateOf(Words& words);
Side sideOf(Words& words);
Colour colourOf(Words& words);  // by name, or q1 to q11 for a quality
char32_t characterOf(Words& words);
// Troops also go by the number that tables give them.
char32_t troopOf(Words& words);
// The character on the piece of a general.
char32_t faceOf(Words& words);
// The character that says what a thing is.
char32_t thingOf(const std::string& name);
