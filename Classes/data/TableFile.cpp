/*
 * Parses the XML of a table or of the index and hands its rows to a callback, keeping nothing
 * itself. Both readers get their first row and the verdict "is a table" from firstRow(), then walk
 * the siblings. The document lives inside the reader, so the texts in RowCells are gone once it
 * returns, and a callback must copy what it wants to keep.
 */
#include "data/TableFile.h"

#include <tinyxml2.h>

#include <charconv>
#include <cstring>
#include <string_view>

#include "engine/base/Log.h"

namespace {

// The number of "data12"; 0 for any other name.
int cellNumber(const char* name) {
    if (std::strncmp(name, "data", 4) != 0) return 0;
    std::string_view digits(name + 4);
    int number = 0;
    auto end = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The whole rest must be digits: "data12x" and "data012" give 0. The error check comes first,
    // since for a bare "data" there is no digits[0] to look at.
    bool isNumber = end.ec == std::errc() && end.ptr == digits.data() + digits.size() && digits[0] != '0';
    // Numbers beyond the array, from 32 on, count as unknown too, so the result can index RowCells
    // directly.
    return isNumber && number > 0 && number < static_cast<int>(RowCells().size()) ? number : 0;
}

const tinyxml2::XMLElement* firstRow(tinyxml2::XMLDocument& document, const std::string& xml,
                                     const std::string& name, bool& isTable) {
    isTable = document.Parse(xml.data(), xml.size()) == tinyxml2::XML_SUCCESS && document.RootElement();
    if (!isTable) {
        LOG_WARNING("%s is no table, line %d: %s", name.c_str(), document.ErrorLineNum(),
                    document.ErrorName());
        return nullptr;
    }
    const tinyxml2::XMLElement* row = document.RootElement()->FirstChildElement("data");
    // A root without children is an empty table and stays valid; one with other children but no
    // "data" is refused.
    if (!row && document.RootElement()->FirstChildElement()) {
        LOG_WARNING("%s is no table: it has no row \"data\"", name.c_str());
        isTable = false;
    }
    return row;
}

}  // namespace

bool readTable(const std::string& xml, const std::string& name,
               const std::function<void(int row, const RowCells& cells)>& onRow) {
    tinyxml2::XMLDocument document;
    bool isTable;
    int number = 0;
    for (auto* row = firstRow(document, xml, name, isTable); row; row = row->NextSiblingElement()) {
        RowCells cells{};
        for (auto* cell = row->FirstChildElement(); cell; cell = cell->NextSiblingElement()) {
            // Cells with unknown names all fall into cells[0], which no column reads.
            const char*& text = cells[static_cast<size_t>(cellNumber(cell->Name()))];
            // Of two cells with the same number the first one counts.
            if (text) continue;
            text = cell->GetText();
            // An empty element counts as present; null is kept for a cell that is missing.
            if (!text) text = "";
        }
        onRow(++number, cells);
    }
    return isTable;
}

bool readTableIndex(const std::string& xml, const std::string& name,
                    const std::function<void(int row, const std::string& element)>& onElement) {
    tinyxml2::XMLDocument document;
    bool isTable;
    int number = 0;
    for (auto* row = firstRow(document, xml, name, isTable); row; row = row->NextSiblingElement()) {
        ++number;
        for (auto* cell = row->FirstChildElement(); cell; cell = cell->NextSiblingElement()) {
            onElement(number, cell->Name());
        }
    }
    return isTable;
}
