// ./bench [NAME...]: what a player feels, measured. Without names, everything.
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <new>

#include "benches/Bench.h"

namespace {

// Initialized at compile time, so it is ready for allocations made by static constructors. Relaxed
// order is enough, since no other data depends on the count.
std::atomic<long> count{0};

constexpr struct {
    const char* name;
    void (*run)();
} groups[] = {
    {"memory", benchMemory},  // first, while the process is fresh
    {"engine", benchEngine}, {"start", benchStart},       {"figures", benchFigures}, {"decode", benchDecode},
    {"tables", benchTables}, {"messages", benchMessages}, {"town", benchTown},       {"battle", benchBattle},
    {"still", benchStill},   {"pack", benchPack},
};

// With no names, words is 1 and every group is wanted.
bool isWanted(const char* name, int words, char** arguments) {
    for (int i = 1; i < words; ++i) {
        if (std::strcmp(arguments[i], name) == 0) return true;
    }
    return words < 2;
}

}  // namespace

long allocations() { return count.load(std::memory_order_relaxed); }

// Replaces the global operator; the standard array form calls it too, so both are counted. Memory
// taken straight from malloc is not. A request for zero bytes asks for one, because new must not
// return null.
void* operator new(size_t size) {
    count.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int main(int words, char** arguments) {
    // All names are checked before the first group runs, so a misspelt one ends the program with 2
    // before any time is spent.
    for (int i = 1; i < words; ++i) {
        bool known = false;
        for (const auto& group : groups) known = known || std::strcmp(arguments[i], group.name) == 0;
        if (!known) {
            std::fprintf(stderr, "%s: no such group; there are:", arguments[i]);
            for (const auto& group : groups) std::fprintf(stderr, " %s", group.name);
            std::fprintf(stderr, "\n");
            return 2;
        }
    }
    // Groups run in the order of the table, whatever the order of the arguments.
    for (const auto& group : groups) {
        if (!isWanted(group.name, words, arguments)) continue;
        group.run();
        // Finished results get out even if a later group aborts the process.
        std::fflush(stdout);
    }
}
