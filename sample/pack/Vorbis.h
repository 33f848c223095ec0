#pragma once
#include <filesystem>
#include <vector>

// One channel, values from -1 to 1.
void saveVorbis(const std::vector<float>& samples, int sampleRate, const std::filesystem::path& file);
