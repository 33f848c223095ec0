#pragma once

#include <filesystem>

// Plays the scores of sample/sounds/*.txt into sound files; see docs/sample-pack.md.
// Files that are newer than their score and this program stay.
void makeSounds(const std::filesystem::path& scores, const std::filesystem::path& pack,
                const std::filesystem::path& program);
