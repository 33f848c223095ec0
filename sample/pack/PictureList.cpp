/*
 * Turns the list files of a folder into picture orders, each with a file name and a finished
 * recipe. File names with a % wait as families until indented lines supply the members, and every
 * member is then combined with every waiting family. Orders named outright are accepted at once,
 * while those from tables are held back until all lists are read, because only then is it known
 * which files are already taken.
 */
#include "PictureList.h"

#include "TableRows.h"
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

// %3 has to go first, or the plain % would be replaced inside it and leave the 3 behind. With the
// value "7", "a_%3.png" becomes "a_007.png"; values of three or more characters get no zeros.
std::string filled(std::string text, const std::string& value) {
    replaceAll(text, "%3", value.size() < 3 ? std::string(3 - value.size(), '0') + value : value);
    replaceAll(text, "%", value);
    return text;
}

// Without a $ the further words go to the end: "soldier 44" with the member "1 盾" becomes "soldier
// 44 盾".
std::string recipeFor(const Family& family, const std::vector<std::string>& member) {
    std::string recipe = filled(family.recipe, member.front());
    const bool picks = recipe.find('$') != std::string::npos;
    for (size_t i = 1; i < member.size(); ++i)
        if (picks)
            replaceAll(recipe, "$" + std::to_string(i), member[i]);
        else
            recipe += ' ' + member[i];
    // Markers for which the member had no word vanish, as $ and the one character after it.
    for (size_t at; (at = recipe.find('$')) != std::string::npos;) recipe.erase(at, 2);
    return recipe;
}

using Member = std::vector<std::string>;  // what takes the place of %, then $1, $2…

std::vector<Member> membersOf(Words& words, const std::filesystem::path& tables) {
    Member line;
    while (!words.empty()) line.push_back(words.word("word"));
    std::vector<Member> members;
    if (line.front() == "table") {
        if (line.size() < 3) throw std::runtime_error("expected: table NUMBER COLUMN…");
        for (auto& row : readTableRows(tables, std::stoi(line[1]))) {
            Member member;
            for (size_t i = 2; i < line.size(); ++i) member.push_back(row[std::stoi(line[i])]);
            // A row whose first chosen column is empty or 0 names no picture. The size check above
            // guarantees that there is a first column.
            if (!member.front().empty() && member.front() != "0") members.push_back(member);
        }
        return members;
    }
    const size_t dots = line.front().find("..");
    if (dots == std::string::npos) return {line};
    const int last = std::stoi(line.front().substr(dots + 2));
    // Both ends belong to the range: "1..3 x" gives the members "1 x", "2 x" and "3 x". A last
    // number below the first gives none.
    for (int i = std::stoi(line.front().substr(0, dots)); i <= last; ++i) {
        line.front() = std::to_string(i);
        members.push_back(line);
    }
    return members;
}

class Lists {
  public:
    explicit Lists(const std::filesystem::path& tables) : tables_(tables) {}

    void read(const std::filesystem::path& list) {
        std::ifstream in(list);
        families_.clear();
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            source_ = list.filename().string() + ":" + std::to_string(++number);
            try {
                readLine(line);
            } catch (const std::exception& error) {
                throw std::runtime_error(source_ + ": " + error.what());
            }
        }
    }

    // Runs once, after all lists, as it moves the orders out. Table orders that draw something go
    // first, so that a "must-exist" read earlier than the line that draws its file is no fault.
    // Inserting into seen_ also drops repeated table orders and reports a missing file just once.
    PictureLists result() {
        for (const PictureOrder& order : fromTables_)
            if (order.recipe != mustExist && seen_.insert(order.file).second) orders_.push_back(order);
        std::vector<std::string> faults;
        for (const PictureOrder& order : fromTables_)
            if (order.recipe == mustExist && seen_.insert(order.file).second)
                faults.push_back(order.source + ": a table names " + order.file + ", which nobody draws");
        return {std::move(orders_), std::move(faults)};
    }

  private:
    static constexpr const char* mustExist = "must-exist";

    void readLine(const std::string& line) {
        Words words(line);
        if (words.empty() || line.find('#') == line.find_first_not_of(' ')) return;
        if (line.front() == ' ') {
            if (families_.empty())
                throw std::runtime_error("an indented line needs a file name with % above it");
            membersRead_ = true;
            const bool fromTable = line.find("table ") == line.find_first_not_of(' ');
            for (const Member& member : membersOf(words, tables_))
                for (const Family& family : families_)
                    add({filled(family.file, member.front()), recipeFor(family, member), source_}, fromTable);
            return;
        }
        const std::string file = words.word("file");
        const bool isFamily = file.find('%') != std::string::npos;
        // File lines with % that follow each other share the members below them. The first file
        // line after those members starts a new group, and a line without % ends the group at
        // once.
        if (membersRead_ || !isFamily) families_.clear();
        membersRead_ = false;
        if (isFamily)
            families_.push_back({file, words.rest()});
        else
            add({file, words.rest(), source_}, false);
    }

    void add(PictureOrder order, bool fromTable) {
        if (fromTable) {
            fromTables_.push_back(std::move(order));
            return;
        }
        // Seen names are kept across all lists, so a file named in two different lists is refused
        // as well.
        if (!seen_.insert(order.file).second) throw std::runtime_error(order.file + " is listed twice");
        orders_.push_back(std::move(order));
    }

    std::filesystem::path tables_;
    std::string source_;
    std::vector<Family> families_;
    bool membersRead_ = false;
    std::vector<PictureOrder> orders_, fromTables_;
    std::set<std::string> seen_;
};

}  // namespace

PictureLists readPictureLists(const std::filesystem::path& folder, const std::filesystem::path& tables) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // The order of a directory iterator is unspecified; sorting keeps the orders and messages the
    // same on every machine.
    std::sort(files.begin(), files.end());
    Lists lists(tables);
    for (const auto& file : files) lists.read(file);
    return lists.result();
}
