// From the start of a process to its first picture, against a bare window of the same kind.
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <string>

#include "benches/Bench.h"

// What a player downloads: names of the same file count once.
void benchPack() {
    std::set<std::pair<dev_t, ino_t>> files;
    double bytes = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(PACK_DIR)) {
        struct stat file {};
        if (!entry.is_regular_file() || stat(entry.path().c_str(), &file) != 0) continue;
        if (files.emplace(file.st_dev, file.st_ino).second) bytes += static_cast<double>(file.st_size);
    }
    std::printf("pack.megabytes %.1f\n", bytes / (1 << 20));
}

void benchStart() {
    auto run = [](const char* what) {
        std::string program = std::string(BENCH_FOLDER "/start_") + what;
        if (std::system(program.c_str()) != 0) std::abort();
    };
    std::printf("start.ratio %.3f\n", timeRatio([&] { run("scene"); }, [&] { run("bare"); }));
}
