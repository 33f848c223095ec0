/*
 * Gives the benchmarks their common measures: processor time, the cost of a run of whole frames,
 * and how many of 60 frames get drawn. The caller sets up the scene and whatever it draws on
 * beforehand. Measuring swaps the global table of GL functions for a silent one and puts the real
 * one back, so the time is the engine's own and not the driver's.
 */
#include <algorithm>
#include <climits>
#include <ctime>

#include "benches/Bench.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Gl.h"
#include "engine/scene/Director.h"

using namespace engine;

double processorSeconds() {
    timespec time{};
    // Counts only the time this thread really runs; sleeping, waiting and other threads are left
    // out.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

Frames measureFrames(int count) {
    const Gl real = gl;
    gl = Gl::silent();
    // The fewest start at the largest long, so the first frame always replaces them. The values
    // follow the order of the fields in Frames.
    Frames frames{LONG_MAX, 0, 0, 0, 0};
    const double start = processorSeconds();
    for (int i = 0; i < count; ++i) {
        const long before = allocations();
        director::step(1 / 30.f);
        director::draw();
        const long made = allocations() - before;
        frames.fewestAllocations = std::min(frames.fewestAllocations, made);
        frames.mostAllocations = std::max(frames.mostAllocations, made);
        frames.draws = std::max(frames.draws, director::canvas()->drawCalls());
        frames.layers = std::max(frames.layers, director::canvas()->layers());
    }
    frames.milliseconds = (processorSeconds() - start) * 1000 / count;
    gl = real;
    return frames;
}

int drawnOf60() {
    // Kept between calls, so the time handed to the director never runs backwards.
    static double clock = 0;
    int drawn = 0;
    // This frame isn't counted, as it may still draw changes made before the call.
    director::frame(clock += 1 / 30.);
    for (int i = 0; i < 60; ++i) drawn += director::frame(clock += 1 / 30.);
    return drawn;
}
