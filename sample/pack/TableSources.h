#pragma once
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "TableColumns.h"

// One row as a source wrote it; its cells may still hold formulas.
struct SourceRow {
    std::string place;  // file and line, for whoever has to mend it
    std::map<int, std::string> cells;
    bool spread = false;  // one of a range, which a row of its own may replace
    std::map<int, std::string> filled;
    std::set<int> filling;
};

struct SourceTable {
    TableDefinition definition;
    std::vector<SourceRow> rows;
    std::map<std::string, size_t, std::less<>> byKey;
    bool keysKnown = false;
};

// All rows of all tables, with their formulas worked out on demand. Faults gather in `faults`, a line each.
class TableSources {
  public:
    TableSources(const std::string& folder, const std::string& commandsFile);

    SourceTable* table(std::string_view nameOrNumber);
    bool hasKey(std::string_view tableName, std::string_view key);
    // Throws std::runtime_error when a formula can't be worked out.
    const std::string& value(SourceTable& table, SourceRow& row, int column);

    void fault(const SourceRow& row, const SourceTable& table, const std::string& reason);

    std::vector<SourceTable> tables;
    std::vector<std::string> faults;

  private:
    struct HeaderColumn {
        std::vector<int> numbers;
        bool isConstant = false;
        std::string constant;
    };

    void readFile(const std::string& path, const std::string& name);
    void readCommands(const std::string& path);
    std::vector<HeaderColumn> readHeader(SourceTable& table, std::string_view rest);
    SourceRow readRow(SourceTable& table, const std::vector<HeaderColumn>& header, std::string_view line);
    void settleKeys(SourceTable& table);
    std::string valueOfName(SourceTable& table, SourceRow& row, int column, std::string_view name);
    std::string valueOfRow(SourceTable& table, const std::string& key, int column, std::string_view name);
    std::string valueOfReferences(SourceTable& table, SourceRow& row, const std::vector<int>& columns,
                                  int column, std::string_view name);
};
