/*
 * Paints the landscape of a map: paper ground, rivers, roads, hills, clouds, a bridge, a
 * blossoming branch, buildings on round plinths and the floors of a pagoda. The small helpers at
 * the top each draw one part or landmark, and building() picks among them by name after laying the
 * plinth. Nothing is kept between calls; depth comes from the order of drawing alone, back to
 * front and mostly from the ground up. Unknown names of tiles or buildings end in an exception.
 */
#include "Country.h"

#include <random>
#include <stdexcept>

using namespace colours;

namespace {

constexpr Colour roofLine = 0x221813, beam = 0x3A281B;

struct Tiles {
    Colour light, dark;
};

Tiles tilesOf(const std::string& name) {
    if (name == "slate") return {0x5A665F, 0x2C3632};
    if (name == "red") return {0xB4493A, 0x6E2319};
    if (name == "jade") return {0x5F8C78, 0x2F5446};
    throw std::runtime_error("no such tiles: " + name);
}

// x, y: the middle of the eaves.
void roof(Canvas& c, double x, double y, double w, double h, const Tiles& tiles, double lift = 9) {
    const double t = w * .30;
    const Shape shape = path("M", x - w / 2, y - lift, "Q", x - w * .32, y - 2, x - t, y - h, "H", x + t, "Q",
                             x + w * .32, y - 2, x + w / 2, y - lift, "Q", x + w * .42, y + 3, x + w * .36,
                             y + 3, "H", x - w * .36, "Q", x - w * .42, y + 3, x - w / 2, y - lift, "Z");
    c.fill(shape, down({tiles.light, tiles.dark}));
    c.stroke(shape, 1.4, roofLine);
    // One row per 13 units but at least 5: a width of 122 gives 9 rows and thus 8 lines between
    // them.
    const int rows = std::max(5, int(w / 13));
    for (int i = 1; i < rows; ++i) {
        // Runs evenly between -1 and 1 without touching either. The line starts at f * .30 of the
        // width on the ridge and ends at f * .41 on the eaves, so the rows fan out.
        const double f = double(i) / rows * 2 - 1;
        c.stroke(path("M", x + f * t, y - h + 2, "Q", x + f * t * 1.04, y - h * .45, x + f * w * .41, y + 1),
                 1, 0xF0E2C0, .17);
    }
    c.fill(rect(x - t - 4, y - h - 4, 2 * t + 8, 6, 3), ink);
    c.fill(rect(x - t - 2, y - h - 3.2, 2 * t + 4, 1.6, 1), 0xF0E2C0, .25);
}

// x, y: the middle of the foot.
void wall(Canvas& c, double x, double y, double w, double h) {
    c.fill(rect(x - w / 2, y - h, w, h), down({0xCDB586, 0xF0E0BA}));
    c.stroke(rect(x - w / 2, y - h, w, h), 1.2, beam);
    // Four posts of width 5, the first and last flush with the wall's ends. With w = 88 they are
    // 83 / 3 = 27.7 apart, and the last one covers 39 to 44 right of the middle.
    for (int i = 0; i < 4; ++i) c.fill(rect(x - w / 2 + i * (w - 5) / 3, y - h, 5, h), 0x8E2F22);
}

void door(Canvas& c, double x, double y, double w, double h) {
    c.fill(rect(x - w / 2, y - h, w, h, 1), deepLacquer);
}

void tent(Canvas& c, double x, double y, double scale, Colour cloth) {
    const double w = 52 * scale, h = 46 * scale;
    const Shape walls = rect(x - w * .42, y - h * .5, w * .84, h * .5);
    c.fill(walls, 0xEAD9B2);
    c.stroke(walls, 1.1, beam);
    c.fill(rect(x - 6 * scale, y - h * .36, 12 * scale, h * .36), deepLacquer);
    Shape top = path("M", x - w * .6, y - h * .44, "L", x, y - h * 1.15, "L", x + w * .6, y - h * .44);
    // Goes back from the right corner to the left in four scallops, each .30 of the width wide
    // with its control point in the middle: from .6 over .45 to .30, and so on to -.6. The control
    // points lie lower than the ends, so the cloth hangs down.
    for (double at : {.45, .15, -.15, -.45})
        top.quad(x + w * at, y - h * .3, x + w * (at - .15), y - h * .44);
    top.close();
    c.fill(top, cloth);
    c.stroke(top, 1.2, roofLine);
}

void flag(Canvas& c, double x, double y, double height, Colour cloth) {
    const Shape pole = rect(x - 3, y - height, 6, height, 2);
    c.fill(pole, 0x8E2F22);
    c.stroke(pole, 1, roofLine);
    // The banner starts at the middle of the pole and is drawn over it; the two slanted lines cut
    // a notch 5 deep into its free end.
    const Shape banner = path("M", x, y - height, "h18l-5 6 5 6h-18Z");
    c.fill(banner, cloth);
    c.stroke(banner, 1, roofLine);
}

void altar(Canvas& c, double x, double y) {
    constexpr double widths[] = {112, 84, 58}, heights[] = {14, 13, 12};
    for (int i = 0; i < 3; ++i) {
        // The steps rise by 13 from a foot at y + 6. The tops lie at y - 8, y - 20 and y - 32, so
        // no gap opens between them, and the disc above reaches down to y - 29, just into the top
        // step.
        const Shape step = rect(x - widths[i] / 2, y + 6 - i * 13 - heights[i], widths[i], heights[i], 2);
        c.fill(step, down({0xD8CBAC, 0xA2967C}));
        c.stroke(step, 1.1, beam);
    }
    c.fill(circle(x, y - 48, 19), down({0x86AE9A, 0x3F6B59}));
    c.stroke(circle(x, y - 48, 19), 1.4, roofLine);
    c.stroke(circle(x, y - 48, 13), 1.4, 0xE9F0E0, .6);
    flag(c, x - 48, y, 46, jade);
    flag(c, x + 48, y, 46, vermilion);
}

void chest(Canvas& c, double x, double y) {
    const Shape box = rect(x - 34, y - 30, 68, 36, 4);
    c.fill(box, down({0xA8462F, 0x6E2319}));
    c.stroke(box, 1.4, roofLine);
    const Shape lid = path("M", x - 34, y - 28, "q0 -26 34 -26t34 26Z");
    c.fill(lid, down({0xC4604A, 0x8E2F22}));
    c.stroke(lid, 1.4, roofLine);
    for (const Shape& metal : {rect(x - 34, y - 31, 68, 6, 1), rect(x - 8, y - 34, 16, 18, 3)}) {
        c.fill(metal, gold);
        c.stroke(metal, 1, 0x5E391B);
    }
    c.fill(circle(x, y - 25, 3), deepLacquer);
}

// A notice board under a little roof.
void board(Canvas& c, double x, double y, const Tiles& tiles) {
    for (double dx : {-36., 36.}) c.fill(rect(x + dx - 3, y - 52, 6, 58), 0x8E2F22);
    const Shape sheetOnIt = rect(x - 36, y - 44, 72, 34, 2);
    c.fill(sheetOnIt, down({lightPaper, 0xDCC794}));
    c.stroke(sheetOnIt, 1.3, beam);
    printed(c, U'榜', x - 20, y - 27, 22, 0xA3281B, .6);
    // The last line of writing is shorter, 20 instead of 32, like the end of a paragraph.
    for (int i = 0; i < 4; ++i)
        c.stroke(path("M", x - 4, y - 37 + i * 7, "h", i == 3 ? 20 : 32), 1.5, softInk, .7);
    // Drawn last, because the posts reach up to y - 52 and their ends must vanish under the eaves.
    roof(c, x, y - 50, 104, 20, tiles, 7);
}

void stele(Canvas& c, double x, double y) {
    const Shape foot = rect(x - 32, y - 8, 64, 14, 3), stone = rect(x - 21, y - 70, 42, 64, 9);
    // The stone ends at y - 6 and the foot begins at y - 8, so the foot has to come second to
    // cover the joint.
    for (const Shape& part : {stone, foot}) {
        c.fill(part, down({0xB4A98F, 0x7E7663}));
        c.stroke(part, 1.3, beam);
    }
    for (auto [letter, dy] : {std::pair(U'英', -52.), std::pair(U'雄', -27.)})
        printed(c, letter, x, y + dy, 21, 0x3A281B, .4);
}

// A jar with drawing lots.
void lots(Canvas& c, double x, double y) {
    for (int i = -3; i <= 3; ++i) {
        // Built around the origin, turned there and then moved; moving first would swing the
        // sticks away from the jar. They lean from -24 to 24 degrees, and the outer ones start up
        // to 9 lower, which rounds the fan.
        const Shape stick = rect(-3, -74 + std::abs(i) * 3, 6, 50, 2).rotated(i * 8).moved(x, y - 4);
        // Colours alternate; for negative odd i the remainder is -1, which counts as true as well.
        c.fill(stick, i % 2 ? Colour(0xE9C790) : Colour(0xF3E0B4));
        c.stroke(stick, 1, beam);
        c.fill(rect(-3, -74 + std::abs(i) * 3, 6, 8, 2).rotated(i * 8).moved(x, y - 4), vermilion);
    }
    // Comes after the sticks and hides their lower ends.
    const Shape jar =
        path("M", x - 25, y - 38, "H", x + 25, "L", x + 20, y + 3, "Q", x, y + 10, x - 20, y + 3, "Z");
    c.fill(jar, across({0x8E2F22, 0xC4604A, 0x7A241A}));
    c.stroke(jar, 1.4, roofLine);
    c.fill(rect(x - 26, y - 40, 52, 6, 2), gold);
    printed(c, U'籤', x, y - 16, 24, 0xF8E3BF, .3);
}

void spring(Canvas& c, double x, double y) {
    for (auto [dx, dy, r] :
         {std::tuple(-36., -4., 13.), std::tuple(36., -5., 12.), std::tuple(-18., -16., 14.),
          std::tuple(17., -18., 16.), std::tuple(0., -22., 13.)}) {
        c.fill(ellipse(x + dx, y + dy, r, r * .8), down({0xB4A98F, 0x7E7663}));
        c.stroke(ellipse(x + dx, y + dy, r, r * .8), 1.2, beam);
    }
    // The water lies over the lower parts of the stones, so that they seem to stand around it.
    c.fill(ellipse(x, y - 2, 38, 12), down({0xC6D8CC, 0x6E9A92}));
    c.stroke(ellipse(x, y - 2, 38, 12), 1.3, 0x3F5E59);
    for (double r : {.4, .7}) c.stroke(ellipse(x, y - 2, 38 * r, 12 * r), 1, lightPaper, .7);
    c.stroke(path("M", x - 6, y - 4, "q2 -30 -10 -38M", x, y - 4, "v-44M", x + 6, y - 4, "q-2 -30 10 -38"), 3,
             0x8FB5AC, .9);
}

void blossom(Canvas& c, double x, double y, double scale, double turn) {
    const auto place = c.at(x, y, scale);
    for (int i = 0; i < 5; ++i) {
        // Five petals, 72 degrees apart, close the circle; turn rotates the whole flower so that
        // neighbours don't look alike.
        const Shape petal = ellipse(0, -7, 5.2, 6.6).rotated(i * 72 + turn);
        c.fill(petal, down({0xE9B4A0, 0xCF6F5C}));
        c.stroke(petal, .7, 0x9C4436);
    }
    c.fill(circle(0, 0, 2.4), deepVermilion);
}

}  // namespace

void paperLand(Canvas& c, const LandLook& look) {
    const Shape all = rect(0, 0, c.width(), c.height());
    c.fill(all, glow({{0, lightPaper}, {.55, look.tone}, {1, oldPaper}}, .5, .45, .8));
    c.texture(all, textures::mapBlots);
    c.texture(all, textures::mapFibres);
    // A grid of 0 or less means no lines. The return also guards the loops below, which would not
    // end with a step of 0.
    if (look.grid <= 0) return;
    // Both directions go into one shape and one stroke, so the crossings don't get darker than the
    // lines.
    Shape lines;
    for (double x = look.gridX; x < c.width(); x += look.grid) lines.move(x, 0).line(x, c.height());
    for (double y = look.gridY; y < c.height(); y += look.grid) lines.move(0, y).line(c.width(), y);
    c.stroke(lines, 1, 0x5A3F26, look.gridOpacity);
}

// Clear up to .55 * .75 = .41 of the picture's size from the middle. A corner is .707 away, which
// is .943 of the radius and so gets about .87 of the strength.
void darkenCorners(Canvas& c, double strength) {
    const Colour dark = 0x4A2E14;
    c.fill(rect(0, 0, c.width(), c.height()),
           glow({{.55, dark.fade(0)}, {1, dark.fade(strength)}}, .5, .5, .75));
}

void river(Canvas& c, const Shape& course, double width) {
    // The wider stroke goes underneath and leaves a bank of 2.5 on each side of the water.
    c.stroke(course, width + 5, 0x5E7F7C, .30);
    c.stroke(course, width, 0xA9BCA9, .85);
    c.stroke(course, 1.2, 0x6E8F8A, .45, {46, 30, 18, 60});
}

// The canvas uses round caps, which add 1.5 at both ends of a dash: marks 5 long with gaps of 6.
void road(Canvas& c, const Shape& course) { c.stroke(course, 3, 0x8A5A30, .8, {2, 9}); }

// Five overlapping tongues, wash fading down, one brush edge.
void hills(Canvas& c, double x, double y, double width, double height, int seed) {
    constexpr double offsets[] = {-.30, .30, 0, -.14, .17}, sizes[] = {.62, .70, 1, .46, .40};
    // Seeded from the argument, so the same hills come out each time the map is drawn.
    std::minstd_rand random(unsigned(seed * 7919 + 1));
    const Colour cover = 0xE6D6B2, brush = 0x2A2A22;
    for (int k = 0; k < 5; ++k) {
        // Smaller tongues are lower but not narrower in proportion: with width 200, size 1 gives
        // 100 and size .40 still gives 80.8.
        const double a = width * (.34 + .16 * sizes[k]), h = height * sizes[k];
        const double px = x + offsets[k] * width, py = y + k * h * .018;
        // Shifts the peak by at most .08 of the tongue's width to either side.
        const double lean = (double(random() % 1000) / 1000 - .5) * a * .16;
        const Shape edge = path("M", px - a / 2, py, "C", px - a * .30, py - h * .28, px - a * .17 + lean,
                                py - h * .98, px + lean, py - h, "C", px + a * .15 + lean, py - h,
                                px + a * .26, py - h * .3, px + a / 2, py);
        // The wash below is translucent. This opaque layer hides the tongues behind it and itself
        // fades at the foot, so that the hill melts into the paper.
        c.fill(edge, down({cover, cover, cover.fade(0)}));
        c.fill(edge, down({{0x41504A, .62}, {0x5C6A5C, .22}, {0x5C6A5C, 0}}));
        c.stroke(edge, 1.8, down({brush.fade(.75), brush.fade(.45), brush.fade(0)}));
        for (double q : {.1, .22})
            c.stroke(path("M", px + lean + a * q * .4, py - h * (.92 - q * .3), "q", a * .04, h * .16,
                          a * .09, h * .30),
                     1.1, brush, .38);
    }
}

void cloud(Canvas& c, double x, double y, double scale, double opacity) {
    // The group must enclose the placing: the scopes end in reverse order, and the finished cloud
    // is then laid down once with its opacity. Fading bar by bar would show the overlaps.
    const auto fading = c.faded(opacity);
    const auto place = c.at(x, y, scale);
    constexpr double parts[3][3] = {{8, -15, 70}, {-6, 0, 150}, {34, 14, 104}};
    for (auto [dx, dy, w] : parts) {
        c.fill(rect(dx - w / 2, dy - 8, w, 16, 8), 0xF7EFDC);
        c.stroke(rect(dx - w / 2, dy - 8, w, 16, 8), 2, 0xA98F63);
    }
    // Runs after all outlines are drawn and covers their inner halves with bars 1 unit smaller.
    // The second and third bar then meet at y = 7 and their seam vanishes; between the first and
    // second a line of 1 unit remains.
    for (auto [dx, dy, w] : parts) c.fill(rect(dx - w / 2 + 1, dy - 7, w - 2, 14, 7), 0xF7EFDC);
}

void bridge(Canvas& c, double x, double y) {
    const auto place = c.at(x, y);
    const Shape deck("M-31 9Q0 -9 31 9V-3Q0 -21 -31 -3Z");
    c.fill(deck, 0xC99A60);
    c.stroke(deck, 1.2, beam);
    c.stroke(Shape("M-31 9Q0 -9 31 9"), 3, deepVermilion);
    c.stroke(Shape("M-31 -4Q0 -22 31 -4"), 3, 0xA3281B);
}

// Does no placing of its own. The coordinates run from -190 to 330, so the matrix in force at the
// call decides where the branch enters the picture.
void blossomBranch(Canvas& c) {
    c.stroke(
        Shape("M-10 30C60 36 110 60 170 56S270 76 330 64M96 51C120 30 150 20 188 14M210 62C236 84 250 96 262 "
              "120M40 34C56 60 60 84 84 104"),
        5.5, 0x3A2A20);
    c.stroke(Shape("M-10 26C60 32 110 56 170 52"), 8, 0x3A2A20);
    // Where there is more room to the left it comes from beyond the edge.
    c.stroke(Shape("M-190 -16C-130 -14 -70 18 -10 27S40 30 60 34"), 10, 0x3A2A20);
    c.stroke(Shape("M-120 -6C-96 26 -84 44 -78 72M-84 6C-60 -12 -40 -20 -14 -22"), 5, 0x3A2A20);
    constexpr double flowers[][4] = {
        {188, 14, 1.5, 10},  {160, 24, 1.1, 40}, {330, 64, 1.3, 0},   {296, 72, 1, 20},
        {262, 120, 1.4, 30}, {238, 88, 1, 5},    {84, 104, 1.3, 50},  {58, 70, 1, 12},
        {128, 38, 1.2, 60},  {214, 58, 1.5, 25}, {140, 62, 1.1, 44},  {18, 24, 1.4, 15},
        {-78, 72, 1.4, 35},  {-14, -22, 1.2, 8}, {-104, 18, 1.1, 52}, {-56, 12, 1.3, 25}};
    for (auto [x, y, scale, turn] : flowers) blossom(c, x, y, scale, turn);
}

// Follows the outline of the plinth's top; the narrower stroke leaves 1 unit of ink on both sides
// of the gold.
void baseRing(Canvas& c, double x, double y) {
    c.stroke(ellipse(x, y, 80, 27), 5, ink);
    c.stroke(ellipse(x, y, 80, 27), 3, 0xF0C35A);
}

void plinth(Canvas& c, double x, double y, double grain) {
    c.blurred(ellipse(x + 4, y + 17, 84, 28), 5, shadow, .38);
    // The same ellipse 9 lower makes the side of the plinth; the top then covers most of it.
    c.fill(ellipse(x, y + 9, 80, 27), down({0x9A6434, 0x5E391B}));
    c.fill(ellipse(x, y, 80, 27), down({0xE9C790, 0xCF9F62}));
    c.texture(ellipse(x, y, 79, 26), textures::grain, grain);
    c.stroke(ellipse(x, y, 68, 21), 1.8, 0xA3281B, .75);
}

void building(Canvas& c, double x, double y, const std::string& kind, const std::string& tileName,
              bool pressed) {
    // Looked up before anything is drawn, so the tile name must be a known one even for kinds that
    // have no roof.
    const Tiles tiles = tilesOf(tileName);
    // The lengths of both names choose the grain: "hall" with "slate" gives 4 * 5 + 5 = 25. Equal
    // buildings thus look equal each time.
    plinth(c, x, y, double(kind.size() * 5 + tileName.size()));
    // Lies on the plinth but under the building, which may cover the back of the ring.
    if (pressed) baseRing(c, x, y);

    if (kind == "hall") {
        wall(c, x, y + 6, 88, 34);
        door(c, x, y + 6, 26, 24);
        roof(c, x, y - 26, 122, 32, tiles);
    } else if (kind == "house") {
        wall(c, x, y + 6, 84, 30);
        door(c, x, y + 6, 26, 22);
        roof(c, x, y - 22, 118, 20, tiles);
        // The upper storey stands at y - 40, 2 below the ridge line of the lower roof at y - 42,
        // and so covers its middle.
        wall(c, x, y - 40, 58, 18);
        roof(c, x, y - 56, 92, 28, tiles);
    } else if (kind == "tower") {
        constexpr double widths[] = {62, 52, 43, 34};
        for (int i = 0; i < 4; ++i) {
            // Storeys are 30 apart. A lower roof's ridge is at foot - 32, so the next wall, drawn
            // later, overlaps it by 2. The top roof has nothing above it and is twice as high.
            const double foot = y + 6 - i * 30;
            wall(c, x, foot, widths[i], 22);
            if (i == 0) door(c, x, foot, 16, 17);
            roof(c, x, foot - 19, widths[i] + 32, i < 3 ? 13 : 26, tiles, 7);
        }
    } else if (kind == "gate") {
        const Shape stones = rect(x - 58, y - 34, 116, 40, 2);
        c.fill(stones, down({0x8C8371, 0xB4A98F}));
        c.stroke(stones, 1.2, beam);
        for (int i = 1; i < 4; ++i) c.stroke(path("M", x - 58, y - 34 + i * 10, "h116"), 1, beam, .3);
        // A half circle of radius 15 spans the opening of 30; its top at y - 29 stays below the
        // upper edge of the stones at y - 34.
        c.fill(path("M", x - 15, y + 6, "v-20a15 15 0 0 1 30 0v20Z"), deepLacquer);
        wall(c, x, y - 34, 74, 18);
        roof(c, x, y - 50, 108, 28, tiles);
    } else if (kind == "tents") {
        // The two smaller tents come first, so that the large one in the middle stands in front of
        // them.
        tent(c, x - 34, y + 6.8, .8, jade);
        tent(c, x + 34, y + 6.8, .8, 0xB07A3A);
        tent(c, x, y + 8, 1, vermilion);
    } else if (kind == "camp") {
        tent(c, x + 14, y + 6, 1.15, tiles.light);
        flag(c, x - 40, y + 4, 64, vermilion);
    } else if (kind == "altar") {
        altar(c, x, y);
    } else if (kind == "chest") {
        chest(c, x, y);
    } else if (kind == "board") {
        board(c, x, y, tiles);
    } else if (kind == "stele") {
        stele(c, x, y);
    } else if (kind == "lots") {
        lots(c, x, y);
    } else if (kind == "spring") {
        spring(c, x, y);
    } else {
        throw std::runtime_error("no such building: " + kind);
    }
}

// Fills the whole canvas with one floor and derives its sizes from the canvas, with the eaves at a
// quarter of the height. The wall starts 10 above the eaves, to be covered by the roof.
void pagodaFloor(Canvas& c, const std::string& tileName) {
    const double w = c.width(), h = c.height(), x = w / 2, eaves = h * .25;
    const double wallWidth = w * .68, post = 20, left = x - wallWidth / 2;
    const Shape plaster = rect(left, eaves - 10, wallWidth, h - eaves + 10);
    c.fill(plaster, down({0xB89E6E, 0xEAD9B2, 0xF0E0BA}));
    c.stroke(plaster, 2, beam);
    for (int i = 0; i < 4; ++i) {
        // Spaced so that the outer pillars end flush with the wall: 300 wide, the wall is 204 and
        // the pillars stand 184 / 3 = 61.3 apart.
        const Shape pillar = rect(left + i * (wallWidth - post) / 3, eaves - 10, post, h - eaves + 10);
        c.fill(pillar, across({0x7E2119, 0xB0402F, 0x6E1D15}));
        c.stroke(pillar, 1.2, beam);
    }
    const Shape lintel = rect(left, eaves, wallWidth, 18);
    c.fill(lintel, down({0x5E1A13, 0x8E2F22}));
    c.fill(rect(left, eaves + 14, wallWidth, 2), gold);

    // The gallery stands out over the roof below.
    const double rail = w * .74, top = h - 52;
    // Fifteen bars need 14 gaps; taking off the bar's width of 6 makes the last one end with the
    // rail. They reach down to h - 12, and the deck, which starts at h - 14, covers their ends.
    for (int i = 0; i <= 14; ++i) c.fill(rect(x - rail / 2 + i * (rail - 6) / 14, top, 6, 40), 0x8E2F22);
    for (double y : {top, top + 18}) {
        c.fill(rect(x - rail / 2 - 4, y, rail + 8, 7, 2), 0xA3382A);
        c.stroke(rect(x - rail / 2 - 4, y, rail + 8, 7, 2), 1, beam);
    }
    const Shape deck = rect(x - rail / 2 - 10, h - 14, rail + 20, 14, 2);
    c.fill(deck, down({0xC99A60, 0x8A5A30}));
    c.stroke(deck, 1.4, roofLine);

    // Comes last to cover the upper ends of wall, pillars and lintel. A height of eaves - 5 puts
    // the ridge at 5, and its cap, 4 higher, still fits below the canvas's top edge.
    roof(c, x, eaves, w - 10, eaves - 5, tilesOf(tileName), 16);
}
