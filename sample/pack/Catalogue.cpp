#include "Catalogue.h"

#include "drawing/Country.h"
#include "drawing/Furniture.h"
#include "drawing/Scenes.h"
#include "drawing/Wares.h"
#include "Words.h"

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
                                 {"light", onLacquer},
                                 {"pale", 0xFFF4DC}});
}

char32_t characterOf(Words& words) { return characters(words.word("character")).front(); }

Canvas generalPiece(Words& words) {
    const double diameter = words.number("diameter");
    const char32_t character = characterOf(words);
    const Side side = choice<Side>(words.word("side", "own"), {{"own", Side::Own}, {"other", Side::Other}});
    Canvas c(diameter * 1.12, diameter * 1.2);
    piece(c, c.width() / 2, diameter * .53, diameter, character, side);
    return c;
}

Canvas itemPicture(Words& words) {
    const Ware kind = choice<Ware>(words.word("kind"),
                                   {{"plaque", Ware::Plaque}, {"seal", Ware::Seal}, {"coin", Ware::Coin}});
    const char32_t character = characterOf(words);
    const double size = words.number("size", 74);
    Canvas c(size + 14, size + 14);
    ware(c, c.width() / 2, c.height() / 2 - 2, size, kind, character);
    return c;
}

Canvas cellPicture(Words& words) {
    const double size = words.number("size");
    const std::string kind = words.word("quality");
    Canvas c(size + 6, size + 6);
    if (kind == "empty" || kind == "locked")
        emptyCell(c, 3, 3, size, kind == "locked");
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
    const bool pressed = stateOf(words) == State::Pressed;
    const double scale = words.number("scale", 1);
    Canvas c(180 * scale, (kind == "tower" ? 190 : 140) * scale);
    const auto place = c.at(c.width() / 2, c.height() - 48 * scale, scale);
    building(c, 0, 0, kind, tiles, pressed);
    return c;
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
    {"tab",
     [](Words& words) {
         const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
         Canvas c(on ? 78 : 68, 136);
         tab(c, 0, 4, on ? 72 : 62, 124, on);
         return c;
     }},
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
