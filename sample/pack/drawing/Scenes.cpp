/*
 * Composes the backgrounds from land, hills, rivers, roads and clouds, painted from back to front,
 * so the order of calls decides what covers what. Apart from the near town, a scene lays paper
 * over the whole canvas first and then moves the origin to the corner of the middle part;
 * coordinates below 0 or beyond 1280 x 720 therefore fall in the margins. drawScene picks a scene
 * by name and drawBattlefield picks colours by number, and both darken the corners last, over the
 * finished picture.
 */
#include "Scenes.h"

#include "Country.h"
#include "Furniture.h"

#include <stdexcept>

using namespace colours;

namespace {

constexpr double width = 1600, height = 960;
// Half of what the canvas has beyond 1280 x 720: (1600 - 1280) / 2 and (960 - 720) / 2.
constexpr double left = 160, top = 120;  // of the middle part

Canvas townFar() {
    Canvas c(width, height);
    paperLand(c, {.gridY = 60});
    const auto place = c.at(left, top);
    constexpr double groups[][4] = {{520, 190, 260, 120},  {760, 180, 200, 84},  {60, 330, 190, 90},
                                    {1225, 250, 220, 110}, {1010, 200, 150, 60}, {-70, 210, 220, 120},
                                    {1370, 160, 200, 90}};
    // Each group gets its own seed, here 11 to 17, fixed so that the scene comes out alike each
    // time. Adding a group in the middle shifts the seeds of those after it.
    int seed = 11;
    for (auto [x, y, w, h] : groups) hills(c, x, y, w, h, seed++);
    return c;
}

// The river and the roads between the buildings; docs/sample-pack.md says where these stand.
Canvas townNear() {
    // No paper and no shifted origin: the canvas stays clear and coordinates count from its own
    // corner. The river starts at -40 and ends at 1960, so its ends lie outside the picture.
    Canvas c(1920, 720);
    river(c,
          Shape("M-40 640C60 600 200 530 300 500C440 470 520 560 700 545S940 350 1120 360S1330 400 1430 "
                "330S1560 330 1620 "
                "300S1800 200 1960 230"),
          36);
    road(c, Shape("M488 272C570 330 650 300 715 296S880 330 970 286S1140 300 1210 268S1380 250 1450 318M715 "
                  "296C700 390 620 "
                  "400 556 452M1210 268C1225 360 1150 430 1076 456M556 452C640 486 740 480 820 456M1076 "
                  "456C1170 500 1250 480 "
                  "1320 466"));
    road(c, Shape("M170 250C260 300 380 300 470 272M170 250C120 330 140 390 200 430M556 452C440 470 300 470 "
                  "200 430M1450 "
                  "318C1560 400 1640 420 1730 400M1730 400C1800 340 1800 300 1740 250"));
    // Stands where the road from 1210 268 down to 1076 456 crosses the river, and comes last to
    // lie over both. Moving either path means moving this point too.
    bridge(c, 1192, 369);
    return c;
}

// The number runs from 1 to 4, one for each tone. It also bends the river, places the hills and,
// when even, mirrors the scene.
Canvas campaign(int number) {
    Canvas c(width, height);
    constexpr Colour tones[] = {0xE9DBBA, 0xE2D3A6, 0xE6CFA4, 0xDFD9C4};
    paperLand(c, {.tone = tones[number - 1], .gridY = 60});
    const auto place = c.at(left, top);
    const double way = number % 2 ? 1 : -1, middle = 640;
    Shape course = path("M-840 ", 420 + number * 20, "C-560 300 -380 520 -140 430S180 ", 200 + number * 30,
                        " 420 330S700 420 860 240");
    // The course is laid out around x = 0, from -840 to 860, so it has to be mirrored before it is
    // moved. Odd numbers run from -200 to 1500 and even ones from 1480 to -220, past both canvas
    // edges either way.
    river(c, course.scaled(way, 1).moved(middle, 0), 30);
    for (int i = 0; i < 9; ++i) {
        // Odd steps go near the top and even ones near the bottom, leaving the band between to the
        // river. For number 2 and i = 3, x is -740 + 555 + 42 = -143 and y is 120 + 39 = 159;
        // mirrored, the hill stands at 640 + 143 = 783.
        const double x = -740 + i * 185 + (i * number * 37) % 60,
                     y = i % 2 ? 120 + (i * 53) % 60 : 700 + (i * number * 29) % 90;
        // Nine hills to a step of 20 seeds, so no two campaigns share one.
        hills(c, middle + way * x, y, 190 + (i * 41 + number * 17) % 90, 80 + (i * 23) % 60, number * 20 + i);
    }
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
    // Its position lies within the red disc, so it must be drawn after it.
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
    // The wider stroke goes first and shows 5 units beyond the water on each side, as a faint
    // bank.
    for (auto [dx, w, opacity] : {std::tuple(0., 152., .28), std::tuple(0., 142., .8)})
        c.stroke(path("M", 586 + dx,
                      "-140C570 -80 600 -40 606 -10C560 120 690 250 640 370S600 600 650 730S690 840 680 880"),
                 w, w > 150 ? Colour(0x5E7F7C) : water, opacity);
    // The same course as above, shifted sideways for three ripples. At -42, 0 and 40 they stay
    // inside the water, which reaches 71 to either side. A change to one course has to be made in
    // both.
    for (double dx : {-42., 0., 40.})
        c.stroke(path("M", 586 + dx, -140, "C", 570 + dx, -80, 600 + dx, -40, 606 + dx, -10, "C", 560 + dx,
                      120, 690 + dx, 250, 640 + dx, 370, "S", 600 + dx, 600, 650 + dx, 730, "S", 690 + dx,
                      840, 680 + dx, 880),
                 1.5, 0x6E8F8A, .5, {60 + dx / 3, 40, 20, 80 - dx / 2});

    constexpr double files[] = {40, 148, 256, 364, 472}, firstRank = 104, rank = 58;
    const Colour line = 0x5A3F26;
    Shape board;
    // The second pass reflects x about 640: files 40 to 472 become 1240 to 808, and the gap from
    // 472 to 808 is left for the river.
    for (bool mirrored : {false, true}) {
        auto at = [&](double x) { return mirrored ? 1280 - x : x; };
        for (double x : files) board.move(at(x), firstRank).line(at(x), firstRank + 8 * rank);
        for (int i = 0; i < 9; ++i)
            board.move(at(40), firstRank + i * rank).line(at(472), firstRank + i * rank);
        // The palace diagonals span two files and two ranks, from 40 to 256 and from y 278 to 394.
        board.move(at(40), firstRank + 3 * rank).line(at(256), firstRank + 5 * rank);
        board.move(at(40), firstRank + 5 * rank).line(at(256), firstRank + 3 * rank);
        // Mirrored, the file at 40 is the right edge, hence the minimum. The frame stands 7
        // outside the grid: 432 + 14 wide and 464 + 14 high.
        c.stroke(rect(std::min(at(40), at(472)) - 7, firstRank - 7, 446, 478, 2), 2.6, line, .40);
    }
    // Both halves were collected in one shape, so the grid goes down as a single stroke over the
    // frames.
    c.stroke(board, 1.5, line, .34);
    // Has to come before the characters, which are the traditional words for the river on a
    // xiangqi board.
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
    // Returns before the corners are darkened, since this layer must stay clear over the far town.
    if (name == "town-near") return townNear();
    // A campaign's number is the last character of its name, so "campaign3" gives 3. An unknown
    // name throws before anything is drawn.
    Canvas c = name == "town-far"             ? townFar()
               : name == "login"              ? login()
               : name == "loading"            ? loading()
               : name == "blossoms"           ? blossoms()
               : name.starts_with("campaign") ? campaign(name.back() - '0')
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
    // Numbers past the sixth start over: 7 looks like 1.
    const Season& season = seasons[(number - 1) % std::size(seasons)];
    Canvas c = battlefield(season.land, season.water);
    darkenCorners(c, season.dark);
    return c;
}
