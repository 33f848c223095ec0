/*
 * Builds a folder of table files for the loader: an index that names them and one empty file for
 * each table. A test then writes the tables it needs, with rows made by row(), before it loads.
 */
#pragma once
#include <fstream>
#include <set>
#include <string>
#include <vector>

#include "data/AllRows.h"
#include "data/CLoadXml.h"
#include "TestFolder.h"

// A complete set of tables, all empty but those that a test writes.
class TableFolder {
  public:
    TableFolder() {
        engine::files::createFolder(tables);
        std::string index;
        // The set keeps a number once, even if several row types share a table, so the index has
        // no entry twice.
        LoginTables::forEach([&]<class Row>() { numbers_.insert(Row::table); });
        numbers_.insert(GAMEPLACARD_DATA::table);
        for (int number : numbers_) {
            std::string name = "table" + std::to_string(number);
            index += "<data><" + name + "/></data>";
            write(number, "");
        }
        writeFile("tables_path.xml", "<r>" + index + "</r>");
    }

    void write(int table, const std::string& rows) {
        // Replaces the whole file: a second write to a table drops the rows of the first.
        writeFile("table" + std::to_string(table) + ".xml", "<r>" + rows + "</r>");
    }
    void writeFile(const std::string& name, const std::string& content) {
        std::ofstream(tables + name, std::ios::binary) << content;
    }

    TestFolder folder;
    // Built from folder.path, so it must stay declared after folder.
    std::string tables = folder.path + "xmls/tables/";

  private:
    std::set<int> numbers_;
};

// <data><data1>…</data1><data2>…</data2>…</data>; a cell "-" is left out.
inline std::string row(const std::vector<std::string>& cells) {
    std::string xml = "<data>";
    for (size_t i = 0; i < cells.size(); ++i) {
        if (cells[i] == "-") continue;
        std::string name = "data" + std::to_string(i + 1);
        // The name follows the position in the list: {"11", "H", "-", "R"} gives data1, data2 and
        // data4. Cells are written unescaped and so must hold no < or &.
        xml += "<" + name + ">" + cells[i] + "</" + name + ">";
    }
    return xml + "</data>";
}
