// Part of every test program that has settings: each run writes into a folder of its own, so that programs
// that run side by side never read each other's.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/files/Files.h"

namespace {

class WritableFolder : public testing::Environment {
  public:
    void SetUp() override {
        path_ = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        ASSERT_NE(mkdtemp(path_.data()), nullptr);
        engine::files::setWritablePath(path_);
    }
    void TearDown() override { std::filesystem::remove_all(path_); }

  private:
    std::string path_;
};

const auto* const folder = testing::AddGlobalTestEnvironment(new WritableFolder);

}  // namespace
