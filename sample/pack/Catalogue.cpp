/*
 * Draws a picture from a line of words: the first names the recipe, the rest are its arguments.
 * The tables are searched in a fixed order, and the first that knows the name wins.
 */
#include "Catalogue.h"

#include "recipes/Recipes.h"

Canvas drawRecipe(const std::string& recipe) {
    Words words(recipe);
    const std::string name = words.word("recipe");
    for (const Recipes* recipes : {&pieceRecipes, &boardRecipes, &textRecipes, &sceneRecipes}) {
        const auto found = recipes->find(name);
        if (found == recipes->end()) continue;
        Canvas result = found->second(words);
        if (!words.empty()) throw std::runtime_error("too many words, from: " + words.rest());
        return result;
    }
    throw std::runtime_error("no such recipe: " + name);
}
