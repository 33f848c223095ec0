#include <gtest/gtest.h>

#include "engine/graphics/Sprite.h"
#include "engine/text/Face.h"
#include "engine/text/Text.h"
#include "graphics_surface.h"
#include "TestFolder.h"

using namespace engine;

TEST(Text, Wraps) {
    // Chinese characters are as wide as the size; the area holds five.
    TextStyle style{.size = 20, .width = 100};
    struct {
        std::string_view text;
        int lines;
    } cases[] = {
        {"", 1},
        {"一二三四五", 1},
        {"一二三四五六", 2},
        {"一二三四五，六", 2},          // the comma takes a character along
        {"一二三四五六七八九，十", 3},  // 5, 4, and the rest
        {"一二三四（五六", 2},
        {"一\n二\r\n\n三", 4},
        {"一二三四五 ", 1},  // blanks hang over
        {"ab cd ef gh ij kl", 2},
        {"wwwwwwwwwwwwwwwwwwww", 4},  // a word without end is cut
    };
    for (auto& c : cases) {
        TextBlock block(c.text, style);
        EXPECT_EQ(block.lineCount(), c.lines) << c.text;
        EXPECT_EQ(block.size(), (Size{100, 24.f * float(c.lines)})) << c.text;
    }
    EXPECT_EQ(measure("一二三四五六", {.size = 20}), (Size{120, 24}));
    EXPECT_EQ(measure("一二三", {.size = 20, .outline = 3, .width = 200, .height = 50}), (Size{200, 50}));
    EXPECT_EQ(measure("一二三四五六", {.size = 20, .widest = 60}), (Size{60, 12}));
    EXPECT_EQ(measure("一二三", {.size = 20, .widest = 60}), (Size{60, 24}));
    // Sums are as wide as with their commas; what has fewer digits, or is torn apart, has none.
    for (auto [sum, shown] :
         {std::pair{"1286400 / 999", "1,286,400 / 999"}, {"x5000", "x5,000"}, {"12 34", "12 34"}})
        EXPECT_EQ(measure(sum, {.size = 20, .sums = true}), measure(shown, {.size = 20})) << sum;
    // Narrower than any character: one a line, and it ends.
    EXPECT_EQ(TextBlock("一二三", {.size = 20, .width = 5}).lineCount(), 3);
}

TEST(Text, ChangesAreSeenAtOnceAndOnlyOnce) {
    TextBlock block("一", {.size = 20});
    TextBlock copy = block;
    EXPECT_FALSE(block.setText("一"));
    EXPECT_TRUE(block.setText("一二"));
    EXPECT_EQ(block.size().width, 40);
    EXPECT_EQ(copy.size().width, 20);
    EXPECT_FALSE(block.setStyle({.size = 20}));
    EXPECT_TRUE(block.setStyle({.size = 30}));
    EXPECT_EQ(block.size().width, 60);
    copy = block;
    EXPECT_EQ(copy.size().width, 60);
}

namespace {

struct Ink {
    Rect box;      // of all pixels that aren't black, y up
    int full = 0;  // pixels of full strength
};

Ink inkOf(const Pixels& frame) {
    int left = frame.width, right = 0, bottom = frame.height, top = 0;
    Ink ink;
    for (int y = 0; y < frame.height; ++y) {
        for (int x = 0; x < frame.width; ++x) {
            const uint8_t* p = frame.rgba.data() + ((frame.height - 1 - y) * frame.width + x) * 4;
            if (p[0] < 40 && p[1] < 40 && p[2] < 40) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            bottom = std::min(bottom, y), top = std::max(top, y + 1);
            ink.full += p[0] == 255;
        }
    }
    ink.box = {float(left), float(bottom), float(right - left), float(top - bottom)};
    return ink;
}

}  // namespace

TEST(Text, StandsSharpInItsArea) {
    Surface surface(200, 100);
    auto draw = [&](const TextBlock& block, const Transform& toWorld) {
        surface.draw([&](Canvas& canvas) { block.draw(canvas, toWorld); });
        return surface.pixels();
    };
    // Between two pixels a text looks just as on one.
    TextBlock plain("國", {.size = 40});
    Pixels whole = draw(plain, {1, 0, 0, 1, 50, 20}), between = draw(plain, {1, 0, 0, 1, 50.3f, 19.8f});
    EXPECT_EQ(whole.rgba, between.rgba);
    Rect box = inkOf(whole).box;
    EXPECT_NEAR(box.x + box.width / 2, 50 + 20, 1.5);
    EXPECT_NEAR(box.y + box.height / 2, 20 + 24, 1.5);

    // The outline reaches out on all sides by its width and has its own colour.
    TextBlock outlined("國", {.size = 40, .color = {255, 0, 0}, .outline = 3, .outlineColor = {0, 0, 255}});
    Rect outer = inkOf(draw(outlined, {1, 0, 0, 1, 50, 20})).box;
    EXPECT_NEAR(outer.x, box.x - 3, 1);
    EXPECT_NEAR(outer.right(), box.right() + 3, 1);
    EXPECT_NEAR(outer.top(), box.top() + 3, 1);
    EXPECT_TRUE(near(surface.at(int(outer.x) + 1, int(outer.y + outer.height / 2)), {0, 0, 255}, 40));

    TextBlock corner("國", {.size = 40,
                            .align = Align::right,
                            .verticalAlign = VerticalAlign::bottom,
                            .width = 200,
                            .height = 100});
    Rect moved = inkOf(draw(corner, {})).box;
    EXPECT_NEAR(moved.x - box.x, 160 - 50, 1);
    EXPECT_NEAR(moved.y - box.y, -20, 1);
}

// Shown at twice the size, glyphs are drawn for it and not stretched: on a larger surface at once, for a
// scaled node once the scale stands still.
TEST(Text, IsDrawnForTheScaleAtWhichItShows) {
    TextBlock block("田", {.size = 20}), large("田", {.size = 40});
    auto fullPixels = [](const TextBlock& text, float surfaceScale, float scale, int frames) {
        Surface surface(200, 200, surfaceScale);
        for (int i = 0; i < frames; ++i) {
            surface.draw([&](Canvas& canvas) { text.draw(canvas, {scale, 0, 0, scale, 5, 5}); });
        }
        return inkOf(surface.pixels()).full;
    };
    int sharp = fullPixels(large, 1, 1, 1);
    EXPECT_GT(sharp, 50);
    EXPECT_LT(fullPixels(block, 1, 2, 1), sharp * 3 / 4);
    EXPECT_EQ(fullPixels(block, 1, 2, 2), sharp);
    EXPECT_EQ(fullPixels(TextBlock("田", {.size = 20}), 2, 1, 1), sharp);
}

TEST(Text, AnyBytesAndAScreenFullOfThem) {
    Surface surface(1280, 720);
    TestFolder folder;
    std::vector<TextBlock> texts;
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < 300; ++i) {
        texts.emplace_back("第" + std::to_string(i) + "名 \xFF\xC0",
                           TextStyle{.size = i % 2 ? 20.f : 24.f, .outline = 2});
    }
    for (int i = 0; i < 30; ++i) {
        std::string name = std::to_string(i) + ".png";
        files::writeFile(folder.path + name, encodePng(plainPixels(100 + i * 4, 90, {200, uint8_t(i), 0})));
        sprites.push_back(Sprite::create(name));
        sprites.back()->setPosition(float(i % 6) * 200, float(i / 6) * 140);
    }
    surface.draw([&](Canvas& canvas) {
        for (size_t i = 0; i < texts.size(); ++i) {
            if (i % 10 == 0) sprites[i / 10]->visit(canvas, {}, 1);
            texts[i].draw(canvas, {1, 0, 0, 1, float(i % 10) * 125, float(i / 10) * 24});
        }
    });
    EXPECT_LE(surface.canvas.drawCalls(), 12);
    EXPECT_GT(inkOf(surface.pixels()).full, 5000);
}

// As a damaged typeface has them at any size.
TEST(Text, GlyphsBeyondAllMeasureAreNotDrawn) {
    const uint32_t glyph = face::glyphOf(U'國');
    EXPECT_GT(face::draw({glyph, 100 * 64, 0, 0}).pixels.width, 0);
    EXPECT_EQ(face::draw({glyph, 25000 * 64, 64, 0}).pixels.width, 0);
}
