#pragma once
#include <string>

// Turns the table sources (docs/sample-pack.md has their format) into "tables_path.xml" and its tableN.xml
// files, one for every table that the loader reads. Faults are printed with file, row and reason; then
// nothing is written and the answer is false.
bool writeTables(const std::string& sourceFolder, const std::string& commandsFile,
                 const std::string& outputFolder);
