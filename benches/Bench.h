#pragma once
#include <algorithm>
#include <chrono>

// Each prints its figures, one "name value" a line.
void benchEngine();
void benchStart();
void benchFigures();
void benchDecode();
void benchTables();
void benchMessages();
void benchTown();
void benchBattle();
void benchStill();
void benchMemory();
void benchPack();

// Heap allocations of this process so far.
long allocations();

// Of the calling thread.
double processorSeconds();

// The running scene's frames, 30 a second, updated and drawn with the driver left out.
struct Frames {
    long fewestAllocations, mostAllocations;  // in a frame
    int draws;                                // the most in a frame
    float layers;                             // the largest painted area, in screens
    double milliseconds;                      // processor time of one
};
Frames measureFrames(int count);
// Of 60 frames by the clock, those that a shell has to show.
int drawnOf60();

// How many times as long `ours` takes as `bare`: the median of 31 pairs taken in turn, so that it holds on
// any machine, busy or not.
template <class Ours, class Bare>
double timeRatio(Ours ours, Bare bare) {
    using Clock = std::chrono::steady_clock;
    auto seconds = [](auto& work) {
        auto start = Clock::now();
        work();
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    double ratios[31];
    for (double& ratio : ratios) {
        double own = seconds(ours);
        ratio = own / seconds(bare);
    }
    std::ranges::nth_element(ratios, ratios + 15);
    return ratios[15];
}
