/*
 * Checks when the director swaps scenes, how it maps sizes, and when it runs functions from other
 * threads, and also the random numbers. Probes write each hook into the diary of Stage, and
 * taken() empties it, so every comparison covers just what happened since the one before. Time
 * passes only through director::step.
 */
#include <thread>

#include "engine/base/Random.h"
#include "engine/scene/Scheduler.h"
#include "scene_stage.h"

using namespace engine;

namespace {

class Scenes : public Stage {
  protected:
    // The director ends up as the only owner, so the probe's "dies" shows when it lets go of the
    // scene.
    Ref<Scene> sceneWith(std::string name) {
        auto created = Scene::create();
        created->addChild(probe(std::move(name)));
        return created;
    }
};

using Diary = Probe::Diary;

TEST_F(Scenes, AReplacementTakesEffectAtTheNextFrame) {
    scene->addChild(probe("old"));
    taken();
    director::stopLoop();
    // This also starts the stopped loop again.
    director::replaceScene(sceneWith("new"));
    EXPECT_FALSE(director::isLoopStopped());
    // Popups go to the incoming scene from now on.
    director::runningScene()->addChild(probe("popup"));
    EXPECT_EQ(taken(), Diary{});
    // As long as the fixture held the old scene, "old dies" could not appear.
    scene = nullptr;
    director::step(0);
    EXPECT_EQ(taken(), (Diary{"new enters", "popup enters", "old leaves", "old closes", "old dies",
                              "new shown", "popup shown"}));
    // Twice before the next frame: the one between never runs.
    director::replaceScene(sceneWith("between"));
    EXPECT_EQ(taken(), Diary{});
    // The waiting scene is closed at once, without having entered.
    director::replaceScene(sceneWith("last"));
    EXPECT_EQ(taken(), (Diary{"between closes", "between dies"}));
}

TEST_F(Scenes, BothScenesLiveThroughAFade) {
    int ticks = 0;
    scene->addChild(probe("old"));
    scene->every("t", 0.1f, [&] { ++ticks; });
    taken();
    // The first step brings the new scene in, and the fade of 0.5 ends with the fifth step after
    // it. The old scene's timer ticks all the while. There is no "old dies", because the fixture
    // still holds that scene.
    director::replaceScene(sceneWith("new"), 0.5f);
    director::step(0.1f);
    EXPECT_EQ(taken(), (Diary{"new enters"}));
    for (int i = 0; i < 4; ++i) director::step(0.1f);
    EXPECT_EQ(ticks, 5);
    EXPECT_EQ(taken(), Diary{});
    director::step(0.1f);
    EXPECT_EQ(taken(), (Diary{"old leaves", "old closes", "new shown"}));

    // Replacing during a fade finishes it first.
    director::replaceScene(sceneWith("third"), 0.5f);
    director::step(0.1f);
    director::replaceScene(sceneWith("fourth"), 0.5f);
    director::step(0.1f);
    EXPECT_EQ(taken(), (Diary{"third enters", "new leaves", "new closes", "new dies", "third shown",
                              "fourth enters"}));
    scene = nullptr;
}

TEST_F(Scenes, SizesOfANarrowFrame) {
    // The width is given, so the scale is 1024 / 1280 = 0.8 and the height 768 / 0.8 = 960. With
    // the height given it is 768 / 720, which leaves a width of 960.
    director::setDesignResolution(1280, 720, director::Policy::fixedWidth);
    director::setFrameSize(1024, 768);
    EXPECT_EQ(director::frameSize(), (Size{1024, 768}));
    EXPECT_EQ(director::windowSize(), (Size{1280, 960}));
    EXPECT_EQ(director::visibleCentre(), (Vec2{640, 480}));
    // Frame coordinates count down from the top, so y 0 becomes the full height.
    EXPECT_EQ(director::fromFrame(1024, 0), (Vec2{1280, 960}));
    EXPECT_EQ(scene->size(), (Size{1280, 960}));
    director::setDesignResolution(1280, 720, director::Policy::fixedHeight);
    EXPECT_EQ(director::windowSize(), (Size{960, 720}));
}

TEST_F(Scenes, FunctionsOfOtherThreadsRunOnceAtTheNextFrame) {
    int calls = 0;
    std::thread([&] {
        director::runOnMainThread([&] {
            ++calls;
            // Queued while the queue is being run, so it waits for the next frame. The third step
            // shows that nothing runs twice.
            director::runOnMainThread([&] { calls += 10; });
        });
    }).join();
    director::stopLoop();  // the shell's own calls must get through
    director::step(0);
    EXPECT_EQ(calls, 1);
    director::step(0);
    director::step(0);
    EXPECT_EQ(calls, 11);
}

// Both ends of randomOn belong to the range, while randomReal never reaches 1. In 100 draws each
// of three values is all but certain to come up.
TEST(Random, RepeatsAfterSeedingAndReachesBothEnds) {
    seedRandom(7);
    int first = randomOn(1, 1000000);
    bool seen[3] = {};
    for (int i = 0; i < 100; ++i) {
        int value = randomOn(1, 3);
        ASSERT_TRUE(value >= 1 && value <= 3);
        seen[value - 1] = true;
        double real = randomReal();
        ASSERT_TRUE(real >= 0 && real < 1);
    }
    EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
    seedRandom(7);
    EXPECT_EQ(randomOn(1, 1000000), first);
}

}  // namespace
