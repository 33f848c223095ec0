#include "Catalogue.h"

#include "drawing/Country.h"
#include "drawing/Furniture.h"
#include "drawing/Scenes.h"
#include "drawing/Strokes.h"
#include "drawing/Wares.h"
#include "Words.h"

#include <algorithm>
#include <map>
#include <stdexcept>

using namespace colours;

namespace {

// Around every button, piece and board, for its side and shadow.
constexpr double room = 8;

template <class Value>
Value choice(const std::string& word, std::initializer_list<std::pair<const char*, Value>> options) {
    for (const auto& [name, value] : options)
        if (word == name) return value;
    throw std::runtime_error("unknown word: " + word);
}

Rank rankOf(Words& words) {
    return choice<Rank>(words.word("rank", "plain"), {{"main", Rank::Main}, {"plain", Rank::Plain}});
}

State stateOf(Words& words) {
    return choice<State>(
        words.word("state", "normal"),
        {{"normal", State::Normal}, {"pressed", State::Pressed}, {"disabled", State::Disabled}});
}

Colour colourOf(Words& words) {
    const std::string word = words.word("colour");
    if (word.starts_with('q')) return quality[std::stoi(word.substr(1))].shade(-.25);
    return choice<Colour>(word, {{"ink", ink},
                                 {"soft", softInk},
                                 {"red", vermilion},
                                 {"jade", jade},
                                 {"gold", 0xE3B765},
                                 {"water", 0x4F8794},
                                 {"fire", 0xC2432E},
                                 {"stone", 0x9C927E},
                                 {"light", onLacquer},
                                 {"pale", 0xFFF4DC}});
}

char32_t characterOf(Words& words) { return characters(words.word("character")).front(); }

// Troops also go by the number that tables give them.
char32_t troopOf(Words& words) {
    const char32_t letter = characterOf(words);
    return letter >= U'1' && letter <= U'5' ? U"盾弩刀謀砲"[letter - U'1'] : letter;
}

// The character on the piece of a general: the last of the name, but lords go by their house.
char32_t faceOf(Words& words) {
    const std::string name = words.word("name");
    for (const char* lord :
         {"劉備", "關羽", "張飛", "趙雲", "曹操", "呂布", "許褚", "貂蟬", "袁紹", "袁術", "孟獲", "紀靈"})
        if (name == lord) return characters(name).front();
    return characters(name).back();
}

// What a thing is stands last in its name; numbers and marks after that say nothing.
char32_t thingOf(const std::string& name) {
    const auto letters = characters(name);
    const auto last =
        std::find_if(letters.rbegin(), letters.rend(), [](char32_t c) { return c >= 0x4E00 && c < 0xA000; });
    return last == letters.rend() ? letters.front() : *last;
}

Side sideOf(Words& words) {
    return choice<Side>(words.word("side", "own"), {{"own", Side::Own}, {"other", Side::Other}});
}

Canvas generalPiece(Words& words) {
    const double diameter = words.number("diameter");
    const char32_t character = faceOf(words);
    const Side side = sideOf(words);
    Canvas c(diameter * 1.16, diameter * 1.3);
    piece(c, c.width() / 2, diameter * .56, diameter, character, side);
    return c;
}

// Screens cut 10 off the edges of a head, so nothing stands there.
Canvas head(Words& words) {
    const char32_t character = faceOf(words);
    Canvas c(104, 104);
    piece(c, 52, 48, 76, character, sideOf(words));
    return c;
}

Canvas itemPicture(Words& words) {
    // Tables name the kind by number: equipment, gem, material, and four kinds that are used up.
    const Ware kind = choice<Ware>(words.word("kind"), {{"plaque", Ware::Plaque},
                                                        {"seal", Ware::Seal},
                                                        {"coin", Ware::Coin},
                                                        {"1", Ware::Plaque},
                                                        {"2", Ware::Seal},
                                                        {"3", Ware::Seal},
                                                        {"4", Ware::Coin},
                                                        {"5", Ware::Coin},
                                                        {"6", Ware::Coin}});
    Canvas c(88, 88);
    ware(c, 44, 42, 74, kind, thingOf(words.rest()));
    return c;
}

Canvas cellPicture(Words& words) {
    const double size = words.number("size");
    const std::string kind = words.word("quality");
    Canvas c(size + 6, size + 6);
    if (kind == "empty" || kind == "locked")
        emptyCell(c, 3, 3, size, kind == "locked");
    else if (kind == "soul")
        soulCell(c, 3, 3, size);
    else
        cell(c, 3, 3, size, std::stoi(kind));
    return c;
}

Canvas buttonPicture(Words& words) {
    const double width = words.number("width"), height = 62;
    const Rank rank = rankOf(words);
    const State state = stateOf(words);
    Canvas c(width + 2 * room, height + 2 * room);
    button(c, room, room, width, height, rank, state);
    const std::string title = words.rest();
    if (!title.empty())
        write(c, title, c.width() / 2, room + buttonSink(state) + height / 2 + 28 * .36, 28,
              buttonText(rank, state), Align::Centre, .4, 2);
    return c;
}

Canvas roundPicture(Words& words) {
    const double diameter = words.number("diameter");
    const std::string sign = words.word("sign");
    const Rank rank = rankOf(words);
    const State state = stateOf(words);
    Canvas c(diameter + 2 * room, diameter + 2 * room);
    roundButton(c, c.width() / 2, c.height() / 2, diameter, sign, rank, state);
    return c;
}

Canvas tabletPicture(Words& words) {
    const std::string name = words.word("name");
    const bool red = choice<bool>(words.word("colour", "wood"), {{"red", true}, {"wood", false}});
    const bool pressed = stateOf(words) == State::Pressed;
    Canvas c(78, 118);
    tablet(c, 39, 14, name == "-" ? "" : name, red, pressed);
    return c;
}

Canvas tabPicture(Words& words) {
    const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
    const auto name = characters(words.rest());
    const double width = on ? 72 : 62, height = 124;
    Canvas c(width + 6, 136);
    tab(c, 0, 4, width, height, on);
    for (size_t i = 0; i < name.size(); ++i)
        printed(c, name[i], width / 2 + 1, 4 + height / 2 + (double(i) - (double(name.size()) - 1) / 2) * 34,
                28, on ? Colour(0xFBEBCB) : Colour(0x4E3C2C), .4);
    return c;
}

Canvas textPicture(Words& words) {
    const double size = words.number("size");
    const Colour colour = colourOf(words);
    const std::string line = words.rest();
    const bool heading = size >= 34;
    const double halo = 2, spacing = heading ? size * .08 : 0;
    Canvas c(textWidth(line, size, spacing) + 2 * halo + 2, size * 1.3);
    const Shape shape = text(line, c.width() / 2, size, size, Align::Centre, spacing);
    const bool dark = colour.r + colour.g + colour.b < 1.9;
    c.stroke(shape, 2 * halo, dark ? lightPaper : ink, dark ? .7 : .85);
    c.fill(shape, colour);
    c.stroke(shape, heading ? 1 : .4, colour);
    return c;
}

Canvas scrollPicture(Words& words) {
    const double width = words.number("width"), height = words.number("height");
    Canvas c(width + 2 * room, height + 2 * room);
    scroll(c, room, room, width, height);
    return c;
}

Canvas buildingPicture(Words& words) {
    const std::string kind = words.word("kind"), tiles = words.word("tiles", "slate");
    const State state = stateOf(words);
    const double scale = words.number("scale", 1);
    Canvas c(180 * scale, (kind == "tower" ? 190 : 150) * scale);
    const auto fading = c.faded(state == State::Disabled ? .45 : 1);
    const auto place = c.at(c.width() / 2, c.height() - 50 * scale, scale);
    building(c, 0, 0, kind, tiles, state == State::Pressed);
    return c;
}

// Words that appear for a moment: on a brush stroke that fades out to both sides.
Canvas banner(Words& words) {
    const double size = words.number("size");
    const std::string line = words.rest();
    const double width = textWidth(line, size, size * .2), height = size * 1.5;
    Canvas c(width + size * 3, height);
    const Colour red = 0x952A1D;
    c.fill(rect(0, 0, c.width(), height),
           across({red.fade(0), red.fade(.95), red, red.fade(.95), red.fade(0)}));
    c.stroke(path("M", size, 3, "H", c.width() - size, "M", size, height - 3, "H", c.width() - size), 1.4,
             0xF3C9A0, .6);
    write(c, line, c.width() / 2, height / 2 + size * .36, size, 0xFBEBCB, Align::Centre, 1, size * .2);
    return c;
}

// Pressed onto paper: a frame and its words in one colour.
Canvas stamp(Words& words) {
    const double size = words.number("size");
    const Colour colour = colourOf(words);
    const std::string line = words.rest();
    const double width = textWidth(line, size, size * .1), inset = size * .28;
    Canvas c(width + 2 * inset + 12, size * 1.1 + 2 * inset + 12);
    const double w = c.width() - 12, h = c.height() - 12, frame = std::max(2.5, size * .07);
    const auto fading = c.faded(.94);
    c.carve(text(line, c.width() / 2, c.height() / 2 + size * .36, size, Align::Centre, size * .1),
            size * .035, colour, size * .012, .25);
    c.stroke(rect(6 + frame / 2, 6 + frame / 2, w - frame, h - frame, size * .12), frame, colour);
    return c;
}

// As many marks as a general has ranks.
Canvas marks(Words& words) {
    const int count = int(words.number("count"));
    Canvas c(count * 20 + 2, 22);
    for (int i = 0; i < count; ++i) {
        const Shape mark = path("M", 11 + i * 20, 2, "l8 9l-8 9l-8 -9Z");
        c.fill(mark, down({0xE8604A, 0xA02E20}));
        c.stroke(mark, 1.4, 0xF3D287);
    }
    return c;
}

// A wash of ink in a quality's colour, to stand behind a piece.
Canvas halo(Words& words) {
    const double diameter = words.number("diameter");
    const Colour colour = quality[int(words.number("quality"))];
    Canvas c(diameter, diameter);
    const double r = diameter / 2;
    c.fill(circle(r, r, r), glow({{0, colour.fade(.75)}, {.6, colour.fade(.6)}, {1, colour.fade(0)}}));
    for (double ring : {.74, .82})
        c.stroke(circle(r, r, r * ring), ring < .8 ? 4 : 1.5, colour.shade(-.2), .55);
    return c;
}

// Where gear of a kind goes, while there is none.
Canvas ghost(Words& words) {
    const char32_t character = characterOf(words);
    Canvas c(88, 88);
    printed(c, character, 44, 44, 50, 0x6A5746, .6);
    Canvas faint(88, 88);
    const auto fading = faint.faded(.4);
    faint.draw(c, 0, 0);
    return faint;
}

// A strip of 0 to 9 in cells of one size, for labels that show digits; sign: a tile with + or -.
Canvas numberTiles(Words& words) {
    struct Look {
        Colour light, dark;
        double width, height, size;
    };
    const Look look = choice<Look>(words.word("colour"), {{"loss", {0x5A3A30, 0x24110E, 25, 35, 31}},
                                                          {"skill", {0xC94C3A, 0x7E2119, 30, 40, 36}},
                                                          {"heal", {0x5F8C78, 0x2F5446, 25, 35, 31}}});
    const std::string glyphs = words.word("glyphs");
    const auto letters = characters(glyphs);
    Canvas c(double(letters.size()) * look.width, look.height);
    for (size_t i = 0; i < letters.size(); ++i) {
        const double x = double(i) * look.width, w = look.width - 1, h = look.height - 1;
        c.fill(rect(x + .5, 0, w, h, 5), look.dark);
        c.fill(rect(x + .5, 0, w, h - 3, 5), down({look.light, look.dark}));
        c.stroke(rect(x + 1.5, 1, w - 2, h - 5, 4), 1, 0xFBEBCB, .45);
        const double cx = x + look.width / 2, cy = (h - 3) / 2;
        if (letters[i] == U'-' || letters[i] == U'+') {
            c.stroke(path("M", cx - 7, cy, "h14"), 4, 0xFFF4DC);
            if (letters[i] == U'+') c.stroke(path("M", cx, cy - 7, "v14"), 4, 0xFFF4DC);
        } else {
            printed(c, letters[i], cx, cy, look.size, 0xFFF4DC, .9);
        }
    }
    return c;
}

// Plain digits for labels that show numbers in pictures.
Canvas digitStrip(Words& words) {
    const double size = words.number("size");
    const Colour colour = colourOf(words);
    const auto letters = characters(words.word("glyphs"));
    const double step = std::ceil(size * .62);
    Canvas c(step * double(letters.size()), std::ceil(size * 1.1));
    const bool dark = colour.r + colour.g + colour.b < 1.9;
    for (size_t i = 0; i < letters.size(); ++i) {
        const Glyph& g = glyph(letters[i]);
        const Shape shape =
            g.outline.scaled(size, size).moved(step * (double(i) + .5) - g.centreX() * size, size * .91);
        c.stroke(shape, 3, dark ? lightPaper : ink, .8);
        c.fill(shape, colour);
        c.stroke(shape, .6, colour);
    }
    return c;
}

// Flies to the right.
Canvas missile(Words& words) {
    const std::string kind = words.word("kind");
    const double length = words.number("length");
    if (kind == "fire") {
        Canvas fire(length, length);
        const auto place = fire.at(0, length, 1, -90);
        fire.draw(brushStroke("flame", length, 0xC2432E), 0, 0);
        return fire;
    }
    Canvas c(length, kind == "stone" ? length : 14);
    const double y = c.height() / 2;
    if (kind == "stone") {
        c.fill(circle(y, y, y - 1.5), glow({{0, 0x8C8371}, {1, 0x2A201A}}, .4, .35, .7));
        c.stroke(circle(y, y, y - 1.5), 1.2, 0x160B08);
        return c;
    }
    c.stroke(path("M4", " ", y, "H", length - 8), 2.4, 0x5E391B);
    c.fill(
        path("M", length - 12, y - 4.5, "L", length, y, "L", length - 12, y + 4.5, "L", length - 9, y, "Z"),
        ink);
    for (int side : {-1, 1})
        c.fill(path("M1 ", y + side * 5, "L10 ", y, "L16 ", y, "L8 ", y + side * 5, "Z"), vermilion);
    return c;
}

Canvas discPicture(Words& words) {
    const double diameter = words.number("diameter");
    const char32_t character = characterOf(words);
    const DiscColours& look =
        choice<DiscColours>(words.word("colour", "wood"),
                            {{"wood", woodDisc}, {"jade", jadeDisc}, {"red", redDisc}, {"dark", darkDisc}});
    Canvas c(diameter + 4, diameter + 4);
    disc(c, c.width() / 2, c.height() / 2 - .5, diameter, character, look);
    return c;
}

// Parts that are one call each: width and height, then the drawing.
using Draw = void (*)(Canvas& c, double width, double height);
Canvas plain(Words& words, Draw draw, double margin = 0) {
    const double width = words.number("width"), height = words.number("height");
    Canvas c(width + 2 * margin, height + 2 * margin);
    const auto place = c.at(margin, margin);
    draw(c, width, height);
    return c;
}

using Recipe = Canvas (*)(Words& words);

const std::map<std::string, Recipe> recipes = {
    {"piece", generalPiece},
    {"head", head},
    {"soldier",
     [](Words& words) {
         const char32_t character = troopOf(words);
         Canvas c(50, 54);
         piece(c, 25, 24, 44, character, sideOf(words));
         return c;
     }},
    // The parts of a piece that moves: the disc, its shadow, the character.
    {"disc-body",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d + 4, d * 1.09 + 4);
         pieceBody(c, c.width() / 2, d / 2 + 2, d, sideOf(words), 5, false);
         return c;
     }},
    {"disc-shadow",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d * 1.24, d * .7);
         c.blurred(ellipse(c.width() / 2, c.height() / 2, d * .49, d * .20), d * .045, shadow, .42);
         return c;
     }},
    {"disc-face",
     [](Words& words) {
         const double d = words.number("diameter");
         const char32_t character = faceOf(words);
         Canvas c(d + 4, d + 4);
         pieceCharacter(c, c.width() / 2, d / 2 + 2, d, character, sideOf(words));
         return c;
     }},
    {"flag",
     [](Words& words) {
         const char32_t character = troopOf(words);
         const bool own = sideOf(words) == Side::Own;
         Canvas c(38, 34);
         const Shape cloth("M2 3Q14 -1 22 4Q28 7 36 4L29 17L36 30Q26 33 20 29Q12 26 2 30Z");
         c.fill(cloth, own ? down({0xC94C3A, 0x8A251A}) : down({0x5A4A3E, 0x2A201A}));
         c.stroke(cloth, 1.2, own ? Colour(0x5C1710) : Colour(0x160B08), .9);
         printed(c, character, 15.5, 16.5, 21, 0xF8E3BF, .5);
         return c;
     }},
    {"pole",
     [](Words& words) {
         const double height = words.number("height");
         Canvas c(8, height);
         c.fill(rect(2.5, 3, 3, height - 3, 1.5), across({0x8A5A30, 0x4A2C16}));
         c.fill(circle(4, 3.5, 3), 0xCFA550);
         return c;
     }},
    {"band-dark",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) {
             c.fill(rect(0, 0, w, h), down({deepLacquer.fade(0), deepLacquer.fade(.85), deepLacquer.fade(.85),
                                            deepLacquer.fade(0)}));
         });
     }},
    {"missile", missile},
    // Light on paper, without an edge.
    {"wash",
     [](Words& words) {
         const double size = words.number("size");
         const Colour colour = colourOf(words);
         Canvas c(size, size);
         c.fill(circle(size / 2, size / 2, size / 2),
                glow({{0, colour.fade(.95)}, {.55, colour.fade(.7)}, {1, colour.fade(0)}}));
         return c;
     }},
    // For bones that show something only now and then.
    {"blank", [](Words&) { return Canvas(2, 2); }},
    {"brush",
     [](Words& words) {
         const double size = words.number("size");
         const std::string kind = words.word("kind");
         return brushStroke(kind, size, colourOf(words));
     }},
    {"seal",
     [](Words& words) {
         const double size = words.number("size");
         const Colour colour = colourOf(words);
         const char32_t character = characterOf(words);
         Canvas c(size * 1.1, size * 1.1);
         const double middle = c.width() / 2;
         const Shape shape = centred(character, middle, middle, size * .9);
         const double thick = strokeFor(character, size);
         c.carve(shape, thick + size * .09, lightPaper, size * .012, .2);
         c.fill(shape, colour);
         if (thick > 0) c.stroke(shape, thick, colour);
         return c;
     }},
    {"banner", banner},
    {"stamp", stamp},
    {"marks", marks},
    {"halo", halo},
    {"ghost", ghost},
    {"item", itemPicture},
    {"cell", cellPicture},
    {"button", buttonPicture},
    {"round", roundPicture},
    {"tablet", tabletPicture},
    {"text", textPicture},
    {"scroll", scrollPicture},
    {"building", buildingPicture},
    {"tiles", numberTiles},
    {"digits", digitStrip},
    {"disc", discPicture},
    {"scene", [](Words& words) { return drawScene(words.word("scene")); }},
    {"coin",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d + 4, d + 4);
         coin(c, c.width() / 2, c.height() / 2 - 1, d);
         return c;
     }},
    {"ingot",
     [](Words& words) {
         const double d = words.number("size");
         Canvas c(d + 4, d + 4);
         ingot(c, c.width() / 2, c.height() / 2 - 1, d);
         return c;
     }},
    {"skill",
     [](Words& words) {
         const double d = words.number("diameter");
         const char32_t character = characterOf(words);
         Canvas c(d + 4, d + 12);
         skillSeal(c, c.width() / 2, d / 2 + 2, character, d / 2);
         return c;
     }},
    {"dot",
     [](Words&) {
         Canvas c(26, 26);
         redDot(c, 13, 12.5);
         return c;
     }},
    {"chosen",
     [](Words& words) {
         const double size = words.number("size");
         Canvas c(size + 20, size + 20);
         chosenRing(c, 10, 10, size);
         return c;
     }},
    {"check",
     [](Words& words) {
         const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
         Canvas c(48, 48);
         checkBox(c, 4, 6, 40, on);
         return c;
     }},
    {"tab", tabPicture},
    {"page",
     [](Words& words) {
         const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
         Canvas c(20, 20);
         c.fill(circle(10, 10, 8), on ? vermilion : Colour(0xC3AD7D));
         c.stroke(circle(10, 10, 8), 1.2, 0x5A3F26);
         return c;
     }},
    {"cooling",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d, d);
         c.fill(circle(d / 2, d / 2, d / 2), 0x160B08);
         return c;
     }},
    {"divider",
     [](Words& words) {
         const double width = words.number("width");
         const std::string line = words.rest();
         Canvas c(width, 44);
         write(c, line, width / 2, 31, 24, softInk, Align::Centre, 0, 4);
         titleLines(c, width / 2, 22, textWidth(line, 24, 4) + 40, width * .3);
         return c;
     }},
    {"leaf",
     [](Words& words) {
         const bool first = words.number("kind") < 2;
         Canvas c(28, 20);
         const Shape leaf("M2 12Q8 2 26 4Q22 16 10 17Q5 17 2 12Z");
         c.fill(leaf, first ? down({0xD9604A, 0x9C2A1D}) : down({0xE3B765, 0xA8722A}));
         c.stroke(Shape("M2 12Q12 10 26 4"), 1, 0x5A2A18, .6);
         return c;
     }},
    {"battlefield", [](Words& words) { return drawBattlefield(int(words.number("number"))); }},
    {"sheet",
     [](Words& words) { return plain(words, [](Canvas& c, double w, double h) { sheet(c, 0, 0, w, h); }); }},
    {"plate",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { namePlate(c, 0, 0, w, h - 3); });
     }},
    {"band",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { lacquerBand(c, 0, 0, w, h - 3, 8); });
     }},
    {"statusbar", [](Words& words) { return plain(words, statusBar); }},
    {"panel", [](Words& words) { return plain(words, groupPanel); }},
    {"row",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { listRow(c, w, h, false); });
     }},
    {"row-on",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { listRow(c, w, h, true); });
     }},
    {"line",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { c.fill(rect(0, 0, w, h), 0x8A6A3A, .5); });
     }},
    {"badge",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) {
             c.fill(rect(0, 0, w, h, 5), down({0xC95140, 0x9A2C1F}));
         });
     }},
    {"strip",
     [](Words& words) {
         return plain(words,
                      [](Canvas& c, double w, double h) { c.fill(rect(0, 0, w, h, h / 2), 0x2A1511, .74); });
     }},
    {"rail",
     [](Words& words) { return plain(words, [](Canvas& c, double w, double) { rail(c, 6, 4, w); }); }},
    {"titleline",
     [](Words& words) {
         const double length = words.number("length");
         Canvas c(length + 14, 14);
         c.stroke(path("M", 1, 7, "h", length), 1.6, ink, .45);
         c.fill(path("M", length + 6, 1, "l6 6l-6 6l-6 -6Z"), vermilion);
         return c;
     }},
    {"ring",
     [](Words&) {
         Canvas c(172, 66);
         baseRing(c, 86, 33);
         return c;
     }},
    {"circle",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d, d);
         c.stroke(circle(d / 2, d / 2, d / 2 - 5), 7, ink, .8);
         c.stroke(circle(d / 2, d / 2, d / 2 - 5), 4, 0xF0C35A);
         return c;
     }},
    {"arrow",
     [](Words&) {
         Canvas c(90, 70);
         const Shape arrow("M8 24H46V8L82 33L46 58V42H8Q18 33 8 24Z");
         c.blurred(arrow.moved(1, 5), 3, shadow, .45);
         c.fill(arrow.moved(0, 4), 0x5C1710);
         c.fill(arrow, down({0xC94C3A, 0xA02E20}));
         c.stroke(arrow, 1.6, 0xF3C9A0, .8);
         return c;
     }},
    {"branch",
     [](Words&) {
         Canvas c(360, 140);
         blossomBranch(c);
         return c;
     }},
    {"well",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { well(c, 0, 0, w, h, h / 2); });
     }},
    {"hollow",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { hollow(c, 1, 1, w - 2, h - 2); });
     }},
    {"tip",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { tipBand(c, 0, 0, w, h); });
     }},
    {"fill",
     [](Words& words) {
         struct Look {
             Colour light, dark;
         };
         const Look look = choice<Look>(words.word("colour"), {{"jade", {0x86B89E, 0x3E7460}},
                                                               {"red", {0xD9604A, 0x9C2A1D}},
                                                               {"bone", {0xF1E8D2, 0xB7A580}},
                                                               {"gold", {0xF0CF85, 0x9A732E}}});
         const double width = words.number("width"), height = words.number("height");
         Canvas c(width, height);
         barFill(c, 0, 0, width, height, look.light, look.dark);
         return c;
     }},
    {"hanging",
     [](Words& words) {
         const double width = words.number("width"), height = words.number("height");
         const bool chosen = words.word("state", "plain") == "chosen";
         Canvas c(width + 46, height + 52);
         hangingScroll(c, c.width() / 2, 30, width, height, chosen);
         return c;
     }},
    {"cloud",
     [](Words& words) {
         const double scale = words.number("scale");
         Canvas c(184 * scale, 60 * scale);
         cloud(c, 90 * scale, 30 * scale, scale);
         return c;
     }},
};

}  // namespace

Canvas drawRecipe(const std::string& recipe) {
    Words words(recipe);
    const std::string name = words.word("recipe");
    const auto found = recipes.find(name);
    if (found == recipes.end()) throw std::runtime_error("no such recipe: " + name);
    Canvas result = found->second(words);
    if (!words.empty()) throw std::runtime_error("too many words, from: " + words.rest());
    return result;
}
