#pragma once

#include "PictureList.h"

#include <filesystem>
#include <map>
#include <string>

// The texts that animations are made from: sample/animations/*.txt, see docs/sample-pack.md.
class AnimationSources {
  public:
    explicit AnimationSources(const std::filesystem::path& folder);

    // Draws the sprites and writes sheets, sprite lists and animation data beside each other.
    void make(const PictureOrder& order, const std::filesystem::path& pack) const;

    // Changes with the texts.
    const std::string& key() const { return key_; }

  private:
    std::map<std::string, std::string> texts_;
    std::string key_;
};
