/*
 * Draws small scenes on an offscreen surface and reads single pixels back, to pin down what
 * Canvas, Sprite and Progress put where. Several tests also ask the canvas for its draw calls or
 * uploads, which tell about the latest frame, so they are read right after the draw they belong
 * to. Heights count upwards from the lower edge. Sample points mostly lie just inside or just
 * outside an expected edge, so a small shift is enough to fail.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/graphics/Program.h"
#include "engine/graphics/Progress.h"
#include "engine/graphics/Sprite.h"
#include "engine/text/Text.h"
#include "graphics_surface.h"
#include "LogLines.h"

using namespace engine;

namespace {

constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, black{0, 0, 0}, white{};

// Turns about the origin and then moves the origin to centre, so shapes meant to spin in place are
// given around 0, 0.
Transform turned(float degrees, Vec2 centre) {
    float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    return {c, s, -s, c, centre.x, centre.y};
}

}  // namespace

TEST(Canvas, ColoursMixInOneCall) {
    Surface surface;
    auto orange = plainPicture(4, 4, {200, 100, 0});
    auto half = plainPicture(4, 4, {200, 100, 0, 128});
    // Half means 128 of 255: orange at half over the blue gives 200 / 2, 100 / 2 and 100 / 2.
    // Additive leaves the ground at full strength, so its blue stays 100. Grey weighs the channels
    // as brightness: 0.299 * 200 + 0.587 * 100 is about 118; at half opacity that is 59, with 50
    // of the ground's blue added.
    struct {
        Ref<Picture> picture;
        Paint paint;
        Color expected;  // on (0, 0, 100)
    } cases[] = {
        {orange, {}, {200, 100, 0}},
        {half, {}, {100, 50, 50}},
        {orange, {.opacity = 0.5f}, {100, 50, 50}},
        {orange, {.tint = {128, 255, 255}}, {100, 100, 0}},
        {orange, {.tint = {255, 255, 255, 128}}, {100, 50, 50}},
        {orange, {.grey = true}, {118, 118, 118}},
        {orange, {.opacity = 0.5f, .grey = true}, {59, 59, 109}},
        {orange, {.additive = true}, {200, 100, 100}},
        {half, {.opacity = 0.5f, .additive = true}, {50, 25, 100}},
        {orange, {.opacity = 0}, {0, 0, 100}},
    };
    surface.draw([&](Canvas& canvas) {
        canvas.fill({0, 0, 100, 100}, {}, {0, 0, 100});
        float x = 0;
        for (auto& c : cases) canvas.picture(*c.picture, {x, 0, 10, 10}, {}, c.paint), x += 10;
    });
    // The ground and ten paints share one call. Blending can't be switched within a call, so
    // plain, grey and additive must all work with the same state.
    EXPECT_EQ(surface.canvas.drawCalls(), 1);
    int x = 5;
    for (auto& c : cases) {
        // Compared with some room for rounding, since 128 / 255 isn't quite a half.
        EXPECT_TRUE(near(surface.at(x, 5), c.expected))
            << x / 10 << ": " << testing::PrintToString(surface.at(x, 5));
        x += 10;
    }
}

TEST(Canvas, ClipsCutWithoutMoreCalls) {
    Surface surface;
    surface.draw([&](Canvas& canvas) {
        canvas.pushClip({10, 10, 40, 40}, {});
        canvas.pushClip({30, 0, 60, 100}, {});
        canvas.fill({0, 0, 100, 100}, turned(10, {0, -20}), red);  // 30…50 × 10…50
        canvas.popClip();
        // Lies wholly outside the first clip, which ends at 50 and is still in force. The empty
        // rest must hide everything and not count as no clip.
        canvas.pushClip({60, 60, 10, 10}, {});
        canvas.fill({0, 0, 100, 100}, {}, blue);  // nothing is left of it
        canvas.popClip();
        canvas.popClip();
        // A square of 20 around the origin, turned by 45 degrees, reaches 10 * √2, about 14.1,
        // from its centre along both axes.
        canvas.pushClip({-10, -10, 20, 20}, turned(45, {75, 75}));
        canvas.fill({50, 50, 50, 50}, {}, green);  // a diamond
        canvas.popClip();
        // Mirrored, a slanted clip keeps its inside.
        canvas.pushClip({-10, -10, 20, 20}, turned(45, {75, 25}) * Transform{-1, 0, 0, 1, 0, 0});
        canvas.fill({50, 0, 50, 50}, {}, blue);
    });
    EXPECT_EQ(surface.canvas.drawCalls(), 1);
    // In the diamond, 75, 87 is 12 above the centre and within the 14.1. 66, 84 is 9 off both
    // ways, 18 together, and so beyond the slanted edge, though a clip by the bounding box would
    // let it through.
    struct {
        int x, y;
        Color expected;
    } cases[] = {{31, 11, red},   {48, 48, red},   {28, 30, black}, {52, 30, black},
                 {40, 8, black},  {65, 65, black}, {75, 75, green}, {75, 87, green},
                 {66, 84, black}, {75, 25, blue},  {75, 37, blue},  {84, 34, black}};
    for (auto& c : cases) EXPECT_EQ(surface.at(c.x, c.y), c.expected) << c.x << ", " << c.y;
}

TEST(Canvas, AStillFrameUploadsNothing) {
    Surface surface;
    auto picture = plainPicture(8, 8, green);
    TextBlock text("不動", {.size = 20});
    // The frame captures x by reference, so changing it moves the picture without a new lambda.
    float x = 0;
    auto frame = [&](Canvas& canvas) {
        canvas.picture(*picture, {x, 0, 8, 8}, {});
        text.draw(canvas, {1, 0, 0, 1, 20, 20});
    };
    surface.draw(frame);
    EXPECT_GT(surface.canvas.uploads(), 0);
    surface.draw(frame);
    // The same picture and text in the same places give the same corners, so nothing has to be
    // sent again.
    EXPECT_EQ(surface.canvas.uploads(), 0);
    x = 50;
    surface.draw(frame);
    EXPECT_GT(surface.canvas.uploads(), 0);
    EXPECT_EQ(surface.at(54, 4), green);
    // The old place is empty: the new corners replaced the old ones.
    EXPECT_EQ(surface.at(4, 4), black);
}

// Two large pictures have textures of their own. Drawing may be put together, but never changes the order of
// what overlaps.
TEST(Canvas, FewCallsAndTheRightOrder) {
    Surface surface;
    auto large = plainPicture(600, 600, red), other = plainPicture(600, 600, blue);
    auto small = plainPicture(8, 8, green);
    surface.draw([&](Canvas& canvas) {
        for (float x : {0.f, 20.f, 40.f, 60.f, 80.f}) {  // rows that don't touch
            canvas.picture(*large, {x, 60, 10, 30}, {});
            canvas.picture(*other, {x, 70, 10, 10}, {});
            canvas.picture(*small, {x, 72, 5, 5}, {});
        }
    });
    // Fifteen pictures from three textures. The five groups lie 20 apart and are 10 wide, so equal
    // textures can be joined across groups while red, blue and green keep their order within each.
    EXPECT_EQ(surface.canvas.drawCalls(), 3);
    EXPECT_EQ(surface.at(42, 74), green);
    EXPECT_EQ(surface.at(48, 78), blue);
    EXPECT_EQ(surface.at(48, 62), red);

    surface.draw([&](Canvas& canvas) {
        canvas.picture(*large, {0, 0, 50, 50}, {});
        canvas.picture(*small, {10, 10, 50, 50}, {});
        canvas.picture(*large, {20, 20, 50, 50}, {});
        canvas.picture(*small, {30, 30, 50, 50}, {});
    });
    EXPECT_EQ(surface.at(5, 5), red);
    EXPECT_EQ(surface.at(15, 15), green);
    // The first three pictures overlap here. Joining both red ones into one call would put green
    // on top.
    EXPECT_EQ(surface.at(25, 25), red);
    EXPECT_EQ(surface.at(35, 35), green);
}

TEST(Canvas, MoreCornersThanAnIndexReaches) {
    Surface surface;
    auto picture = plainPicture(2, 2, red), last = plainPicture(2, 2, blue);
    surface.draw([&](Canvas& canvas) {
        // 40000 pictures have 160000 corners. Indices of 16 bits reach 65536 of them, or 16384
        // pictures, so three calls are needed. The positions fill 100 × 50 pixels eight times
        // over.
        for (int i = 0; i < 40000; ++i)
            canvas.picture(*picture, {float(i % 100), float(i / 100 % 50), 1, 1}, {});
        canvas.picture(*last, {0, 90, 5, 5}, {});
    });
    EXPECT_EQ(surface.canvas.drawCalls(), 3);
    EXPECT_EQ(surface.at(99, 49), red);
    // Drawn last, so it shows only if the third call finds its own corners. The black point beside
    // it would catch stray triangles.
    EXPECT_EQ(surface.at(2, 92), blue);
    EXPECT_EQ(surface.at(50, 92), black);
}

TEST(Canvas, OwnProgramsAndBrokenOnes) {
    Surface surface;
    LogLines log;
    // The source declares none of picture, position and color; the engine has to supply them.
    // Swapping red and blue proves that this program drew the sprite.
    auto swapped =
        Program::create("void main() { gl_FragColor = texture2D(picture, position).bgra * color; }");
    auto broken = Program::create("void main() { nonsense }");
    auto sprite = Sprite::create(plainPicture(10, 10, red));
    sprite->setPosition(5, 5);
    // The broken program comes second, so red shows both that the usual drawing steps in and that
    // the swapped program isn't left in use.
    for (auto [program, expected] : {std::pair{swapped, blue}, std::pair{broken, red}}) {
        sprite->setProgram(program);
        // Drawn twice, so that the single log line below shows that a failure isn't reported with
        // each frame.
        for (int i = 0; i < 2; ++i) surface.draw([&](Canvas& canvas) { sprite->visit(canvas, {}, 1); });
        EXPECT_EQ(surface.at(5, 5), expected);
    }
    EXPECT_EQ(log.with("doesn't compile"), 1);
}

TEST(Canvas, NineSliceKeepsItsCorners) {
    Surface surface;
    Pixels pixels = plainPixels(30, 30, green);
    for (int y = 0; y < 30; ++y) {
        for (int x = 0; x < 30; ++x) {
            Color c = x < 10 && y < 5 ? red : x >= 20 && y >= 20 ? blue : green;
            // Copies r, g, b and a in one go, which relies on Color holding them as four bytes in
            // a row.
            std::copy_n(&c.r, 4, pixels.rgba.data() + (y * 30 + x) * 4);
        }
    }
    const auto picture = pictures::fromPixels(30, 30, pixels.rgba.data());
    // The rectangle is the middle that stretches: 30 - 10 - 10 leaves 10 at the right and 30 - 5 -
    // 15 leaves 10 below.
    const Rect insets{10, 5, 10, 15};  // corners of 10, 5 at the upper left and 10, 10 at the lower right
    auto draw = [&](const Transform& toWorld) {
        surface.draw([&](Canvas& canvas) { canvas.nineSlice(*picture, insets, {0, 0, 100, 80}, toWorld); });
    };
    draw({});
    // Red must end at x 10 and y 75. Stretched evenly to 100 it would reach x 33, and 12, 76 would
    // be red.
    struct {
        int x, y;
        Color expected;
    } cases[] = {{8, 76, red},  {12, 76, green}, {8, 73, green},
                 {92, 8, blue}, {88, 8, green},  {92, 12, green}};
    for (auto& c : cases) EXPECT_TRUE(near(surface.at(c.x, c.y), c.expected)) << c.x << ", " << c.y;
    // Mirrored by x' = 100 - x, so pixel 8 lands on 91 and the corners change sides but not size.
    draw({-1, 0, 0, 1, 100, 0});
    EXPECT_TRUE(near(surface.at(91, 76), red));
    EXPECT_TRUE(near(surface.at(8, 8), blue));
}

TEST(Progress, ShowsItsPart) {
    using Kind = Progress::Kind;
    Surface surface;
    // Round kinds start at the top centre. Clockwise 60 percent is 216 degrees: 42, 20 lies at
    // about 195 and shows, 10, 40 at about 256 and doesn't.
    struct {
        Kind kind;
        float percent;
        Vec2 shown, hidden;
    } cases[] = {
        {Kind::fromLeft, 30, {27, 50}, {33, 50}},         {Kind::fromRight, 30, {73, 50}, {67, 50}},
        {Kind::fromBottom, 30, {50, 27}, {50, 33}},       {Kind::clockwise, 25, {55, 52}, {55, 48}},
        {Kind::clockwise, 60, {42, 20}, {10, 40}},        {Kind::clockwise, 90, {10, 60}, {45, 95}},
        {Kind::counterClockwise, 25, {45, 52}, {45, 48}}, {Kind::counterClockwise, 60, {58, 20}, {90, 40}},
    };
    for (auto& c : cases) {
        auto progress = make<Progress>(plainPicture(100, 100, white), c.kind);
        progress->setAnchor({0, 0});
        progress->setPercent(c.percent);
        surface.draw([&](Canvas& canvas) { progress->visit(canvas, {}, 1); });
        EXPECT_EQ(surface.at(int(c.shown.x), int(c.shown.y)), white) << int(c.kind) << " " << c.percent;
        EXPECT_EQ(surface.at(int(c.hidden.x), int(c.hidden.y)), black) << int(c.kind) << " " << c.percent;
        // Percent is kept within 0 to 100. NaN needs its own care, because it fails every
        // comparison and would slip through a plain clamp; it has to end as 0 and draw nothing.
        for (auto [given, kept] : {std::pair{-5.f, 0.f}, {250.f, 100.f}, {std::nanf(""), 0.f}}) {
            progress->setPercent(given);
            EXPECT_EQ(progress->percent(), kept);
            surface.draw([&](Canvas& canvas) { progress->visit(canvas, {}, 1); });
            EXPECT_EQ(surface.at(50, 50), kept > 0 ? white : black);
        }
    }
}
