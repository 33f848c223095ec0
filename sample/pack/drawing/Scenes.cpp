#include "Scenes.h"

#include "Country.h"
#include "Furniture.h"

#include <stdexcept>

using namespace colours;

namespace {

constexpr double width = 1600, height = 960;
constexpr double left = 160, top = 120;  // of the middle part

Canvas town() {
    Canvas c(width, height);
    paperLand(c, {.gridY = 60});
    const auto place = c.at(left, top);
    river(c,
          Shape("M-200 560C-120 540 -60 505 -20 500C120 470 200 560 380 545S620 350 800 360S1010 400 1110 "
                "330S1240 330 "
                "1300 300S1420 260 1480 250"),
          36);
    constexpr double groups[][4] = {{520, 190, 260, 120},  {760, 180, 200, 84},  {60, 330, 190, 90},
                                    {1225, 250, 220, 110}, {1010, 200, 150, 60}, {-70, 210, 220, 120},
                                    {1370, 160, 200, 90}};
    int seed = 11;
    for (auto [x, y, w, h] : groups) hills(c, x, y, w, h, seed++);
    road(c, Shape("M168 272C250 330 330 300 395 296S560 330 650 286S820 300 890 268S1060 250 1130 318M395 "
                  "296C380 390 300 "
                  "400 236 452M890 268C905 360 830 400 756 456M236 452C320 486 420 480 500 456M756 456C850 "
                  "500 930 480 "
                  "1000 466"));
    bridge(c, 872, 369);
    return c;
}

Canvas login() {
    Canvas c(width, height);
    paperLand(c, {.tone = 0xE4D4AE});
    const auto place = c.at(left, top);
    c.fill(circle(1010, 170, 74), glow({{0, 0xCF5B45}, {1, 0xB23A2B}}), .85);
    constexpr double groups[][4] = {{420, 470, 300, 150},
                                    {880, 470, 320, 170},
                                    {130, 560, 400, 260},
                                    {1150, 570, 420, 280},
                                    {640, 540, 300, 120}};
    int seed = 31;
    for (auto [x, y, w, h] : groups) hills(c, x, y, w, h, seed++);
    river(c, Shape("M-200 690C60 640 240 700 460 668S820 620 1010 660S1300 690 1480 640"), 44);
    cloud(c, 1060, 206, 1.1);
    cloud(c, 330, 150, .9, .8);
    return c;
}

Canvas loading() {
    Canvas c(width, height);
    paperLand(c, {.tone = 0xE4D4AE});
    const auto place = c.at(left, top);
    constexpr double groups[][4] = {
        {130, 470, 330, 210}, {1150, 480, 340, 230}, {420, 380, 260, 130}, {880, 380, 280, 140}};
    int seed = 31;
    for (auto [x, y, w, h] : groups) hills(c, x, y, w, h, seed++);
    c.fill(circle(1142, 140, 50), glow({{0, 0xCF5B45}, {1, 0xB23A2B}}), .85);
    cloud(c, 1176, 164, .85);
    return c;
}

// The board lies on its side: five files, nine ranks, a palace at either end, the river between the armies.
Canvas battlefield(Colour tone, Colour water) {
    Canvas c(width, height);
    paperLand(c, {.tone = tone, .grid = 0});
    const auto place = c.at(left, top);
    for (auto [dx, w, opacity] : {std::tuple(0., 152., .28), std::tuple(0., 142., .8)})
        c.stroke(path("M", 586 + dx,
                      "-140C570 -80 600 -40 606 -10C560 120 690 250 640 370S600 600 650 730S690 840 680 880"),
                 w, w > 150 ? Colour(0x5E7F7C) : water, opacity);
    for (double dx : {-42., 0., 40.})
        c.stroke(path("M", 586 + dx, -140, "C", 570 + dx, -80, 600 + dx, -40, 606 + dx, -10, "C", 560 + dx,
                      120, 690 + dx, 250, 640 + dx, 370, "S", 600 + dx, 600, 650 + dx, 730, "S", 690 + dx,
                      840, 680 + dx, 880),
                 1.5, 0x6E8F8A, .5, {60 + dx / 3, 40, 20, 80 - dx / 2});

    constexpr double files[] = {40, 148, 256, 364, 472}, firstRank = 104, rank = 58;
    const Colour line = 0x5A3F26;
    Shape board;
    for (bool mirrored : {false, true}) {
        auto at = [&](double x) { return mirrored ? 1280 - x : x; };
        for (double x : files) board.move(at(x), firstRank).line(at(x), firstRank + 8 * rank);
        for (int i = 0; i < 9; ++i)
            board.move(at(40), firstRank + i * rank).line(at(472), firstRank + i * rank);
        board.move(at(40), firstRank + 3 * rank).line(at(256), firstRank + 5 * rank);
        board.move(at(40), firstRank + 5 * rank).line(at(256), firstRank + 3 * rank);
        c.stroke(rect(std::min(at(40), at(472)) - 7, firstRank - 7, 446, 478, 2), 2.6, line, .40);
    }
    c.stroke(board, 1.5, line, .34);
    const auto fading = c.faded(.5);
    printed(c, U'楚', 628, 160, 60, 0x3F5E59, .8);
    printed(c, U'河', 640, 236, 60, 0x3F5E59, .8);
    printed(c, U'漢', 642, 436, 60, 0x3F5E59, .8);
    printed(c, U'界', 628, 512, 60, 0x3F5E59, .8);
    return c;
}

Canvas blossoms() {
    Canvas c = loading();
    const auto place = c.at(left, top);
    blossomBranch(c);
    return c;
}

}  // namespace

Canvas drawScene(const std::string& name) {
    Canvas c = name == "town"       ? town()
               : name == "login"    ? login()
               : name == "loading"  ? loading()
               : name == "blossoms" ? blossoms()
                                    : throw std::runtime_error("no such scene: " + name);
    darkenCorners(c, .55);
    return c;
}

Canvas drawBattlefield(int number) {
    struct Season {
        Colour land, water;
        double dark;
    };
    constexpr Season seasons[] = {{0xDDCDA8, 0xA9BCA9, .55}, {0xD8D0A0, 0xA3BDA0, .5},
                                  {0xDDBF92, 0xB3B59A, .6},  {0xDAD6C2, 0xB4C2BE, .5},
                                  {0xD6B98E, 0xA6A58E, .72}, {0xC9BFA2, 0x93A7A2, .8}};
    const Season& season = seasons[(number - 1) % std::size(seasons)];
    Canvas c = battlefield(season.land, season.water);
    darkenCorners(c, season.dark);
    return c;
}
