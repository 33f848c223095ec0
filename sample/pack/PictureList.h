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
// lines below it say what takes its place (%3: with three digits). Several such files can share the lines. A
// recipe picks the other words of a line by $1, $2…; without that they are added at its end:
//     general/head%.png    piece 84 $2
//     general/name%3.png   text 34 ink $1
//       1 劉備 劉
//       2 關羽 關
// "1..11" stands for eleven such lines.
std::vector<PictureOrder> readPictureLists(const std::filesystem::path& folder);
