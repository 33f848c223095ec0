/*
 * Reads the table sources into rows of raw cells and works out their formulas when a value is
 * asked for. The constructor loads the column definitions, then the source files and the commands,
 * and at last settles the keys, which turns ranges into single rows and fills byKey. From then on
 * value is the way to a cell's final text: it takes the cell or the column's default, resolves
 * names in it through valueOfName, which may lead to other rows and tables and back into value,
 * and keeps the result in the row. Errors within a source line are gathered in faults, so that
 * reading goes on.
 */
#include "TableSources.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "Formula.h"

namespace {

std::string_view trimmed(std::string_view text) {
    size_t start = text.find_first_not_of(" \t\r");
    if (start == std::string_view::npos) return {};
    return text.substr(start, text.find_last_not_of(" \t\r") + 1 - start);
}

// Only a bar between blanks parts two cells, since colour marks in texts have bars too.
std::vector<std::string> splitCells(std::string_view line) {
    std::vector<std::string> cells;
    size_t start = 0;
    for (size_t at = 0; at <= line.size(); ++at) {
        bool isEnd = at == line.size();
        // A bar at either end of the line needs a blank on its inner side only. "5 | a |" gives
        // "5", "a" and an empty third cell, while "a|b" stays one cell.
        if (!isEnd && (line[at] != '|' || (at > 0 && line[at - 1] != ' ') ||
                       (at + 1 < line.size() && line[at + 1] != ' '))) {
            continue;
        }
        cells.emplace_back(trimmed(line.substr(start, at - start)));
        start = at + 1;
    }
    return cells;
}

// Blanks inside parentheses do not part words: "a (b + c) d" gives "a", "(b + c)" and "d".
std::vector<std::string> splitWords(std::string_view text) {
    std::vector<std::string> words;
    int depth = 0;
    bool inWord = false;
    for (char letter : text) {
        depth += letter == '(' ? 1 : letter == ')' ? -1 : 0;
        if (letter == ' ' && depth <= 0) {
            inWord = false;
            continue;
        }
        if (!inWord) words.emplace_back();
        words.back() += letter;
        inWord = true;
    }
    return words;
}

// Sources write a line break as a backslash and an n, since a real one would end the row.
std::string withLineBreaks(std::string text) {
    for (size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at) text.replace(at, 2, "\n");
    return text;
}

// Takes "3..7" or "-3..-1". Any other character makes the cell an ordinary key, so a text key with
// two dots in it is not mistaken for a range.
bool readRange(const std::string& cell, int& first, int& last) {
    size_t dots = cell.find("..");
    if (dots == std::string::npos || cell.find_first_not_of("-.0123456789") != std::string::npos)
        return false;
    first = std::stoi(cell);
    last = std::stoi(cell.substr(dots + 2));
    return true;
}

}  // namespace

TableSources::TableSources(const std::string& folder, const std::string& commandsFile) {
    for (TableDefinition& definition : readTableDefinitions(folder + "/columns.txt")) {
        // table() hands out pointers into this vector, so it must not grow after this loop.
        tables.push_back({std::move(definition), {}, {}, false});
    }
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() == ".txt" && entry.path().filename() != "columns.txt") {
            files.push_back(entry.path());
        }
    }
    // A directory is listed in no fixed order. Sorting keeps the order of rows and faults, and the
    // choice between rows with the same key, the same on every run.
    std::ranges::sort(files);
    for (const auto& file : files) readFile(file.string(), file.filename().string());
    readCommands(commandsFile);
    // Has to come after all reading, because a row added later would be missing from byKey.
    for (SourceTable& table : tables) settleKeys(table);
}

SourceTable* TableSources::table(std::string_view nameOrNumber) {
    auto found = std::ranges::find_if(tables, [&](const SourceTable& table) {
        return table.definition.name == nameOrNumber ||
               std::to_string(table.definition.number) == nameOrNumber;
    });
    return found == tables.end() ? nullptr : &*found;
}

bool TableSources::hasKey(std::string_view tableName, std::string_view key) {
    SourceTable* found = table(tableName);
    if (!found) throw std::runtime_error("no table " + std::string(tableName));
    // The question may come while other tables are still being settled; for a settled table this
    // returns at once.
    settleKeys(*found);
    return found->byKey.contains(key);
}

void TableSources::fault(const SourceRow& row, const SourceTable& table, const std::string& reason) {
    faults.push_back(row.place + ": " + table.definition.name + ": " + reason);
}

void TableSources::readFile(const std::string& path, const std::string& name) {
    std::ifstream in(path);
    SourceTable* current = nullptr;
    std::vector<HeaderColumn> header;
    std::string logical, place;
    auto finishLine = [&] {
        // Empties logical before anything can throw, so a faulty line is not handled a second
        // time.
        std::string line = std::exchange(logical, "");
        if (line.empty()) return;
        try {
            if (line[0] == '[') {
                // Without a closing bracket the title runs to the end of the line and the header
                // is empty; the limits keep both substr calls within the line.
                size_t end = std::min(line.find(']'), line.size());
                std::string title = line.substr(1, end - 1);
                current = table(title);
                if (!current) throw std::runtime_error("no table \"" + title + "\" in columns.txt");
                header = readHeader(*current, std::string_view(line).substr(std::min(end + 1, line.size())));
            } else if (current) {
                SourceRow row = readRow(*current, header, line);
                row.place = place;
                current->rows.push_back(std::move(row));
            }
        } catch (const std::exception& error) {
            faults.push_back(place + ": " + error.what());
            // After a bad header the rows below it are skipped, since each would only add a fault
            // that follows from the first.
            if (line[0] == '[') current = nullptr;
        }
    };
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        std::string_view text = trimmed(line);
        // Skipped without finishing the logical line, so a row may go on after a blank line or a
        // comment.
        if (text.empty() || text[0] == '#') continue;
        // A line that starts with a bar carries on the row above it. The added blank keeps that
        // bar between blanks, as splitCells wants it.
        if (text[0] == '|' && !logical.empty()) {
            logical += ' ';
        } else {
            // The finished row still needs the old place, so place changes only afterwards and
            // names the first line of a row that spans several.
            finishLine();
            place = name + ":" + std::to_string(number);
        }
        logical += text;
    }
    // The last row has no line after it that would finish it.
    finishLine();
}

std::vector<TableSources::HeaderColumn> TableSources::readHeader(SourceTable& table, std::string_view rest) {
    std::vector<HeaderColumn> header;
    for (const std::string& word : splitWords(rest)) {
        // "kind=3" gives each row below the header the value 3 in kind and takes no cell from
        // them; a plain "kind" takes the next cell.
        size_t equals = word.find('=');
        auto numbers = table.definition.names.find(word.substr(0, equals));
        if (numbers == table.definition.names.end()) {
            throw std::runtime_error(table.definition.name + " has no column \"" + word.substr(0, equals) +
                                     "\"");
        }
        bool isConstant = equals != std::string::npos;
        header.push_back({numbers->second, isConstant, isConstant ? word.substr(equals + 1) : ""});
    }
    return header;
}

// Under the header "id kind=2 name" the line "7 | Lamp | price=30" gives id 7, kind 2, name Lamp
// and price 30. Cells beyond the header have to name their column, and they replace what the
// header gave it.
SourceRow TableSources::readRow(SourceTable& table, const std::vector<HeaderColumn>& header,
                                std::string_view line) {
    SourceRow row;
    auto put = [&](const std::vector<int>& numbers, const std::string& cell) {
        if (numbers.size() == 1) {
            row.cells[numbers[0]] = withLineBreaks(cell);
            return;
        }
        // A name for several columns takes one word for each. With data3 to data5, the cell "8 9"
        // fills data3 and data4, while data5 gets no cell and falls back to its default.
        std::vector<std::string> values = splitWords(cell);
        if (values.size() > numbers.size()) throw std::runtime_error("too many values in \"" + cell + "\"");
        for (size_t i = 0; i < values.size(); ++i) row.cells[numbers[i]] = values[i];
    };
    std::vector<std::string> cells = splitCells(line);
    size_t next = 0;
    for (const HeaderColumn& column : header) {
        if (column.isConstant) {
            // Unlike a cell, a constant is not split: each column of the name gets all of it.
            for (int number : column.numbers) row.cells[number] = column.constant;
        } else if (next < cells.size()) {
            put(column.numbers, cells[next++]);
        } else {
            throw std::runtime_error("too few cells");
        }
    }
    for (; next < cells.size(); ++next) {
        size_t equals = cells[next].find('=');
        auto numbers = table.definition.names.find(cells[next].substr(0, equals));
        if (equals == std::string::npos) {
            throw std::runtime_error("one cell too many: \"" + cells[next] + "\"");
        }
        if (numbers == table.definition.names.end()) {
            throw std::runtime_error(table.definition.name + " has no column \"" +
                                     cells[next].substr(0, equals) + "\"; see columns.txt");
        }
        put(numbers->second, cells[next].substr(equals + 1));
    }
    return row;
}

void TableSources::readCommands(const std::string& path) {
    std::ifstream in(path);
    SourceTable& commands = *table("commands");
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        // A line holds id, handler and request, with "-" or nothing for an empty one. They go to
        // columns 1, 2 and 4.
        std::istringstream words(line.substr(0, line.find('#')));
        std::string id, handler, request;
        if (!(words >> id)) continue;
        words >> handler >> request;
        SourceRow row;
        row.place = "commands.txt:" + std::to_string(number);
        row.cells = {{1, id}, {2, handler == "-" ? "" : handler}, {4, request == "-" ? "" : request}};
        commands.rows.push_back(std::move(row));
    }
}

// Ranges and rows "for each key of another table" become single rows; then every key has one row.
void TableSources::settleKeys(SourceTable& table) {
    // The flag goes up before the work, so that tables which take keys from each other do not call
    // this without end.
    if (std::exchange(table.keysKnown, true)) return;
    const int keyColumn = table.definition.keyColumn;
    // A plain list keeps its rows as read, and its byKey stays empty.
    if (keyColumn == 0) return;

    std::vector<SourceRow> rows;
    for (SourceRow& row : table.rows) {
        const std::string cell = row.cells[keyColumn];
        int first, last;
        std::vector<std::string> keys;
        if (readRange(cell, first, last)) {
            for (int key = first; key <= last; ++key) keys.push_back(std::to_string(key));
        } else if (cell.starts_with('@')) {
            SourceTable* other = this->table(cell.substr(1));
            if (!other) {
                fault(row, table, "no table \"" + cell.substr(1) + "\"");
                continue;
            }
            // The other table may hold ranges itself; only once settled does it have a row for
            // each key.
            settleKeys(*other);
            for (SourceRow& otherRow : other->rows)
                keys.push_back(value(*other, otherRow, other->definition.keyColumn));
        } else {
            rows.push_back(std::move(row));
            continue;
        }
        row.spread = true;
        for (const std::string& key : keys) {
            // The copy is made before any value of the row is worked out, so formulas are filled
            // for each key by itself.
            rows.push_back(row);
            rows.back().cells[keyColumn] = key;
        }
    }

    table.rows.clear();
    for (SourceRow& row : rows) {
        // A copy, since the row that holds the key may be moved away below.
        const std::string key = value(table, row, keyColumn);
        // The number of rows so far is the position this row will get if it is kept. Where keys
        // are shared, byKey stays with the first row of a key.
        auto [entry, isNew] = table.byKey.try_emplace(key, table.rows.size());
        if (isNew || table.definition.sharesKeys) {
            table.rows.push_back(std::move(row));
        } else if (SourceRow& earlier = table.rows[entry->second]; earlier.spread) {
            earlier = std::move(row);
        } else if (!row.spread) {
            fault(row, table, key + " stands already at " + earlier.place);
        }
    }
}

const std::string& TableSources::value(SourceTable& table, SourceRow& row, int column) {
    // A value is worked out once, so a cell changed afterwards has no effect. The reference stays
    // good while more columns are filled, since a map does not move its entries.
    if (auto known = row.filled.find(column); known != row.filled.end()) return known->second;
    // A column that is asked for while it is still being worked out depends on itself; without
    // this mark the calls would never end.
    if (!row.filling.insert(column).second) throw std::runtime_error("a formula that needs itself");
    auto cell = row.cells.find(column);
    // An empty cell counts as given; the default is for columns that the row does not mention.
    const std::string& source =
        cell != row.cells.end() ? cell->second : table.definition.columns.at(column).standard;
    std::string text =
        fillFormulas(source, [&](std::string_view name) { return valueOfName(table, row, column, name); });
    row.filling.erase(column);
    return row.filled[column] = std::move(text);
}

std::string TableSources::valueOfName(SourceTable& table, SourceRow& row, int column, std::string_view name) {
    // In the second column of a name for several, n is 2.
    if (name == "n") return std::to_string(table.definition.columns.at(column).place);
    const auto& names = table.definition.names;
    if (size_t dot = name.find('.'); dot != std::string_view::npos) {
        std::string_view before = name.substr(0, dot), after = name.substr(dot + 1);
        // A column name wins over a table name. Through a column, the row it refers to is read;
        // through a table, the row with this row's own key. What follows the first dot is resolved
        // in that row and may hold further dots.
        if (auto references = names.find(before); references != names.end()) {
            return valueOfReferences(table, row, references->second, column, after);
        }
        SourceTable* other = this->table(before);
        if (!other) throw std::runtime_error("no table in " + std::string(name));
        return valueOfRow(*other, value(table, row, table.definition.keyColumn), column, after);
    }
    auto numbers = names.find(name);
    if (numbers == names.end()) throw std::runtime_error("no column " + std::string(name));
    return value(table, row, numbers->second.front());
}

std::string TableSources::valueOfRow(SourceTable& table, const std::string& key, int column,
                                     std::string_view name) {
    // A formula in a key can lead here before the constructor has reached this table.
    settleKeys(table);
    auto found = table.byKey.find(key);
    if (found == table.byKey.end()) throw std::runtime_error(table.definition.name + " has no " + key);
    return valueOfName(table, table.rows[found->second], column, name);
}

// Of the row that a column names; of several columns the sum, in which a 0 counts nothing.
std::string TableSources::valueOfReferences(SourceTable& table, SourceRow& row,
                                            const std::vector<int>& columns, int column,
                                            std::string_view name) {
    long long sum = 0;
    for (int reference : columns) {
        const std::string& check = table.definition.columns.at(reference).check;
        // The table's name is the start of the check, up to the first of these signs: "items?" and
        // "items|0" both lead to items.
        SourceTable* other = this->table(check.substr(0, check.find_first_of("?&|")));
        if (!other) throw std::runtime_error("no table that " + std::string(name) + " could be of");
        const std::string& key = value(table, row, reference);
        // A single reference gives its text unchanged, so it need not be a number, and a 0 is
        // looked up like other keys.
        if (columns.size() == 1) return valueOfRow(*other, key, column, name);
        // With the keys 4, 0 and 9 and the values 10 and 25 behind 4 and 9, the sum is 35. Looking
        // up the 0 would throw in a table without such a row.
        if (key != "0") sum += std::stoll(valueOfRow(*other, key, column, name));
    }
    return std::to_string(sum);
}
