/*
 * Joins two descriptions of the pack's tables: the column lists built into the loader, and a text
 * file that adds names, checks, defaults and key ranges. readTableDefinitions first has describe
 * make an entry for each row type, then goes through the file, where an unindented line picks a
 * table and the indented lines below it refine its columns. The file can only refine what the
 * loader reads: an unknown table or column throws, with file and row put before the reason.
 */
#include "TableColumns.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "data/AllRows.h"

namespace {

template <class Row>
TableDefinition describe() {
    TableDefinition table;
    table.number = Row::table;
    table.name = std::to_string(Row::table);
    table.sharesKeys = requires { Row::sharesKeys; };
    for (const auto& column : Row::template columns<Row>()) {
        TableColumn& entry = table.columns[column.number];
        entry.number = column.number;
        entry.isNumber = column.kind != CellKind::text;
        entry.isOptional = column.optional;
        // A column that the loader reads twice must please both readers.
        entry.loaderAccepts = [read = column.read, before = entry.loaderAccepts](std::string_view text) {
            Row row;
            // At a column's first listing before is still empty, so its own reader decides alone.
            return read(row, text) && (!before || before(text));
        };
        if (cells::isKey<Row>(column)) table.keyColumn = column.number;
    }
    for (auto& [number, column] : table.columns) {
        // Where the loader refuses an empty cell, the default is "0" until the file gives another.
        if (!column.loaderAccepts("")) column.standard = "0";
        // Column 5 can be called data5 in the sources, whatever name the file adds.
        table.names["data" + std::to_string(number)] = {number};
    }
    return table;
}

// stoi stops at the first dot, so "3..7" gives 3 and 7, and a lone "5" gives 5 and 5.
std::pair<int, int> range(const std::string& text) {
    size_t dots = text.find("..");
    int first = std::stoi(text);
    return {first, dots == std::string::npos ? first : std::stoi(text.substr(dots + 2))};
}

void readTableLine(std::istringstream& words, TableDefinition& table) {
    words >> table.name;
    for (std::string word; words >> word;) {
        table.firstKey = std::stoi(word);
        std::string end = word.substr(word.find("..") + 2);
        // "1..99" sets needsLastKey and lastKey 99; "1..?99" sets only lastKey; "1.." leaves
        // lastKey unset.
        table.needsLastKey = !end.empty() && end[0] != '?';
        if (!end.empty()) table.lastKey = std::stoi(end.substr(table.needsLastKey ? 0 : 1));
    }
}

void readColumnLine(const std::string& line, TableDefinition& table) {
    size_t equals = line.find(" = ");
    std::istringstream words(line.substr(0, equals));
    std::string numbers, name, check;
    words >> numbers >> name >> check;
    auto [first, last] = range(numbers);
    for (int number = first; number <= last; ++number) {
        auto column = table.columns.find(number);
        if (column == table.columns.end()) {
            throw std::runtime_error("the loader reads no data" + std::to_string(number) + " of " +
                                     table.name);
        }
        column->second.check = check;
        // In a line for 3..5, data4 gets place 2.
        column->second.place = number - first + 1;
        // The caller has cut trailing blanks, so some text follows " = " wherever it is found.
        if (equals != std::string::npos)
            column->second.standard = line.substr(line.find_first_not_of(' ', equals + 3));
        table.names[name].push_back(number);
    }
}

}  // namespace

std::vector<TableDefinition> readTableDefinitions(const std::string& file) {
    std::vector<TableDefinition> tables;
    LoginTables::forEach([&]<class Row>() { tables.push_back(describe<Row>()); });
    tables.push_back(describe<GAMEPLACARD_DATA>());

    std::ifstream in(file);
    if (!in) throw std::runtime_error(file + ": can't be read");
    // Points into tables, which must not grow from here on.
    TableDefinition* table = nullptr;
    int row = 0;
    for (std::string line; std::getline(in, line);) {
        ++row;
        line = line.substr(0, line.find(" -- "));
        line.erase(line.find_last_not_of(" \r") + 1);
        if (line.empty() || line[0] == '#') continue;
        try {
            if (line[0] != ' ') {
                std::istringstream words(line);
                int number = 0;
                words >> number;
                auto found = std::ranges::find(tables, number, &TableDefinition::number);
                if (found == tables.end()) throw std::runtime_error("the loader reads no such table");
                table = &*found;
                readTableLine(words, *table);
            } else if (table) {
                readColumnLine(line, *table);
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(file + ":" + std::to_string(row) + ": " + error.what());
        }
    }
    return tables;
}
