/*
 * Measures what a crowd of animated figures costs: the most allocations in one frame and the
 * median processor time of one step. Battle writes a small figure into a temporary folder, loads
 * it and fills a scene with playing copies that report their events. The benchmark then steps the
 * director over that scene. The surface must be made before the Battle and outlive it, since the
 * Battle's destructor resets the director.
 */
#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "benches/Bench.h"
#include "engine/anim/Figure.h"
#include "engine/files/Files.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr int figureCount = 144;  // the fullest battle: 12 units of 6 figures and their shadows
constexpr float frameTime = 1 / 60.f;

// A soldier of eight bones that all move, with the events of a fight.
std::string soldier() {
    std::string bones, keys;
    for (int i = 0; i < 8; ++i) {
        std::string name = "\"bone" + std::to_string(i) + "\"", comma = i ? "," : "";
        // The bones form a binary tree, so a movement is passed down several levels: bone 7 hangs
        // on 3, 3 on 1 and 1 on 0. Bone 0 has no parent.
        std::string parent = i ? R"("parent": "bone)" + std::to_string((i - 1) / 2) + "\"," : "";
        bones += comma + R"({"name": )" + name + "," + parent + R"("picture": "part", "at": [4, 12]})";
        // The keys start at frames 0, 4, 9, 14 and 20, the last matching the length of the
        // movement.
        keys += comma + name + ": [[0], [4, 2, 1, 15], [9, 0, 3, -20, 1.1, 0.9], [14, -2, 0, 8], [20]]";
    }
    return R"({"name": "soldier", "lists": ["soldier.plist"], "bones": [)" + bones +
           R"(], "movements": [{"name": "Attack", "frames": 20, "loop": true, "keys": {)" + keys +
           R"(}, "events": [[3, "bone1", "Swing"], [12, "bone2", "Hurt"]]}]})";
}

class Battle {
  public:
    Battle() {
        std::string pattern = (std::filesystem::temp_directory_path() / "bench-XXXXXX").string();
        folder_ = mkdtemp(pattern.data());
        files::addSearchPath(folder_);
        writePng(folder_ + "/soldier.png", {32, 32, std::vector<uint8_t>(32 * 32 * 4, 200)});
        files::writeFile(folder_ + "/soldier.plist",
                         R"({"picture": "soldier.png", "sprites": {"part": [0, 0, 32, 32]}})");
        files::writeFile(folder_ + "/soldier.ExportJson", soldier());
        animations::add("soldier.ExportJson");
        auto scene = Scene::create();
        for (int i = 0; i < figureCount; ++i) {
            auto figure = Figure::create("soldier");
            // 18 figures to a line make 8 full lines, from (40, 40) to (1230, 600).
            figure->setPosition(static_cast<float>(40 + i % 18 * 70), static_cast<float>(40 + i / 18 * 80));
            // Every other figure is mirrored.
            figure->setScale(i % 2 ? 1 : -1, 1);
            // The listeners hold this, so the figures must not report anything once the Battle is
            // gone.
            figure->onFrame(
                {scene.get(), [this](Figure*, const std::string&, const std::string&) { ++told; }});
            figure->onMovement({scene.get(), [this](Figure*, MovementEvent, const std::string&) { ++told; }});
            figure->play("Attack");
            // Neighbours start at different frames of the movement, so the events are spread over
            // the steps and don't all fall into one.
            figure->jumpTo(i % 20);
            scene->addChild(figure);
        }
        director::replaceScene(scene);
        // One second passes before anything is measured, which keeps first-time work out of the
        // counts.
        for (int i = 0; i < 60; ++i) director::step(frameTime);
    }
    ~Battle() {
        // The scene goes first, as its figures still use the animation and call back into this
        // object. Only then are the animation, the search path and the folder taken away.
        director::reset();
        animations::remove("soldier.ExportJson");
        animations::forget();
        files::setSearchPaths(searchPaths_);
        std::filesystem::remove_all(folder_);
    }

    long told = 0;

  private:
    std::string folder_;
    // Filled before the constructor's body runs, so these are the paths without the temporary
    // folder.
    std::vector<std::string> searchPaths_ = files::searchPaths();
};

}  // namespace

void benchFigures() {
    OffscreenSurface surface(1280, 720);
    Battle battle;
    for (int i = 0; i < 5; ++i) director::draw();

    // The worst of two seconds, in which every figure tells all its events.
    long most = 0;
    for (int i = 0; i < 120; ++i) {
        long before = allocations();
        director::step(frameTime);
        // Drawing happens in every second step: 60 steps but 30 pictures a second.
        if (i % 2) director::draw();
        most = std::max(most, allocations() - before);
    }
    std::printf("figures.allocations %ld\n", most);

    constexpr int steps = 200;
    // 31 samples, each the mean of 200 steps in microseconds.
    double times[31];
    for (double& time : times) {
        double before = processorSeconds();
        for (int i = 0; i < steps; ++i) director::step(frameTime);
        time = (processorSeconds() - before) * 1e6 / steps;
    }
    // Puts the median at index 15, with 15 samples on either side, so a few disturbed samples
    // don't move the result.
    std::ranges::nth_element(times, times + 15);
    std::printf("figures.us %.2f\n", times[15]);
}
