/*
 * Compares loading the login tables into rows with merely parsing the same files. It writes 10000
 * made-up rows, spread over all tables, into a temporary folder with the index, and points the
 * search paths there. Each side of the ratio then reads those files from the start. The old search
 * paths are put back and the folder is removed at the end.
 */
#include <tinyxml2.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "benches/Bench.h"
#include "data/AllRows.h"
#include "data/CLoadXml.h"
#include "engine/files/Files.h"

namespace {

constexpr int rowsInAll = 10000;

// Every table with its own columns, all keys different.
std::vector<std::string> writeTables(const std::string& folder) {
    std::vector<std::string> files;
    std::string index = "<tables>\n";
    int tables = 0, written = 0;
    // The number of tables is needed for each one's share, so they are counted in a pass of their
    // own.
    LoginTables::forEach([&]<class Row>() { ++tables; });
    LoginTables::forEach([&]<class Row>() {
        const std::string name = "table" + std::to_string(Row::table);
        std::string xml = "<table>\n";
        // The end is worked out from the whole, so rounding loses no row: three tables would end
        // at 3333, 6666 and 10000.
        const int end = rowsInAll * (static_cast<int>(files.size()) + 1) / tables;
        for (; written < end; ++written) {
            xml += "<data>";
            int last = 0;
            for (const auto& column : Row::template columns<Row>()) {
                // Neighbouring columns with the same number read one cell, which is therefore
                // written once. This only catches repeats that follow each other.
                if (column.number == last) continue;  // read twice
                last = column.number;
                std::string cell = "data" + std::to_string(column.number);
                // written runs on through all tables, so no number comes twice: row 0 gets 1, row
                // 1 gets 11. Text cells start with the same number and stay different too.
                xml += "<" + cell + ">" + std::to_string(10 * written + 1);
                if (column.kind == CellKind::text) xml += "_2_3 一段說明文字";
                xml += "</" + cell + ">";
            }
            xml += "</data>\n";
        }
        files.push_back(folder + name + ".xml");
        // The stream lives only for this statement, so the file is complete and closed before
        // anyone reads it.
        std::ofstream(files.back()) << xml << "</table>\n";
    });
    std::vector<int> numbers;
    LoginTables::forEach([&]<class Row>() { numbers.push_back(Row::table); });
    // The index lists the tables by rising number, whatever order forEach visits them in.
    std::ranges::sort(numbers);
    for (int number : numbers) index += "<data><table" + std::to_string(number) + "/></data>\n";
    std::ofstream(folder + "tables_path.xml") << index << "</tables>\n";
    return files;
}

}  // namespace

void benchTables() {
    const auto folder = std::filesystem::temp_directory_path() / "bench-tables";
    // The folder has a fixed name, so files left by an interrupted run are simply written over.
    std::filesystem::create_directories(folder / "xmls/tables");
    const std::vector<std::string> files = writeTables((folder / "xmls/tables/").string());
    const std::vector<std::string> searchPaths = engine::files::searchPaths();
    engine::files::setSearchPaths({folder.string()});

    double ratio = timeRatio(
        [] {
            // A new object for each run, so no run finds rows kept by the one before.
            CLoadXml xml;
            xml.LoadTablesXml();
        },
        [&] {
            // Only parses and throws the document away: the least that reading these files with
            // this library can cost.
            for (const std::string& file : files) {
                tinyxml2::XMLDocument document;
                document.LoadFile(file.c_str());
            }
        });
    std::printf("tables.ratio %.2f\n", ratio);

    // The paths are restored before the folder they pointed to disappears.
    engine::files::setSearchPaths(searchPaths);
    std::filesystem::remove_all(folder);
}
