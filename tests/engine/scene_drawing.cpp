/*
 * Draws real scenes onto an offscreen surface and checks the pixels, how much was painted and how
 * often a frame is shown. Positions are in units of the 1280 × 720 design, and at() draws the
 * scene before it reads a pixel. The tests of pace call director::frame with a clock of their own,
 * so nothing depends on how fast the machine is.
 */
#include <functional>

#include "engine/base/Random.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Action.h"
#include "graphics_surface.h"
#include "scene_stage.h"

using namespace engine;

namespace {

// Coloured squares on a surface of 160 × 90 pixels, 8 units each.
class Drawn : public Stage {
  protected:
    Drawn() { director::setFrameSize(160, 90); }
    // Stage resets the director as well, but its destructor runs only after the members of this
    // class, surface among them, are gone.
    ~Drawn() override {
        scene = nullptr;
        director::reset();  // while the surface is there
    }
    Ref<Sprite> square(Color color, Vec2 position, Node* parent, int z = 0) {
        // 400 units a side cover 50 pixels.
        auto sprite = Sprite::create(plainPicture(400, 400, color));
        sprite->setAnchor({0, 0});
        sprite->setPosition(position);
        parent->addChild(sprite, z);
        return sprite;
    }
    Color at(float x, float y) {
        director::draw();
        // The point (50, 50) falls into pixel (6, 6).
        return surface.at(static_cast<int>(x / 8), static_cast<int>(y / 8));
    }
    static constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, black{0, 0, 0};
    Surface surface{160, 90};
};

// With the parent at x 100, red covers 100 to 500, blue 0 to 400 behind it and green 300 to 700 in
// front. The point at 650 lies on the child but outside the parent, so clipping turns it black.
TEST_F(Drawn, OrderOpacityAndClipReachTheChildren) {
    auto parent = square(red, {0, 0}, scene);
    auto child = square(green, {200, 200}, parent), behind = square(blue, {-100, 0}, parent, -1);
    parent->setPosition(100, 0);
    EXPECT_EQ(at(50, 50), blue);
    EXPECT_EQ(at(150, 50), red);
    EXPECT_EQ(at(350, 250), green);
    EXPECT_EQ(at(650, 250), green);
    parent->setClipping(true);
    EXPECT_EQ(at(650, 250), black);
    EXPECT_EQ(at(50, 50), black);
    parent->setTint({0, 0, 0});
    parent->setOpacity(128);
    // At 450 there is no blue beneath. The parent's tint stays its own, but its opacity reaches
    // the child: 255 × 128 / 255 = 128.
    EXPECT_TRUE(near(at(450, 250), {0, 128, 0}));
    child->setEnabled(false);
    EXPECT_EQ(at(450, 250), black);
    // Blue lies behind this point, so black shows that the children vanish too.
    parent->setOpacity(0);
    EXPECT_EQ(at(150, 50), black);
}

TEST_F(Drawn, AFrameIsShownWhenItDiffersFromTheLast) {
    auto child = square(red, {100, 100}, scene);
    double clock = 1000;
    // Each call comes a thirtieth of a second later, so a frame is due and only its content
    // decides.
    auto isShown = [&] { return director::frame(clock += 1 / 30.); };
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(isShown());
    child->setPosition(101, 100);
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(isShown());
    child->setPicture(plainPicture(400, 400, blue));
    EXPECT_TRUE(isShown()) << "another picture in the same place";
    EXPECT_FALSE(isShown());
    director::draw();  // by somebody who may not have shown it
    EXPECT_TRUE(isShown());
    director::setFrameSize(160, 90);  // the surface came back
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(isShown());
}

// The upper square is 400 × 1.2 = 480 wide and spans 90 to 570, hiding the lower one at 100 to
// 500. Only the upper one is painted, a quarter of the view.
TEST_F(Drawn, WhatASolidPictureHidesIsNotPainted) {
    auto below = square(green, {100, 100}, scene), above = square(red, {90, 90}, scene);
    above->setScale(1.2f);
    EXPECT_EQ(at(200, 200), red);
    const float one = director::canvas()->layers();
    EXPECT_NEAR(one, 480.f * 480 / 1280 / 720, 1e-3);
    // Each change uncovers the lower square: the upper one lets light through, the lower one
    // sticks out by 10 on the left, or the upper one is tilted. Painting both adds up to 400 × 400
    // / 1280 / 720, about 0.17.
    for (auto [change, back] : {std::pair<std::function<void()>, std::function<void()>>{
                                    [&] { above->setOpacity(250); }, [&] { above->setOpacity(255); }},
                                {[&] { below->setPosition(80, 100); }, [&] { below->setPosition(100, 100); }},
                                {[&] { above->setRotation(1); }, [&] { above->setRotation(0); }}}) {
        change();
        director::draw();
        EXPECT_GT(director::canvas()->layers(), one + 0.1f);
        back();
    }
    EXPECT_EQ(at(200, 200), red);
    EXPECT_EQ(director::canvas()->layers(), one);
}

TEST_F(Drawn, AFadeShowsTheNextSceneThroughTheLast) {
    square(red, {0, 0}, scene);
    auto next = Scene::create();
    square(green, {0, 0}, next);
    director::replaceScene(next, 1);
    // Starts the fade without moving it on, so a quarter of a second later red is at 255 × 0.75 =
    // 191.
    director::step(0);
    EXPECT_EQ(at(50, 50), red);
    director::step(0.25f);
    EXPECT_TRUE(near(at(50, 50), {191, 64, 0}));
    director::step(0.5f);
    EXPECT_TRUE(near(at(50, 50), {64, 191, 0}));
    director::step(0.25f);
    EXPECT_EQ(at(50, 50), green);
}

TEST_F(Drawn, ThereAreThirtyFramesASecondOnEveryDisplay) {
    int frames = 0;
    // An interval of 0 fires once in each step, so this counts steps and not calls of frame.
    scene->every("count", 0, [&] { ++frames; });
    double clock = 1000;
    auto framesOf10Seconds = [&](auto refresh) {
        frames = 0;
        // The clock runs on from one rate to the next and never jumps back.
        for (const double end = clock + 10; clock < end; clock += refresh()) director::frame(clock);
        return frames;
    };
    for (int rate : {30, 60, 75, 90, 120, 144}) {
        EXPECT_NEAR(framesOf10Seconds([&] { return 1. / rate; }), 300, 15) << rate;
    }
    EXPECT_NEAR(framesOf10Seconds([] { return randomOn(4, 30) / 1000.; }), 300, 15);
}

TEST_F(Drawn, AfterABreakTheNextStepIsAnOrdinaryOne) {
    auto node = Node::create();
    scene->addChild(node);
    // One unit a second, so the distance moved is the time the scene was given.
    node->run(moveBy(100, {100, 0}));
    double clock = 1000;
    auto moved = [&](double seconds) {
        float before = node->position().x;
        director::frame(clock += seconds);
        return node->position().x - before;
    };
    // The first frame has no predecessor to measure from and counts as 1/30, the last term of the
    // sum below.
    moved(0);
    EXPECT_NEAR(moved(0.05), 0.05, 1e-3);
    EXPECT_NEAR(moved(8), 1 / 30., 1e-3);  // something blocked
    EXPECT_NEAR(moved(0.05), 0.05, 1e-3);
    director::pause();
    EXPECT_EQ(moved(0.05), 0);
    director::resume();
    EXPECT_NEAR(moved(0.05), 0.05, 1e-3);
    director::stopLoop();  // no frames while in the background
    director::startLoop();
    EXPECT_NEAR(moved(0.09), 1 / 30., 1e-3);
    // The pause, the blocked 8 seconds and the 0.09 around the stopped loop are all in it at full
    // length.
    EXPECT_NEAR(director::now(), 8 + 0.05 * 4 + 0.09 + 1 / 30., 1e-2);  // the clock itself missed nothing
}

}  // namespace
