// A full battle: what a frame costs, and how much faster than real time it can be worked out.
#include <cstdio>

#include "benches/Bench.h"
#include "engine/graphics/Offscreen.h"
#include "tests/battle/battlefield.h"

using namespace engine;

namespace {

constexpr float frame = 1 / 30.f;

// Five generals of all kinds on either side.
void fill(Battlefield& field, int soldiers) {
    for (int place = 1; place <= 5; ++place) {
        for (bool ownSide : {true, false}) {
            constexpr int generals[][5] = {{7, 9, 12, 14, 36}, {1, 2, 3, 4, 13}};
            // The bool picks the list: the own side, true, gets {1, 2, 3, 4, 13}. Places count
            // from 1, columns from 0.
            VGenInfo& general = field.add(ownSide, place, generals[ownSide][place - 1]);
            general.set_soldiernum(soldiers);
            general.set_soldiernumtotal(soldiers);
        }
    }
}

void benchFrames() {
    OffscreenSurface surface(1280, 720);
    Battlefield field;
    fill(field, 100000000);  // nobody falls while it is measured
    FlightLogic* battle = field.start();
    auto rescue = FlightArmy::RescueArmyFlight(battle, 10, rescueSlot);
    rescue->stats.soldiers = rescue->stats.maxSoldiers = 100000000;
    battle->setArmy(rescue);
    // The battle is well under way and has been drawn once before measuring, so what happens only
    // at the start stays out of the 900 frames.
    field.run(10);
    director::draw();

    const Frames frames = measureFrames(900);
    std::printf("battle.allocations %ld\n", frames.fewestAllocations);
    std::printf("battle.frame_ms %.3f\n", frames.milliseconds);
    std::printf("battle.draws %d\n", frames.draws);
    std::printf("battle.layers %.2f\n", static_cast<double>(frames.layers));
}

// Prints seconds of battle per second of processor time: 300 seconds played in 0.5 give 600.
void benchSpeed() {
    Battlefield field;
    // Few enough to fall: the loop below has no end but isOver().
    fill(field, 20000);
    double played = 0, worked = 0;
    for (uint32_t seed = 1; seed <= 10; ++seed) {
        const FlightLogic* battle = field.start(seed);
        // Taken after start(), so setting up a battle isn't counted.
        const double start = processorSeconds();
        for (; !battle->isOver(); played += static_cast<double>(frame)) director::step(frame);
        worked += processorSeconds() - start;
    }
    std::printf("battle.speed %.0f\n", played / worked);
}

}  // namespace

void benchBattle() {
    benchFrames();
    benchSpeed();
}
