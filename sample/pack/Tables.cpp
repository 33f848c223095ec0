/*
 * Writes the table sources out as the XML files of the pack. writeTables reads all sources, has
 * them checked if reading found no fault, and prints the faults; only without any does it sort
 * each table, turn it into XML and write it, with the index last. Exceptions from any of these
 * steps are printed too and give false.
 */
#include "Tables.h"

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "TableChecks.h"

namespace {

// Quotes can stay as they are, because the text goes between tags and not into attributes.
void appendEscaped(std::string& xml, const std::string& text) {
    for (char letter : text) {
        switch (letter) {
            case '&': xml += "&amp;"; break;
            case '<': xml += "&lt;"; break;
            case '>': xml += "&gt;"; break;
            default: xml += letter;
        }
    }
}

// Some tables depend on the order of their keys.
void sortByKey(SourceTable& table) {
    // Relies on the key's value being in filled already, which settleKeys sees to for each row it
    // keeps. Compared as numbers, 9 comes before 10; rows that share a key keep their order.
    const int key = table.definition.keyColumn;
    if (key == 0 || !table.definition.columns.at(key).isNumber) return;
    std::ranges::stable_sort(table.rows, {},
                             [&](const SourceRow& row) { return std::stoi(row.filled.at(key)); });
}

std::string tableXml(TableSources& sources, SourceTable& table) {
    std::string xml = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<table>\n";
    for (SourceRow& row : table.rows) {
        xml += "<data>";
        for (const auto& [number, column] : table.definition.columns) {
            const std::string& text = sources.value(table, row, number);
            // An optional column without text is left out; a required one is written even when
            // empty.
            if (column.isOptional && text.empty()) continue;
            std::string name = "data" + std::to_string(number);
            xml += "<" + name + ">";
            appendEscaped(xml, text);
            xml += "</" + name + ">";
        }
        xml += "</data>\n";
    }
    return xml + "</table>\n";
}

std::string indexXml(const TableSources& sources) {
    std::vector<int> numbers;
    for (const SourceTable& table : sources.tables) numbers.push_back(table.definition.number);
    // The order follows the table numbers, not the order in which the loader lists its tables.
    std::ranges::sort(numbers);
    std::string xml = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<tables>\n";
    for (int number : numbers) {
        std::string name = "table" + std::to_string(number);
        xml += "<data><" + name + ">" + name + "</" + name + "></data>\n";
    }
    return xml + "</tables>\n";
}

void writeIfChanged(const std::string& path, const std::string& content) {
    {
        // The inner block closes the old file before the same path is opened for writing. A file
        // with equal content is left alone and keeps its time of change.
        std::ifstream old(path, std::ios::binary);
        if (old && std::string(std::istreambuf_iterator<char>(old), {}) == content) return;
    }
    std::ofstream file(path, std::ios::binary);
    file << content;
    // Buffered data may fail only when it is flushed, so the check has to follow the close.
    file.close();
    if (!file) throw std::runtime_error(path + ": can't be written");
}

}  // namespace

bool writeTables(const std::string& sourceFolder, const std::string& commandsFile,
                 const std::string& outputFolder) {
    try {
        TableSources sources(sourceFolder, commandsFile);
        // Checks on rows that were read only in part would add faults that merely follow from the
        // first ones.
        if (sources.faults.empty()) checkTables(sources);
        for (const std::string& fault : sources.faults) std::fprintf(stderr, "%s\n", fault.c_str());
        if (!sources.faults.empty()) return false;

        std::filesystem::create_directories(outputFolder);
        for (SourceTable& table : sources.tables) {
            sortByKey(table);
            std::string name = "/table" + std::to_string(table.definition.number) + ".xml";
            writeIfChanged(outputFolder + name, tableXml(sources, table));
        }
        writeIfChanged(outputFolder + "/tables_path.xml", indexXml(sources));
        return true;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return false;
    }
}
