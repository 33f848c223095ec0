/*
 * Reads a finished table file back into one map per row, from column number to text; a file that
 * can't be parsed gives no rows, just like a missing one.
 */
#include "TableRows.h"

#include <tinyxml2.h>

#include <cstdlib>

std::vector<std::map<int, std::string>> readTableRows(const std::filesystem::path& tables, int number) {
    std::vector<std::map<int, std::string>> rows;
    tinyxml2::XMLDocument document;
    if (document.LoadFile((tables / ("table" + std::to_string(number) + ".xml")).c_str()) !=
        tinyxml2::XML_SUCCESS)
        return rows;
    for (auto* row = document.RootElement()->FirstChildElement(); row; row = row->NextSiblingElement()) {
        auto& cells = rows.emplace_back();
        // Skips the letters "data", so data12 becomes 12.
        for (auto* cell = row->FirstChildElement(); cell; cell = cell->NextSiblingElement())
            cells[std::atoi(cell->Name() + 4)] = cell->GetText() ? cell->GetText() : "";
    }
    return rows;
}
