#include "PictureList.h"

#include "Words.h"

#include <algorithm>
#include <fstream>
#include <set>

namespace {

struct Family {
    std::string file, recipe;
};

void replaceAll(std::string& text, const std::string& mark, const std::string& value) {
    for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos; at += value.size())
        text.replace(at, mark.size(), value);
}

std::string filled(std::string text, const std::string& value) {
    replaceAll(text, "%3", value.size() < 3 ? std::string(3 - value.size(), '0') + value : value);
    replaceAll(text, "%", value);
    return text;
}

std::string recipeFor(const Family& family, const std::string& value, const std::vector<std::string>& more) {
    std::string recipe = filled(family.recipe, value);
    const bool picks = recipe.find('$') != std::string::npos;
    for (size_t i = 0; i < more.size(); ++i)
        if (picks)
            replaceAll(recipe, "$" + std::to_string(i + 1), more[i]);
        else
            recipe += ' ' + more[i];
    return recipe;
}

std::vector<std::string> valuesOf(const std::string& word) {
    const size_t dots = word.find("..");
    if (dots == std::string::npos) return {word};
    std::vector<std::string> values;
    const int last = std::stoi(word.substr(dots + 2));
    for (int i = std::stoi(word.substr(0, dots)); i <= last; ++i) values.push_back(std::to_string(i));
    return values;
}

void readList(const std::filesystem::path& path, std::vector<PictureOrder>& orders) {
    std::ifstream in(path);
    std::vector<Family> families;
    bool membersRead = false;
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        const std::string source = path.filename().string() + ":" + std::to_string(number);
        Words words(line);
        if (words.empty()) continue;
        const std::string first = words.word("file");
        if (first.starts_with('#')) continue;
        if (line.front() != ' ') {
            if (membersRead || first.find('%') == std::string::npos) families.clear();
            membersRead = false;
            if (first.find('%') == std::string::npos)
                orders.push_back({first, words.rest(), source});
            else
                families.push_back({first, words.rest()});
            continue;
        }
        if (families.empty())
            throw std::runtime_error(source + ": an indented line needs a file name with % above it");
        membersRead = true;
        std::vector<std::string> more;
        while (!words.empty()) more.push_back(words.word("word"));
        for (const std::string& value : valuesOf(first))
            for (const Family& family : families)
                orders.push_back({filled(family.file, value), recipeFor(family, value, more), source});
    }
}

}  // namespace

std::vector<PictureOrder> readPictureLists(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> lists;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") lists.push_back(entry.path());
    std::sort(lists.begin(), lists.end());

    std::vector<PictureOrder> orders;
    for (const auto& list : lists) readList(list, orders);
    std::set<std::string> seen;
    for (const PictureOrder& order : orders)
        if (!seen.insert(order.file).second)
            throw std::runtime_error(order.source + ": " + order.file + " is listed twice");
    return orders;
}
