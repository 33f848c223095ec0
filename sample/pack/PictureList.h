#pragma once

#include <filesystem>
#include <string>
#include <vector>

// One picture file to be made: what to draw, in the words of the catalogue.
struct PictureOrder {
    std::string file;    // below the pack's folder
    std::string recipe;  // "button 120 main pressed"
    std::string source;  // "kit.txt:12", for messages
};

struct PictureLists {
    std::vector<PictureOrder> orders;
    std::vector<std::string> faults;  // what tables name and nobody draws
};

// Reads every list (*.txt) of a folder. A line is "file recipe…". Where the file name holds a %, the indented
// lines below it say what takes its place (%3: with three digits). Several such files can share the lines. A
// recipe picks the other words of a line by $1, $2…; without that they are added at its end:
//     ui/Common/job_%.png   soldier 44
//       1 盾
//       2 弩
// "1..11" stands for eleven such lines, "table 113 5 2" for a line of column 5 and column 2 for every row of
// that table. What is listed by name comes before what a table asks for. The recipe "must-exist"
// draws nothing: it is a fault when no other line makes the file.
PictureLists readPictureLists(const std::filesystem::path& folder, const std::filesystem::path& tables);
