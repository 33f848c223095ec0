/*
 * Turns the words of picture lists into the parts that screens are built of. The table at the end
 * maps a recipe's name to a function that reads its words, makes a canvas for the part and draws
 * on it, mostly by way of the furniture functions. Words are taken in order, so swapping two reads
 * changes what a line in a list means. Parts that need just a width and a height go through plain.
 * Free text, such as a title, is read last, after the words with a fixed place.
 */
#include "Recipes.h"

#include "drawing/Furniture.h"

using namespace colours;

namespace {

// Around every button, piece and board, for its side and shadow.
constexpr double room = 8;

// Parts that are one call each: width and height, then the drawing.
using Draw = void (*)(Canvas& c, double width, double height);

// Draw is a bare function pointer, so a lambda passed here can't capture anything: what varies
// must come in as width and height. place moves the origin in by the margin, so draw works from
// 0,0 whatever the margin is.
Canvas plain(Words& words, Draw draw, double margin = 0) {
    const double width = words.number("width"), height = words.number("height");
    Canvas c(width + 2 * margin, height + 2 * margin);
    const auto place = c.at(margin, margin);
    draw(c, width, height);
    return c;
}

Canvas buttonPicture(Words& words) {
    const double width = words.number("width"), height = 62;
    const Rank rank = rankOf(words);
    const State state = stateOf(words);
    Canvas c(width + 2 * room, height + 2 * room);
    button(c, room, room, width, height, rank, state);
    const std::string title = words.rest();
    // Without a title the button stays bare. Otherwise the text is set .36 of its size below the
    // middle, at 8 + 31 + 10.08 = 49.08, plus what buttonSink gives, so that the words move with
    // the button.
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
    // A lone - stands for no name, because the colour and the state follow in the same line and
    // the place has to be filled.
    tablet(c, 39, 14, name == "-" ? "" : name, red, pressed);
    return c;
}

Canvas tabPicture(Words& words) {
    const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
    const auto name = characters(words.rest());
    const double width = on ? 72 : 62, height = 124;
    Canvas c(width + 6, 136);
    tab(c, 0, 4, width, height, on);
    // The characters stand one below the other, 34 apart, around a middle of 66: two come to 49
    // and 83, three to 32, 66 and 100. The halving has to be done in doubles, as (2 - 1) / 2 is 0
    // in whole numbers.
    for (size_t i = 0; i < name.size(); ++i)
        printed(c, name[i], width / 2 + 1, 4 + height / 2 + (double(i) - (double(name.size()) - 1) / 2) * 34,
                28, on ? Colour(0xFBEBCB) : Colour(0x4E3C2C), .4);
    return c;
}

Canvas scrollPicture(Words& words) {
    const double width = words.number("width"), height = words.number("height");
    Canvas c(width + 2 * room, height + 2 * room);
    scroll(c, room, room, width, height);
    return c;
}

}  // namespace

const Recipes boardRecipes = {
    {"button", buttonPicture},
    {"round", roundPicture},
    {"tablet", tabletPicture},
    {"tab", tabPicture},
    {"scroll", scrollPicture},
    {"sheet",
     [](Words& words) { return plain(words, [](Canvas& c, double w, double h) { sheet(c, 0, 0, w, h); }); }},
    {"plate",
     [](Words& words) {
         // The plate is 3 less high than the picture: a height of 50 in the list gives a plate of
         // 47.
         return plain(words, [](Canvas& c, double w, double h) { namePlate(c, 0, 0, w, h - 3); });
     }},
    {"band",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { lacquerBand(c, 0, 0, w, h - 3, 8); });
     }},
    {"band-dark",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) {
             // Faded out at both ends and at .85 in between, the band shows no hard edge above or
             // below. The ends use the same colour, only fainter, so the hue doesn't shift on the
             // way.
             c.fill(rect(0, 0, w, h), down({deepLacquer.fade(0), deepLacquer.fade(.85), deepLacquer.fade(.85),
                                            deepLacquer.fade(0)}));
         });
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
    {"shade",  // over paper that goes on behind an edge
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) {
             c.fill(rect(0, 0, w, h), down({Colour(0x5A3F26).fade(.42), Colour(0x5A3F26).fade(0)}));
         });
     }},
    {"badge",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) {
             c.fill(rect(0, 0, w, h, 5), down({0xB23A2B, 0x8C2418}));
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
         // With a length of 100 the line runs from 1 to 101 and the diamond from 100 to 112, on a
         // canvas 114 wide. The diamond is drawn second and covers the end of the line.
         c.stroke(path("M", 1, 7, "h", length), 1.6, ink, .45);
         c.fill(path("M", length + 6, 1, "l6 6l-6 6l-6 -6Z"), vermilion);
         return c;
     }},
    {"divider",
     [](Words& words) {
         const double width = words.number("width");
         const std::string line = words.rest();
         Canvas c(width, 44);
         write(c, line, width / 2, 31, 24, softInk, Align::Centre, 0, 4);
         // The 24 and the 4 must match those given to write above, or the measured width won't be
         // that of the text. The 40 keeps the lines clear of the words.
         titleLines(c, width / 2, 22, textWidth(line, 24, 4) + 40, width * .3);
         return c;
     }},
    {"hollow",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { hollow(c, 1, 1, w - 2, h - 2); });
     }},
    {"tip",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { tipBand(c, 0, 0, w, h); });
     }},
    {"check",
     [](Words& words) {
         const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
         Canvas c(48, 48);
         checkBox(c, 4, 6, 40, on);
         return c;
     }},
    {"page",
     [](Words& words) {
         const bool on = choice<bool>(words.word("state"), {{"on", true}, {"off", false}});
         Canvas c(20, 20);
         c.fill(circle(10, 10, 8), on ? vermilion : Colour(0xC3AD7D));
         c.stroke(circle(10, 10, 8), 1.2, 0x5A3F26);
         return c;
     }},
    {"well",
     [](Words& words) {
         return plain(words, [](Canvas& c, double w, double h) { well(c, 0, 0, w, h, h / 2); });
     }},
    {"groove",
     [](Words& words) {
         // Deep on lacquer, light on paper: what is still empty doesn't weigh more than what is full.
         return plain(words, [](Canvas& c, double w, double h) {
             c.fill(rect(0, 0, w, h, h / 2), 0x2A140F, .40);
             // The inset is half the width of the line, so its outer edge just meets that of the
             // canvas and none of it is cut off: .75 for 1.5 here, .5 for 1 below.
             c.stroke(rect(.75, .75, w - 1.5, h - 1.5, h / 2), 1.5, 0x2A140F, .55);
             // A rim that only lacquer needs, and only there shows.
             c.stroke(rect(.5, .5, w - 1, h - 1, h / 2), 1, 0xCFA550, .42);
         });
     }},
    {"fill",
     [](Words& words) {
         struct Look {
             Colour light, dark;
         };
         // A colour that isn't in the list makes choice throw, so a slip in a picture list can't
         // pass as another colour.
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
    {"arrow",
     [](Words&) {
         Canvas c(90, 70);
         const Shape arrow("M8 24H46V8L82 33L46 58V42H8Q18 33 8 24Z");
         // Shadow and side are the arrow itself, moved down by 5 and 4, so the outline is changed
         // in one place. Its lowest point is 58; the shadow's is 63, which leaves 7 for the blur
         // on a canvas 70 high.
         c.blurred(arrow.moved(1, 5), 3, shadow, .45);
         c.fill(arrow.moved(0, 4), 0x5C1710);
         c.fill(arrow, down({0xC94C3A, 0xA02E20}));
         c.stroke(arrow, 1.6, 0xF3C9A0, .8);
         return c;
     }},
    {"circle",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d, d);
         // The radius is 5 less than half the canvas, so the ink, 7 wide, ends 1.5 inside the
         // edge. For a diameter of 100 ink covers 41.5 to 48.5 and gold 43 to 47, so 1.5 of ink
         // shows on both sides of the gold.
         c.stroke(circle(d / 2, d / 2, d / 2 - 5), 7, ink, .8);
         c.stroke(circle(d / 2, d / 2, d / 2 - 5), 4, 0xF0C35A);
         return c;
     }},
    {"cooling",
     [](Words& words) {
         const double d = words.number("diameter");
         Canvas c(d, d);
         c.fill(circle(d / 2, d / 2, d / 2), 0x160B08);
         return c;
     }},
    // For bones that show something only now and then.
    {"blank", [](Words&) { return Canvas(2, 2); }},
};
