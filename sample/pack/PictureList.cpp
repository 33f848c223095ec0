#include "PictureList.h"

#include "Words.h"

#include <algorithm>
#include <fstream>
#include <set>

namespace {

std::string replaced(std::string text, const std::string& value) {
    for (size_t at = 0; (at = text.find('%', at)) != std::string::npos; at += value.size())
        text.replace(at, 1, value);
    return text;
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
    std::string family, recipe;
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        const std::string source = path.filename().string() + ":" + std::to_string(number);
        Words words(line);
        if (words.empty() || line.find_first_not_of(' ') == line.find('#')) continue;
        const std::string first = words.word("file");
        if (line.front() != ' ') {
            family = first;
            recipe = words.rest();
            if (family.find('%') == std::string::npos) orders.push_back({family, recipe, source});
            continue;
        }
        if (family.find('%') == std::string::npos)
            throw std::runtime_error(source + ": an indented line needs a file name with % above it");
        const std::string more = words.rest();
        for (const std::string& value : valuesOf(first))
            orders.push_back({replaced(family, value),
                              replaced(recipe, value) + (more.empty() ? "" : " " + more), source});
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
