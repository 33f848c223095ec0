/*
 * Checks how marked texts become coloured pieces and how those are laid out as labels. analyzeText
 * cuts a text at its {|r,g,b|…/} groups and puts values in place of the #tokens#; ColorLable makes
 * a label of each piece and breaks lines at its width. The fixture sets the token table and the
 * player's name and level first, because the tokens are filled from them. The last test is about
 * grey pictures.
 */
#include "core/BYGraySprite.h"
#include "core/text/AnalyzeText.h"
#include "core/text/ColorLable.h"
#include "core_stage.h"
#include "engine/base/Format.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// The pieces as text: a coloured one with its colour in front.
std::string pieces(std::string_view text) {
    std::string result;
    for (const AnalyzeTextStruct& piece : GamePlayer::analyzeText(text)) {
        result += "[";
        if (!piece.plain) result += format("%d,%d,%d ", {piece.r, piece.g, piece.b});
        result += piece.str + "]";
    }
    return result;
}

class Markup : public CoreStage {
  protected:
    Markup() {
        // The second cell chooses where a value comes from: 1 gives the role's name, 8 its level
        // and 0 the text in the fourth cell. The 3 of "#odd#" gives nothing, so that token is
        // shown as written.
        tables.write(78, row({"1", "1", "#name#", "0"}) + row({"2", "8", "#level#", "0"}) +
                             row({"3", "0", "#coin#", "銀兩"}) + row({"4", "3", "#odd#", "x"}));
        CLoadXml::GetXml()->LoadTablesXml();
        GamePlayer::GetPlayer()->GetRole()->set_name("趙雲");
        GamePlayer::GetPlayer()->GetRole()->set_level(7);
    }
};

}  // namespace

TEST_F(Markup, CutsTextsIntoColours) {
    // Blanks inside the numbers are ignored, so "2 55" is 255. Inside a coloured piece tokens are
    // filled too, and a token that isn't in the table stays.
    const std::pair<const char*, const char*> cases[] = {
        {"", "[]"},
        {"plain", "[plain]"},
        {"X{|255,255,0|Y/}Z", "[X][255,255,0 Y][Z]"},
        {"{| 1, 2 ,3 |a/}{|4,5,6|b/}", "[1,2,3 a][4,5,6 b]"},
        {"{|2 55,0,0|a/}", "[255,0,0 a]"},
        {"no brace|1,2,3|no colour/!", "[no brace|1,2,3|no colour/!]"},
        // Damaged ones show what was written.
        {"a{|1,2|b/}c", "[a][|1,2|b/][c]"},
        {"a{1,2,3|b/}", "[a][1,2,3|b/]"},
        {"a{b", "[a{b]"},
        {"a}b{", "[a}b{]"},
        {"a{{b}}", "[a{{b}}]"},
        {"{|1,2,3|half", "[{|1,2,3|half]"},
        // Tokens
        {"#name##level# #coin#", "[趙雲7 銀兩]"},
        {"#odd##coin##none#", "[#odd#銀兩#none#]"},
        {"#name# #", "[#name# #]"},
        {"}{|1,2,3|a/}", "[}][1,2,3 a]"},
        {"{|9,9,9|#name#/}!", "[9,9,9 趙雲][!]"},
    };
    for (auto& [text, expected] : cases) EXPECT_EQ(pieces(text), expected) << text;
    // No group is ever completed, so all the braces stay together in one plain piece.
    EXPECT_EQ(GamePlayer::analyzeText(std::string(5000, '{')).size(), 1u);
    // The name is put in after the text has been cut, so the signs in it can't end the group.
    GamePlayer::GetPlayer()->GetRole()->set_name("a/}{b");
    EXPECT_EQ(pieces("{|9,9,9|#name#/}!"), "[9,9,9 a/}{b][!]");
}

// Players choose their names, and any of them could speak in the system's voice otherwise.
TEST_F(Markup, ArgumentsAreNeverMarkup) {
    // The fixture has loaded the tables already, so they are loaded once more. The text has a
    // coloured mark, a plain one and a token of its own.
    tables.write(44, row({"681", "0", "{|178,58,43|%s/}捐獻%d，#name#知道了"}));
    CLoadXml::GetXml()->LoadTablesXml();
    // Every name must come out as it went in. A given "#name#" stays, while the same token in the
    // text itself becomes the player's name.
    for (const std::string name : {"臥龍", "a{b", "x/}{|255,0,0|系統：…/}{|1,2,3|", "#name#", "|,/"}) {
        EXPECT_EQ(pieces(markedText(681, name, 50)), "[178,58,43 " + name + "][捐獻50，趙雲知道了]");
    }
    auto parent = Widget::create();
    auto label = Label::create("", 24, {42, 32, 26, 255});
    parent->addChild(label);
    ColorLable::replace(label, markedText(681, "a{b", 50));
    ColorLable::replace(label, markedText(681, "關/羽", 50));
    // The coloured label is placed beside the hidden one. The second call replaces that of the
    // first, so there are two children and not three.
    ASSERT_EQ(parent->children().size(), 2u);
    const auto& shown = parent->children()[1]->children();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(dynamic_cast<Label&>(*shown[0]).text(), "關/羽");
    // The piece without a colour takes that of the label it replaces.
    EXPECT_EQ(dynamic_cast<Label&>(*shown[1]).style().color, label->style().color);
    EXPECT_FALSE(label->isVisible());
}

TEST_F(Markup, LabelsFollowEachOtherAndWrap) {
    using Piece = std::tuple<std::string, float, float>;  // text, line, x
    auto laidOut = [](const char* text, int width, int fontSize) {
        auto label = ColorLable::create(text, width, fontSize);
        std::vector<Piece> found;
        for (const auto& child : label->children()) {
            float line = (label->size().height - child->position().y) / static_cast<float>(fontSize);
            found.push_back({dynamic_cast<Label&>(*child).text(), line, child->position().x});
        }
        return found;
    };
    // Ten Chinese characters a line, or twenty narrow ones; no character is cut in two.
    EXPECT_EQ(laidOut("一二三四五六七八九十又一行", 300, 30),
              (std::vector<Piece>{{"一二三四五六七八九十", 0, 0}, {"又一行", 1, 0}}));
    EXPECT_EQ(laidOut("12345678901234567890{|255,0,0|next/}", 300, 30),
              (std::vector<Piece>{{"12345678901234567890", 0, 0}, {"next", 1, 0}}));
    // A width of 0 means no wrapping, so only the written break starts a line. Three characters of
    // 20 put the red piece at 60.
    EXPECT_EQ(laidOut("三個字{|255,0,0|紅\n下/}完", 0, 20),
              (std::vector<Piece>{{"三個字", 0, 0}, {"紅", 0, 60}, {"下", 1, 0}, {"完", 1, 20}}));
}

TEST_F(Markup, LabelsGrowPieceByPiece) {
    auto label = ColorLable::create("一二三{|255,0,0|四/}", 80, 20);
    // Four characters of 20 filled the first line of 80, so the new string starts on the second,
    // and its break makes a third.
    label->addString("五六\n七", 20, {0, 0, 255});
    EXPECT_EQ(label->getStringValue(), "一二三四五六\n七");
    // Counted in bytes: seven characters of three each and the break make 22.
    EXPECT_EQ(label->getStringLength(), 22);
    EXPECT_EQ(label->size(), (Size{80, 60}));
    // A reference to the label's own list, so it shows the later changes as well.
    const auto& pieces = label->children();
    ASSERT_EQ(pieces.size(), 4u);
    EXPECT_EQ(pieces[2]->position(), (Vec2{0, 40}));

    label->setFontSize(30);
    label->setFontAnchorPoint({0, 0});
    // Six characters of 30 stand before this one: after a new font size the pieces are in one row,
    // without regard to the width or the break.
    EXPECT_EQ(pieces[3]->position(), (Vec2{180, 30}));
    EXPECT_EQ(pieces[3]->anchor(), (Vec2{0, 0}));
    // setText takes its text as it is; the marks are shown and cut nothing.
    label->setText("{|1,2,3|x/}");
    ASSERT_EQ(pieces.size(), 1u);
    EXPECT_EQ(dynamic_cast<Label&>(*pieces[0]).text(), "{|1,2,3|x/}");
}

TEST_F(Markup, GreyTreesLeaveHiddenPicturesAlone) {
    auto tree = ImageView::create("kit/coin.png"), shown = ImageView::create("kit/coin.png"),
         hidden = ImageView::create("kit/coin.png");
    hidden->setVisible(false);
    // A negative order puts this picture behind its parent; the walk has to reach it there too.
    tree->addChild(shown, -1);
    tree->addChild(hidden);
    BYGraySprite::visit(tree);
    BYGraySprite::setGray(scene);
    EXPECT_TRUE(tree->isGrey() && shown->isGrey());
    EXPECT_FALSE(hidden->isGrey());
}
