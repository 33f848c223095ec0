// From the start of a process to its first picture, against a bare window of the same kind.
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <string>

#include "benches/Bench.h"

void benchStart() {
    auto run = [](const char* what) {
        std::string program = std::string(BENCH_FOLDER "/start_") + what;
        if (std::system(program.c_str()) != 0) std::abort();
    };
    std::printf("start.ratio %.3f\n", timeRatio([&] { run("scene"); }, [&] { run("bare"); }));
}
