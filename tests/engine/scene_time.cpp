/*
 * Checks timers, updates and actions by stepping the director through exact amounts of time. Every
 * test gets a fresh node in the running scene, and things usually hang on it, since nodes outside
 * that scene get no time. What is started in run, after or every first acts in a later step, never
 * inside the call. Steps are often chosen not to divide the durations, so that remainders and
 * overshoot show.
 */
#include "engine/scene/Action.h"
#include "engine/scene/Scheduler.h"
#include "scene_stage.h"

using namespace engine;

namespace {

class Time : public Stage {
  protected:
    Time() { scene->addChild(node); }
    void steps(int count, float seconds) {
        while (count-- > 0) director::step(seconds);
    }
    Ref<Node> node = Node::create();
};

TEST_F(Time, IntervalTimersKeepTheirPace) {
    struct Case {
        float interval, firstDelay, step;
        int steps, calls;
    };
    // A first delay of -1 stands for the interval itself. With 0.8 after a first delay of 1, the
    // calls fall at 1.0, 1.8 and 2.6, hence 3 in 26 steps. Many of the sums aren't exact in
    // floats, and no call may be lost or gained by that: 1800 steps of 1/30 have to give 60.
    for (Case c : {
             Case{0.5f, -1, 0.1f, 4, 0},          // not before one interval
             Case{0.5f, -1, 0.1f, 15, 3},         //
             Case{0.8f, 1, 0.1f, 9, 0},           // a first delay of its own
             Case{0.8f, 1, 0.1f, 26, 3},          //
             Case{1 / 60.f, -1, 1 / 30.f, 9, 9},  // once a frame, no debt
             Case{0.1f, -1, 1, 1, 1},             //
             Case{0.4f, -1, 0.3f, 4, 3},          // a late call doesn't shift the next: 0.6, 0.9, 1.2
             Case{0, -1, 0.1f, 3, 3},             //
             Case{1, -1, 1 / 30.f, 1800, 60},     //
         }) {
        // The next round starts a timer of the same name, which replaces the one that refers to
        // this counter.
        int calls = 0;
        node->every(
            "t", c.interval, [&] { ++calls; }, c.firstDelay);
        steps(c.steps, c.step);
        EXPECT_EQ(calls, c.calls) << c.interval << " in steps of " << c.step;
    }
}

// The second start replaces the first and begins anew at 0.1, so "a" never comes and "b" is due at
// 0.3.
TEST_F(Time, ANameIsOneTimer) {
    std::string calls;
    node->after("lock", 0.2f, [&] { calls += "a"; });
    director::step(0.1f);
    node->after("lock", 0.2f, [&] { calls += "b"; });
    director::step(0.1f);
    EXPECT_EQ(calls, "");
    director::step(0.1f);
    EXPECT_EQ(calls, "b");
    // Started again by its own call, and stopped by it.
    node->every("lock", 0.1f, [&] {
        calls += "c";
        node->every("lock", 0.1f, [&] {
            calls += "d";
            node->stopTimer("lock");
        });
    });
    steps(4, 0.1f);
    EXPECT_EQ(calls, "bcd");
    EXPECT_EQ(scheduler::count(), 0u);
}

// All of this is due in one tick, and whichever timer comes first closes both owners, so the rest
// must be skipped. The child's action goes with its parent. It closes nothing itself, so a count
// of 1 also needs timers to run before actions.
TEST_F(Time, NothingOfAClosedOwnerRunsInTheSameTick) {
    struct Service : Object {};
    int calls = 0;
    auto service = make<Service>();
    auto child = Node::create();
    node->addChild(child);
    auto last = [&] {
        ++calls;
        service = nullptr;
        node->removeFromParent();
    };
    node->after("one", 0.1f, last);
    node->after("two", 0.1f, last);
    child->run(call([&](Node*) { ++calls; }));
    scheduler::after(service, "three", 0.1f, last);
    director::step(0.1f);
    EXPECT_EQ(calls, 1);
    // A closed node takes no new timers, even while somebody still holds it.
    node->after("four", 0, last);
    EXPECT_EQ(scheduler::count(), 0u);
}

TEST_F(Time, UpdatesMayStartAndStopFromInside) {
    auto worker = probe("worker");
    scene->addChild(worker);
    int updates = 0;
    // A plain pointer, because a reference held by the worker's own function would keep the worker
    // alive for good.
    worker->onUpdate = [&, raw = worker.get()] {
        ++updates;
        // Stopping twice is harmless, and starting twice below still gives one update per step. It
        // restarts itself after the first and second update only.
        raw->stopUpdate();
        raw->stopUpdate();
        if (updates < 3) raw->startUpdate();
    };
    worker->startUpdate();
    worker->startUpdate();
    director::step(0.1f);
    EXPECT_EQ(updates, 1);
    steps(5, 0.1f);
    EXPECT_EQ(updates, 3);
}

// Time spent outside isn't made up for: after three steps of waiting, the timer fires once in the
// first step inside.
TEST_F(Time, NodesOutsideTheRunningSceneWait) {
    int calls = 0;
    auto popup = Node::create();
    popup->after("t", 0.1f, [&] { ++calls; });
    popup->run(moveTo(0.1f, {10, 0}));
    steps(3, 0.1f);
    EXPECT_EQ(calls, 0);
    popup->setVisible(false);  // hidden nodes live on
    scene->addChild(popup);
    director::step(0.1f);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(popup->position(), (Vec2{10, 0}));
}

TEST_F(Time, PauseStopAndScale) {
    int ticks = 0, deliveries = 0;
    node->every("t", 0.1f, [&] { ++ticks; });
    scheduler::everyDelivery(node, [&] { ++deliveries; });
    // Clears the counters, makes the change and steps once, so each pair shows that one step. The
    // changes themselves last into the following lines.
    auto after = [&](std::function<void()> change) {
        ticks = deliveries = 0;
        change();
        director::step(0.1f);
        return std::pair(ticks, deliveries);
    };
    using Seen = std::pair<int, int>;
    EXPECT_EQ(after([] {}), Seen(1, 1));
    EXPECT_EQ(after([] { director::pause(); }), Seen(0, 1));
    EXPECT_EQ(after([] { director::stopLoop(); }), Seen(0, 0));
    // The pause from before the stop still holds, so only deliveries come back.
    EXPECT_EQ(after([] { director::startLoop(); }), Seen(0, 1));
    EXPECT_EQ(after([] { director::resume(); }), Seen(1, 1));
    EXPECT_EQ(after([&] { node->pauseTime(); }), Seen(0, 1));
    EXPECT_EQ(after([&] { node->resumeTime(); }), Seen(1, 1));
    // Half of 0.1 is not enough for a tick. The second such step completes it.
    EXPECT_EQ(after([] { director::setTimeScale(0.5f); }), Seen(0, 1));
    EXPECT_EQ(after([] {}), Seen(1, 1));
    // No time passes, so there is no tick, but deliveries come with every step.
    director::step(0);
    EXPECT_EQ(ticks, 1);
    EXPECT_EQ(deliveries, 2);
    // Nine steps of 0.1, with the paused, stopped and slowed ones counted in full.
    EXPECT_NEAR(director::now(), 0.9, 1e-6);
}

// ---- Actions

TEST_F(Time, MovesAddUpAndEndExactly) {
    node->setPosition(0.1f, 0.7f);
    // Moves running at the same time add their shares: 0.7 + 10 × 33.3 = 333.7, and 0.1 + 7 = 7.1
    // across. The shake must leave nothing behind.
    for (int i = 0; i < 10; ++i) node->run(moveBy(0.3f, {0, 33.3f}));
    node->run(moveBy(0.5f, {7, 0}));
    node->run(shake(0.4f, 10));
    steps(1, 0.07f);
    // The move alone would be exactly here, so the difference is the shake.
    EXPECT_NE(node->position().x, 0.1f + 7 * 0.07f / 0.5f);
    steps(20, 0.07f);
    EXPECT_NEAR(node->position().x, 7.1f, 1e-3);
    EXPECT_NEAR(node->position().y, 333.7f, 1e-2);

    node->setPosition(0.1f, 0.7f);
    node->run(shake(0.4f, 10));
    steps(10, 0.07f);
    EXPECT_EQ(node->position(), (Vec2{0.1f, 0.7f}));
    node->run(shake(0.4f, 10));
    steps(2, 0.07f);
    // Stopping halfway takes the offset back too.
    node->stopActions();
    EXPECT_EQ(node->position(), (Vec2{0.1f, 0.7f}));
}

TEST_F(Time, TargetsAreReachedExactlyFromWhereTheNodeStandsAtTheStart) {
    node->setOpacity(100);
    // Start values are read in the first step and not here, so the later setPosition counts:
    // halfway from 100 to 0.3 is 50.15. Only fadeIn acts at once and hides the node.
    node->run(together({moveTo(0.3f, {0.3f, 9.1f}), scaleTo(0.3f, -1.7f, 0.3f), rotateTo(0.3f, 33.3f),
                        tintTo(0.3f, {1, 2, 3}), fadeIn(0.3f)}));
    EXPECT_EQ(node->opacity(), 0);  // not seen for a frame
    node->setPosition(100, 0);
    director::step(0.15f);
    EXPECT_NEAR(node->position().x, 50.15f, 0.01);
    EXPECT_NEAR(node->opacity(), 128, 1);
    steps(3, 0.07f);
    EXPECT_EQ(node->position(), (Vec2{0.3f, 9.1f}));
    EXPECT_EQ(node->scaleX(), -1.7f);
    EXPECT_EQ(node->scaleY(), 0.3f);
    EXPECT_EQ(node->rotation(), 33.3f);
    EXPECT_EQ(node->tint(), (Color{1, 2, 3}));
    EXPECT_EQ(node->opacity(), 255);
    EXPECT_FALSE(node->hasActions());

    // Whatever the curve does on the way, the end is the exact target.
    node->run(easeElasticOut(easeSineIn(scaleTo(0.1f, 1))));
    node->run(easeInOut(together({moveTo(0.1f, {5, 5}), fadeOut(0.1f)}), 3));
    steps(3, 0.04f);
    EXPECT_EQ(node->scaleX(), 1);
    EXPECT_EQ(node->position(), (Vec2{5, 5}));
    EXPECT_EQ(node->opacity(), 0);

    node->run(blink(0.5f, 4));
    steps(1, 0.01f);
    EXPECT_FALSE(node->isVisible());
    steps(5, 0.1f);
    EXPECT_TRUE(node->isVisible());
}

TEST_F(Time, SequencesLoseNoTimeBetweenSteps) {
    std::string calls;
    auto say = [&](std::string what) { return call([&calls, what](Node*) { calls += what; }); };
    node->run(
        sequence({say("a"), delay(0.1f), say("b"), delay(0.1f), say("c"), say("d"), delay(0.1f), say("e")}));
    EXPECT_EQ(calls, "");
    // 0.25 covers two delays and half of the third. Each delay hands on what it didn't use, so "e"
    // comes at 0.3 and not later.
    director::step(0.25f);
    EXPECT_EQ(calls, "abcd");
    director::step(0.05f);
    EXPECT_EQ(calls, "abcde");

    struct Case {
        Ref<NodeAction> action;
        float step;
        int steps;
        std::string calls;
    };
    // Endless repeats that take no time, or next to none, run one round per step. Otherwise the
    // step would never return, or would take 100000 rounds for 1e-6. Repeating 0 times counts as
    // done, so "y" still follows.
    for (auto& c : {
             Case{repeat(3, sequence({delay(0.1f), say("x")})), 0.25f, 1, "xx"},
             Case{repeat(3, sequence({delay(0.1f), say("x")})), 0.25f, 9, "xxx"},
             Case{repeatForever(sequence({say("x"), moveBy(0, {1, 0})})), 0.1f, 4, "xxxx"},
             Case{repeatForever(sequence({say("x"), delay(1e-6f)})), 0.1f, 4, "xxxx"},
             Case{repeatForever(sequence({})), 0.1f, 2, ""},
             Case{sequence({repeat(0, say("x")), say("y")}), 0.1f, 1, "y"},
             Case{sequence({together({say("x"), delay(0.1f)}), say("y")}), 0.1f, 1, "xy"},
         }) {
        calls.clear();
        node->run(c.action);
        steps(c.steps, c.step);
        EXPECT_EQ(calls, c.calls);
        node->stopActions();
    }
}

TEST_F(Time, StoppedActionsDoNothingMoreAndDropWhatTheyHold) {
    int calls = 0;
    auto held = Node::create();
    auto count = [&, held](Node*) { ++calls; };
    // The first action stops everything on the node, which covers the rest of its own sequence and
    // the two started after it.
    node->run(sequence({call([](Node* self) { self->stopActions(); }), call(count)}));
    node->run(call(count));
    node->run(sequence({delay(1), call(count)}));
    // More than the local one, the one in `count` and a single copy: each action holds its own.
    EXPECT_GT(held->references(), 3);
    director::step(0.1f);
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(held->references(), 2);  // this one and the one in `count`

    // A node that removes itself takes the rest of the sequence with it.
    Weak<Node> weak(node);
    node->run(sequence({removeSelf(), call(count)}));
    // From here on the scene alone keeps the node, so removing itself ends its life in the middle
    // of the sequence.
    node = nullptr;
    director::step(0.1f);
    EXPECT_FALSE(weak);
    EXPECT_EQ(calls, 0);
}

TEST_F(Time, AnActionStartedByACallbackBeginsWithTheNextFrame) {
    auto other = Node::create();
    scene->addChild(other);
    // Both moves start in the middle of a step, and neither may take a share of it, whichever node
    // is visited first.
    node->run(call([&](Node* self) {
        self->run(moveBy(1, {10, 0}));
        other->run(moveBy(1, {10, 0}));
    }));
    director::step(0.5f);
    EXPECT_EQ(node->position().x, 0);
    EXPECT_EQ(other->position().x, 0);
    director::step(0.5f);
    EXPECT_EQ(node->position().x, 5);
    // One action on two nodes: the second gets a copy.
    auto shared = moveBy(1, {10, 0});
    auto a = Node::create(), b = Node::create();
    scene->addChild(a);
    scene->addChild(b);
    a->run(shared);
    b->run(shared);
    steps(2, 0.5f);
    EXPECT_EQ(a->position().x, 10);
    EXPECT_EQ(b->position().x, 10);
}

}  // namespace
