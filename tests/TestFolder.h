#pragma once
#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/files/Files.h"

// A folder of the test's own, in which the game writes and finds its resources; gone afterwards.
class TestFolder {
  public:
    TestFolder() {
        std::string pattern = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        path = std::string(mkdtemp(pattern.data())) + "/";
        before_ = engine::files::writablePath();
        engine::files::setWritablePath(path);
        engine::files::setSearchPaths({path});
    }
    ~TestFolder() {
        engine::files::setWritablePath(before_);
        std::filesystem::remove_all(path);
    }

    std::string path;

  private:
    std::string before_;
};
