/*
 * Checks how pictures get from files into shared textures and out again: decoding, the fallback
 * for bad files, loading many at once, parts and sprite lists, and the room on the texture pages.
 * The tests write their own files into a TestFolder, get them by name and then look at sizes, log
 * lines or drawn pixels. What is held through a Ref must stay drawable while other pictures come,
 * go or are forgotten. The last test tries the packing alone, without textures.
 */
#include <gtest/gtest.h>

#include <cstdio>

#include <jpeglib.h>

#include <random>

#include "engine/graphics/Shelves.h"
#include "engine/graphics/Sprite.h"
#include "graphics_surface.h"
#include "LogLines.h"
#include "TestFolder.h"

using namespace engine;

namespace {

constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255};

// Encodes a picture of one colour in memory. Input format and size must be set before
// jpeg_set_defaults, which chooses by the colour space. The error handler is set even before the
// writer is created, since creating can already report errors.
std::string jpeg(int width, int height, Color color) {
    jpeg_compress_struct writer;
    jpeg_error_mgr errors;
    writer.err = jpeg_std_error(&errors);
    jpeg_create_compress(&writer);
    // Starting from null and 0 lets the library allocate the buffer. It is ours to free
    // afterwards, and both values are final only after jpeg_finish_compress, so the copy is made
    // between the two.
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&writer, &data, &size);
    writer.image_width = static_cast<JDIMENSION>(width);
    writer.image_height = static_cast<JDIMENSION>(height);
    writer.input_components = 4;
    writer.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&writer);
    jpeg_start_compress(&writer, TRUE);
    Pixels line = plainPixels(width, 1, color);
    JSAMPROW row = line.rgba.data();
    // The same row is handed over for each line, as they are all alike.
    for (int y = 0; y < height; ++y) jpeg_write_scanlines(&writer, &row, 1);
    jpeg_finish_compress(&writer);
    std::string result(reinterpret_cast<char*>(data), size);
    jpeg_destroy_compress(&writer);
    std::free(data);
    return result;
}

// A PNG that claims to be larger than it is. Its checksum is right, so that only the size can be refused.
std::string hugePng(uint32_t side) {
    std::string data = encodePng(plainPixels(4, 4, red));
    // Width is at byte 16 and height at 20, highest byte first: 30000 becomes 0, 0, 0x75, 0x30.
    // The pixel data stays that of 4 × 4.
    for (size_t at : {16, 20}) {
        for (size_t i = 0; i < 4; ++i) data[at + i] = static_cast<char>(side >> (24 - 8 * i));
    }
    uint32_t crc = 0xFFFFFFFF;
    // The checksum covers the header chunk's type and content, bytes 12 to 28, and follows at 29.
    // It starts from all ones and is stored inverted.
    for (size_t i = 12; i < 29; ++i) {
        crc ^= static_cast<uint8_t>(data[i]);
        for (int bit = 0; bit < 8; ++bit) crc = crc & 1 ? crc >> 1 ^ 0xEDB88320 : crc >> 1;
    }
    for (size_t i = 0; i < 4; ++i) data[29 + i] = static_cast<char>(~crc >> (24 - 8 * i));
    return data;
}

}  // namespace

TEST(Pictures, BadFilesShowThePlaceholderAndOneLine) {
    TestFolder folder;
    Surface surface;
    std::string png = encodePng(plainPixels(60, 40, green)), jpg = jpeg(60, 40, blue);
    Pixels noise = plainPixels(60, 40, green);
    std::mt19937 random(1);
    // Noise hardly compresses, so nearly the whole file is pixel data and half of it surely ends
    // within the pixels. The fixed seed gives the same file in each run.
    for (auto& byte : noise.rgba) byte = static_cast<uint8_t>(random());
    std::string noisy = encodePng(noise);
    struct {
        std::string name, content;
        bool good;
    } cases[] = {
        {"good.png", png, true},
        {"good.jpg", jpg, true},
        {"named_wrongly.png", jpg, true},
        {"cut.png", noisy.substr(0, noisy.size() / 2), false},
        {"head.png", png.substr(0, 20), false},
        {"cut.jpg", jpg.substr(0, jpg.size() * 3 / 4), false},
        {"head.jpg", jpg.substr(0, 10), false},
        {"huge.png", hugePng(2000000000), false},
        {"large.png", hugePng(30000), false},
        {"empty.png", "", false},
        {"text.png", "%s%n is no picture", false},
        {"missing.png", "", false},
    };
    // All files are there before the first is asked for; missing.png alone is never written.
    for (auto& c : cases) {
        if (c.name != "missing.png") files::writeFile(folder.path + c.name, c.content);
    }
    for (auto& c : cases) {
        // A new log for each case, so its count covers just the two calls of get below. One line
        // for both means that a failure is remembered as well.
        LogLines log;
        auto picture = pictures::get(c.name);
        EXPECT_EQ(pictures::get(c.name), picture);
        EXPECT_EQ(picture->missing, !c.good) << c.name;
        EXPECT_EQ(log.with(c.name), c.good ? 0 : 1) << c.name;
        EXPECT_EQ(picture->size, c.good ? (Size{60, 40}) : (Size{64, 64})) << c.name;
        // Bad ones are drawn too: the placeholder must be as usable as a real picture.
        surface.draw([&](Canvas& canvas) { canvas.picture(*picture, {0, 0, 100, 100}, {}); });
        if (!c.good) continue;
        // The content decides the colour, not the name, so named_wrongly.png has to be blue. The
        // tolerance of 3 is for what JPEG loses.
        EXPECT_TRUE(near(surface.at(50, 50), c.content == png ? green : blue, 3)) << c.name;
    }
}

TEST(Pictures, OfABadUpdateGiveWayToTheOriginals) {
    TestFolder folder;
    LogLines log;
    files::writeFile(folder.path + "flag.png", encodePng(plainPixels(60, 40, green)));
    files::writeFile(folder.path + "update/flag.png", "half a picture");
    // The update folder is searched first, as the one log line shows: the broken file was tried
    // before the search went on to the original.
    files::addSearchPath(folder.path + "update", true);
    auto picture = pictures::get("flag.png");
    EXPECT_FALSE(picture->missing);
    EXPECT_EQ(picture->size, (Size{60, 40}));
    EXPECT_EQ(log.with("flag.png"), 1);
}

TEST(Pictures, LoadedTogetherEachIsItself) {
    std::vector<std::string> files;
    LogLines log;
    {
        TestFolder folder;
        for (int i = 0; i < 40; ++i) {
            files.push_back("together" + std::to_string(i) + ".png");
            files::writeFile(folder.path + files.back(), encodePng(plainPixels(10 + i, 20, green)));
        }
        // The views point into the strings of files, so they are made only when that vector has
        // stopped growing.
        std::vector<std::string_view> names(files.begin(), files.end());
        // One good name and one missing name come twice, and the whole list is loaded twice. That
        // may neither mix up results nor log more than one line.
        names.insert(names.end(), {"together0.png", "nowhere.png", "nowhere.png"});
        pictures::load(names);
        pictures::load(names);
    }
    // The files are gone: these were loaded before.
    for (int i = 0; i < 40; ++i) EXPECT_EQ(pictures::get(files[size_t(i)])->size, (Size{10.f + i, 20}));
    EXPECT_TRUE(pictures::get("nowhere.png")->missing);
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST(Pictures, SizesAndPartsAreRightAtOnce) {
    auto sprite = Sprite::create(plainPicture(30, 20, red));
    EXPECT_EQ(sprite->size(), (Size{30, 20}));
    // Cut to the picture: from x 10 only 20 of the 100 remain. The next part starts at -5, so 5 of
    // its 10 remain each way.
    sprite->setPart({10, 10, 100, 5});
    EXPECT_EQ(sprite->size(), (Size{20, 5}));
    sprite->setPart({-5, -5, 10, 10});  // always of the whole picture
    EXPECT_EQ(sprite->size(), (Size{5, 5}));
    sprite->setPicture(plainPicture(7, 9, red));
    // A new picture drops the old part and shows whole.
    EXPECT_EQ(sprite->size(), (Size{7, 9}));
}

TEST(Pictures, NeighboursOnAPageDontShow) {
    Surface surface;
    std::vector<Ref<Picture>> row;
    for (Color c : {red, green, red}) row.push_back(plainPicture(10, 10, c));
    // Without a common texture there would be no neighbours and the test would prove nothing.
    ASSERT_EQ(row[0]->texture, row[1]->texture);
    // Half a texel beside the pixels, the filter reaches over the edge.
    surface.draw([&](Canvas& canvas) { canvas.picture(*row[1], {0.5f, 0.5f, 87.3f, 87.3f}, {}); });
    // A texel covers 8.73 pixels here, so the outer points lie well within half a texel of the
    // edge, where the filter mixes in what is next to it. Red there would show as a colour that
    // isn't pure green.
    for (int x : {1, 44, 87}) {
        for (int y : {1, 44, 87}) EXPECT_EQ(surface.at(x, y), green) << x << ", " << y;
    }
}

TEST(Pictures, ForgettingMakesRoomAndKeepsWhatIsUsed) {
    TestFolder folder;
    Surface surface;
    for (int i = 0; i < 24; ++i) {
        files::writeFile(folder.path + std::to_string(i) + ".png",
                         encodePng(plainPixels(500, 500, i ? red : blue)));
    }
    // Only this part is held, not the picture it was cut from. It must keep its pixels in place
    // all the same. Picture 0 is the only blue one.
    auto kept = pictures::part(pictures::get("0.png"), {0, 0, 10, 10});
    int pages = 0;
    for (int round = 0; round < 4; ++round) {
        for (int i = 0; i < 24; ++i) pictures::get(std::to_string(i) + ".png");
        // The first round sets the measure. If forgetting didn't give the room back, later rounds
        // would need more pages.
        if (round == 0) pages = pages::count();
        EXPECT_EQ(pages::count(), pages);
        pictures::forget();
        pictures::forget();
        // Takes room after the forgetting. Had the place of kept been given away, this could paint
        // over it, and blue below would fail.
        auto fresh = plainPicture(500, 500, green);
        surface.draw([&](Canvas& canvas) {
            canvas.picture(*kept, {0, 0, 50, 50}, {});
            canvas.picture(*fresh, {50, 0, 50, 50}, {});
        });
        EXPECT_EQ(surface.at(25, 25), blue);
        EXPECT_EQ(surface.at(75, 25), green);
    }
}

TEST(Pictures, AGrowingPageKeepsWhatItShows) {
    Surface surface;
    auto first = plainPicture(10, 10, red);
    // Holds on to the new pictures, so their room can't be used again and the pages have to grow.
    std::vector<Ref<Picture>> more;
    for (int round = 0; round < 2; ++round) {
        surface.draw([&](Canvas& canvas) {
            // Collected before the page grows but drawn after it. Its place in the texture must
            // still be right then, though it is now a smaller share of the page.
            canvas.picture(*first, {0, 0, 10, 10}, {});
            // The page may grow while the frame is collected.
            for (int i = 0; i < 6; ++i) more.push_back(plainPicture(500, 500, green));
            canvas.picture(*more.back(), {10, 0, 10, 10}, {});
        });
        EXPECT_EQ(surface.at(5, 5), red);
        EXPECT_EQ(surface.at(15, 5), green);
    }
}

TEST(Pictures, ANewContextShowsTheSame) {
    TestFolder folder;
    files::writeFile(folder.path + "small.png", encodePng(plainPixels(20, 20, red)));
    files::writeFile(folder.path + "large.png", encodePng(plainPixels(700, 20, blue)));
    // Loaded before there is any surface.
    auto small = pictures::get("small.png"), large = pictures::get("large.png"),
         own = plainPicture(5, 5, green);
    // Each turn has a surface of its own, and the first is gone before the second is made. The
    // pictures must reach the new one from memory: own has no file at all.
    for (int context = 0; context < 2; ++context) {
        Surface surface;
        surface.draw([&](Canvas& canvas) {
            canvas.fill({0, 90, 10, 10}, {}, {1, 2, 3});
            canvas.picture(*small, {0, 0, 10, 10}, {});
            canvas.picture(*large, {10, 0, 10, 10}, {});
            canvas.picture(*own, {20, 0, 10, 10}, {});
        });
        EXPECT_EQ(surface.at(5, 5), red);
        EXPECT_EQ(surface.at(15, 5), blue);
        EXPECT_EQ(surface.at(25, 5), green);
        EXPECT_EQ(surface.at(5, 95), (Color{1, 2, 3}));
    }
}

TEST(Pictures, SpriteLists) {
    TestFolder folder;
    files::writeFile(folder.path + "a/one.png", encodePng(plainPixels(40, 40, red)));
    // The picture's name counts from the list's folder. A fifth number is a scale: fine covers 40
    // × 40 pixels at 2 and so has size 20 × 20. outside would end at x 50 of 40 and odd is no list
    // of numbers, so both are left out.
    files::writeFile(folder.path + "a/one.plist",
                     R"({"picture": "one.png", "sprites": {"arm": [0, 0, 20, 10], "fine": [0, 0, 40, 40, 2],
                         "outside": [30, 0, 20, 10], "odd": "x"}})");
    files::writeFile(folder.path + "two.png", encodePng(plainPixels(8, 8, blue)));
    files::writeFile(folder.path + "two.plist",
                     R"({"picture": "two.png", "sprites": {"arm": [0, 0, 8, 8]}})");
    LogLines log;
    ASSERT_TRUE(pictures::addList("a/one.plist"));
    // Adding again logs nothing new but counts: this list has to be removed twice before its names
    // go.
    ASSERT_TRUE(pictures::addList("a/one.plist"));
    ASSERT_TRUE(pictures::addList("two.plist"));
    EXPECT_EQ(log.with("a/one.plist"), 2);  // the two wrong sprites
    EXPECT_FALSE(pictures::exists("outside"));
    EXPECT_EQ(pictures::get("fine")->size, (Size{20, 20}));
    // Both lists have an arm, and the one added last wins. Once two.plist is removed, the earlier
    // one shows through again.
    EXPECT_EQ(pictures::get("arm")->size, (Size{8, 8}));
    EXPECT_EQ(pictures::fromList("a/one.plist", "arm")->size, (Size{20, 10}));
    EXPECT_EQ(pictures::fromList("two.plist", "fine"), nullptr);
    auto arm = pictures::get("arm");
    pictures::removeList("two.plist");
    pictures::removeList("a/one.plist");
    EXPECT_EQ(pictures::get("arm")->size, (Size{20, 10}));
    pictures::removeList("a/one.plist");
    EXPECT_FALSE(pictures::exists("arm"));
    EXPECT_FALSE(pictures::addList("missing.plist"));
    // The sprite held since before its list was removed is still whole.
    EXPECT_EQ(arm->size, (Size{8, 8}));
}

TEST(Shelves, PlacesNeverOverlapAndComeBack) {
    constexpr int side = 256;
    Shelves shelves(side, side);
    std::mt19937 random(7);
    struct Taken {
        Shelves::Place place;
        int width, height;
    };
    std::vector<Taken> taken;
    std::vector<char> used(side * side);
    // Flips the cells of a place to value and fails if one already has it: a 1 when taking means
    // an overlap, a 0 when giving back means a place that wasn't taken.
    auto mark = [&](const Taken& t, char value) {
        for (int y = t.place.y; y < t.place.y + t.height; ++y) {
            for (int x = t.place.x; x < t.place.x + t.width; ++x) {
                char& cell = used.at(static_cast<size_t>(y * side + x));
                ASSERT_NE(cell, value);
                cell = value;
            }
        }
    };
    for (int i = 0; i < 5000; ++i) {
        int width = 1 + int(random() % 60), height = 1 + int(random() % 60);
        if (auto place = shelves.take(width, height)) {
            taken.push_back({*place, width, height});
            // A failed ASSERT only leaves the lambda, so the test has to be stopped from here.
            ASSERT_NO_FATAL_FAILURE(mark(taken.back(), 1));
        }
        // Every turn tries to take, but only odd ones give back. An average place has some 930 of
        // the 65536 cells, so the area is soon full and take is also tried when there is no room.
        if (i % 2 == 0 || taken.empty()) continue;
        // Brings a random place to the end, where it can be removed without moving the others.
        std::swap(taken[random() % taken.size()], taken.back());
        mark(taken.back(), 0);
        shelves.giveBack(taken.back().place, taken.back().width);
        taken.pop_back();
    }
    for (const Taken& t : taken) shelves.giveBack(t.place, t.width);
    // The whole side must be free again as one piece, not as leftover shelves. After that not even
    // one cell is left.
    EXPECT_TRUE(shelves.take(side, side));
    EXPECT_FALSE(shelves.take(1, 1));
}
