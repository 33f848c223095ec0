#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What a table of the pack looks like: the loader's own column lists, joined with the names, checks and
// defaults of sample/tables/columns.txt.

struct TableColumn {
    int number = 0;  // data1, data2, …
    bool isNumber = false;
    bool isOptional = false;
    std::function<bool(std::string_view)> loaderAccepts;
    std::string check;
    std::string standard;  // what a row holds that says nothing, as it would stand in a source
    int place = 1;         // in its name, when that stands for several columns
};

struct TableDefinition {
    int number = 0;
    std::string name;
    int keyColumn = 0;  // 0: a list in the order of the file
    bool sharesKeys = false;
    std::optional<int> firstKey, lastKey;
    bool needsLastKey = false;
    std::map<int, TableColumn> columns;
    std::map<std::string, std::vector<int>, std::less<>> names;  // the columns that a name stands for
};

// Throws when the file names a table or column that the loader does not read.
std::vector<TableDefinition> readTableDefinitions(const std::string& file);
