#pragma once

#include "Animations.h"
#include "PictureList.h"

// Draws what is missing or has changed since the last run, on all cores, and removes what is no longer
// listed. `cache` remembers what was drawn; `key` changes with the drawing code.
void makePictures(const std::vector<PictureOrder>& orders, const AnimationSources& animations,
                  const std::filesystem::path& pack, const std::filesystem::path& cache,
                  const std::string& key);

// All pictures on paper, to look at.
void makeContactSheet(std::vector<PictureOrder> orders, const std::filesystem::path& file);
