/*
 * Writes layout files into a test folder, loads them through layouts::load and checks the widgets
 * or the error lines that come out. Layouts are remembered between loads, failures included, so
 * the fixture makes the engine forget them whenever it writes a file. Error lines gather in the
 * errors of Stage, whose destructor expects none. A test that provokes errors therefore has to
 * check and clear them itself.
 */
#include <fstream>
#include <sstream>

#include "engine/graphics/Offscreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/DigitLabel.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "scene_stage.h"
#include "TestFolder.h"

using namespace engine;

namespace {

std::string contentOf(const std::string& path) {
    std::ifstream file(path);
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

class Layouts : public Stage {
  protected:
    // Keeps what an earlier test loaded under the same name from being served here.
    Layouts() { layouts::forget(); }

    // The forgetting comes after the writing, so the next load reads the new content. A failed
    // assertion leaves only this helper, not the test that called it.
    void file(const std::string& name, const std::string& content) {
        ASSERT_TRUE(files::writeFile(folder.path + name, content));
        layouts::forget();
    }
    // A panel with these widgets.
    Ref<Widget> panel(const std::string& widgets) {
        file("test.json", R"({"size": [400, 300], "widgets": [)" + widgets + "]}");
        return layouts::load("test.json");
    }

    TestFolder folder;
};

// Direct children only, in the order of the list, joined by single spaces.
std::string namesBelow(const Node* node) {
    std::string names;
    for (auto& child : node->children()) names += (names.empty() ? "" : " ") + child->name();
    return names;
}

}  // namespace

TEST_F(Layouts, TheGuidesExampleLoadsWithTheSharedStyles) {
    std::string guide = contentOf(SOURCE_DIR "/docs/layouts.md"), fence = "```json\n";
    size_t begin = guide.find(fence) + fence.size();
    // The search for the closing fence starts behind the opening one, which it would otherwise
    // find again.
    file("bag.json", guide.substr(begin, guide.find("```", begin) - begin));
    file("ui/styles.json", contentOf(SOURCE_DIR "/sample/layouts/ui/styles.json"));

    Ref<Widget> root = layouts::load("bag.json");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->size(), (Size{900, 560}));
    EXPECT_EQ(text(root, "Label_Title"), "背包");
    EXPECT_EQ(text(root, "Button_Tab2"), "材\n料");
    EXPECT_EQ(root->find("ImageView_Item6")->position(), (Vec2{310, 250}));
    EXPECT_TRUE(root->find("ImageView_Item8")->find("Label_Count"));
    EXPECT_TRUE(root->find<Button>("Button_Close"));
    EXPECT_TRUE(root->find<ScrollView>("ScrollView_List"));
    // The destructor of Stage would count the lines about them as a failure.
    errors.clear();  // there are no pictures here
}

// Rows are numbered from 0 and each stands one step further, so Panel_Row1 is at 0 + 1 × 50. In a
// nested family the first %d is the number of the row and the second the family's own: Panel_1_2
// is the second panel in row 1. A single %d takes the innermost number, which makes the tag "1%d"
// 12 there. Label_%d has no count of its own and takes the row's number. With "each", the lists
// are read in parallel, so Down gets x 4.
TEST_F(Layouts, FamiliesNumberNamesPicturesAndTagsButNoTexts) {
    auto root = panel(R"(
        ["Panel_Row%d", "panel", 0, 0, {"count": 2, "first": 0, "step": [0, 50]}, [
            ["Panel_%d_%d", "panel", 0, 0, {"count": 2, "tag": "1%d"}],
            ["Label_%d", "label", 5, 5, "剩 %d 次"]]],
        ["", "label", 0, 0, {"each": {"name": ["Up", "Down"], "x": [3, 4]}}])");
    ASSERT_TRUE(root);
    EXPECT_EQ(namesBelow(root), "Panel_Row0 Panel_Row1 Up Down");
    Node* row = root->child("Panel_Row1");
    EXPECT_EQ(row->position(), (Vec2{0, 50}));
    EXPECT_EQ(namesBelow(row), "Panel_1_1 Panel_1_2 Label_1");
    EXPECT_EQ(row->child("Panel_1_2")->tag(), 12);
    // A text keeps its %d, for the game to fill in later.
    EXPECT_EQ(text(row, "Label_1"), "剩 %d 次");
    EXPECT_EQ(root->child("Down")->position(), (Vec2{4, 0}));
}

// B sets wide to 200, so its size is 200 × 40 and the title stands at 50% of 200 = 100 and 100% of
// 40 less 10 = 30. What the widget names itself wins over its style: tag 4 over 3, and in C the
// size 60 × 20 over the one from base. Widgets add up instead, those of the innermost style first.
TEST_F(Layouts, StylesBuildOnEachOtherAndTakeParameters) {
    file("ui/styles.json", R"({"colors": {"ink": "#102030"}, "styles": {
        "base": {"is": "panel", "with": {"title": "?", "wide": 100}, "size": ["$wide", 40],
                 "widgets": [["Label_Title", "label", "50%", "100%-10", "<$title>", {"color": "ink"}]]},
        "more": {"is": "base", "title": "more", "tag": 3, "widgets": [["Label_More", "label"]]}}})");
    file("part.json", R"({"is": "more", "size": [60, 20], "widgets": [["Label_Own", "label"]]})");
    auto root = panel(
        R"(["A", "base", 0, 0, "first"], ["B", "more", {"wide": 200, "tag": 4}], ["C", "part.json", 7, 8])");
    ASSERT_TRUE(root);
    EXPECT_EQ(text(root->child("A"), "Label_Title"), "<first>");
    EXPECT_EQ(root->child("A")->find<Label>("Label_Title")->style().color, (Color{0x10, 0x20, 0x30, 255}));
    Node* b = root->child("B");
    EXPECT_EQ(b->size(), (Size{200, 40}));
    EXPECT_EQ(b->tag(), 4);
    EXPECT_EQ(text(b, "Label_Title"), "<more>");
    EXPECT_EQ(b->find("Label_Title")->position(), (Vec2{100, 30}));
    Node* c = root->child("C");
    EXPECT_EQ(c->position(), (Vec2{7, 8}));
    EXPECT_EQ(c->size(), (Size{60, 20}));
    EXPECT_EQ(namesBelow(c), "Label_Title Label_More Label_Own");
}

// Named copies become siblings in front of their label in the list, while a number makes them
// children of the label, counted from 1.
TEST_F(Layouts, OutlineCopiesAreThereAndNeverShow) {
    auto root = panel(R"(["Label_Name", "label", 9, 9, "劉備", {"copies": ["_L", "_R"]}],
                         ["Label_Price", "label", 0, 0, "50", {"copies": 4}])");
    ASSERT_TRUE(root);
    EXPECT_EQ(namesBelow(root), "Label_Name_L Label_Name_R Label_Name Label_Price");
    EXPECT_FALSE(root->child("Label_Name_R")->isEnabled());
    EXPECT_TRUE(root->child("Label_Name")->isEnabled());
    EXPECT_EQ(namesBelow(root->child("Label_Price")), "Label_1 Label_2 Label_3 Label_4");
}

// Each style hands ten copies of its own text to the one it builds on. Twelve of them in a chain
// would turn the single x into 10^12, so loading has to give up on the way and not after building
// the text.
TEST_F(Layouts, ParametersWithinParametersDontGrowBeyondAllMemory) {
    std::string styles = R"("last": {"with": {"t": ""}, "is": "label", "text": "$t"})", next = "last";
    for (const char* style : {"a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l"}) {
        styles += std::string(R"(, ")") + style + R"(": {"with": {"t": "x"}, "is": ")" + next +
                  R"(", "t": "$t $t $t $t $t $t $t $t $t $t"})";
        // The next style builds on this one, which makes "l" the outermost.
        next = style;
    }
    file("test.json", R"({"size": [9, 9], "styles": {)" + styles + R"(}, "widgets": [["A", "l"]]})");
    EXPECT_FALSE(layouts::load("test.json"));
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("the text is too long"), std::string::npos) << errors[0];
    errors.clear();
}

TEST_F(Layouts, WhatMeansNothingIsAnErrorWithFileAndLine) {
    // Brackets that are never closed, nested far deeper than a reader calling itself for each
    // level should follow.
    std::string deep(10000, '[');
    // The error is only a part of the expected line, so wordings may grow around it.
    struct {
        const char* widgets;
        const char* error;
    } cases[] = {
        {R"(["A", "buton"])", "test.json:2: unknown style \"buton\""},
        {R"(["A", "label", 0, 0, {"colour": "#000000"}])",
         "test.json:2: \"colour\" means nothing to the kind label"},
        {R"(["A", "label", 0, 0, {"color": "blu"}])", "test.json:2: unknown color \"blu\""},
        {R"(["A", "label", 0, 0, {"color": "#12345G"}])", "test.json:2: unknown color"},
        {R"(["A", "panel", 0, 0, {"fill": true}])", "test.json:2: expected a text"},
        {R"(["A", "panel", 0, 0, {"size": 10}])", "test.json:2: expected [width, height]"},
        {R"(["A", "panel", 1e300, 0])", "test.json:2: the number is out of reach"},
        {R"(["A", "panel", 0, 0, {"count": 5000}])", "test.json:2: a family of"},
        {R"(["A", "panel", 0, 0, {"count": -1}])", "test.json:2: a family of"},
        {R"(["A", "panel", 0, 0, {"count": 1000}, [["B", "panel", 0, 0, {"count": 1000}]]])",
         "too many widgets"},
        {R"(["A", "panel", 0, 0, {"each": {"tag": [1, 2], "x": [1]}}])", "test.json:2: expected 2 values"},
        {R"(["A", "panel", 0, 0, {"each": 5}])", "test.json:2: expected"},
        {R"(["A", "panel", 0, 0, {"tag": "x"}])", "test.json:2: expected a whole number"},
        {R"(["A", "panel", 0, 0, "text"])", "test.json:2: this style has no place for a text"},
        {R"(["A", "panel", 0, 0, {"z": 1, "z": 2}])", "test.json:2: \"z\" stands there twice"},
        {R"(["A"])", "test.json:2: expected a widget"},
        {R"({"name": "A"})", "test.json:2: expected a widget"},
        {R"(["A", "circle"])", "the style builds on itself"},
        {R"(["A", "nest"])", "nested too deep"},
        {R"(["A", "test.json"])", "too deep"},
    };
    // Each widget is put into a file that also holds a style built on itself and one that contains
    // itself. A family of 1000 is allowed, but 1000 within 1000 would be a million widgets. The
    // last case makes the file include itself.
    for (auto& wrong : cases) {
        SCOPED_TRACE(wrong.widgets);
        file(
            "test.json",
            std::string(
                R"({"size": [9, 9], "styles": {"circle": {"is": "circle"}, "nest": {"widgets": [["", "nest"]]}}, "widgets": [)") +
                "\n" + wrong.widgets + "]}");
        EXPECT_FALSE(layouts::load("test.json"));
        // An assertion, because errors[0] is read next.
        ASSERT_EQ(errors.size(), 1u);
        EXPECT_NE(errors[0].find(wrong.error), std::string::npos) << errors[0];
        errors.clear();
        // The failure itself is remembered: the second load fails again without another line, so a
        // layout asked for in every frame doesn't flood the log.
        EXPECT_FALSE(layouts::load("test.json"));
        EXPECT_TRUE(errors.empty()) << "said once";
    }
    // Broken and missing files.
    for (std::string content : {std::string("{\"size\": [1, 2], \"wid"), deep, std::string("[]"),
                                std::string("{}"), std::string()}) {
        file("test.json", content);
        EXPECT_FALSE(layouts::load("test.json"));
        EXPECT_EQ(errors.size(), 1u) << content.substr(0, 30);
        errors.clear();
    }
    EXPECT_FALSE(layouts::load("nowhere.json"));
    EXPECT_EQ(errors, std::vector<std::string>{"nowhere.json: no such layout"});
    errors.clear();
}
