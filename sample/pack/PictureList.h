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

// Reads every list (*.txt) of a folder. A line is "file recipe…". Where the file name holds a %, the indented
// lines below it say what takes its place, there and in the recipe, and what is added to the recipe:
//     ui/Common/job_%.png  soldier 44
//       1 盾
//       2 弩
// "1..11" stands for eleven such lines.
std::vector<PictureOrder> readPictureLists(const std::filesystem::path& folder);
