/*
 * Types into the text fields through the keyboard's own calls and compares what they keep. The
 * one-line fields are limited by their number of characters, the box by its height and its bytes,
 * and the box adds line breaks that are not part of the written text. The last test puts two boxes
 * on a screen and checks that it rises and sinks with the keyboard.
 */
#include "core/Screen.h"
#include "core/text/ChatCursorTextField.h"
#include "core/text/CursorTextField.h"
#include "core_stage.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"

using namespace engine;

namespace {

class Form : public Screen {
  public:
    // The added layer is what ui() gives; the last test puts its fields and the button there.
    Form() : Screen("NewFeedBackLayer", Covers::nothing) { addLayer(Margins::open); }
};

class Fields : public CoreStage {
  protected:
    static std::string repeated(const char* text, int times) {
        std::string result;
        while (times-- > 0) result += text;
        return result;
    }
    // A box of so many lines, five Chinese characters wide.
    static Ref<CursorTextField> box(float lines, int bytes, bool typing = true) {
        // The height is counted in measured lines, so the cases don't depend on the font. A
        // Chinese character is as wide as the font size: 5 x 20 fill the width of 100.
        float line = measure("a", {.size = 20}).height;
        return CursorTextField::initCursorTextField("寫點什麼", "Arial", 20, {100, lines * line}, typing,
                                                    bytes);
    }
};

}  // namespace

TEST_F(Fields, OneLineTakesWhatItsRuleAllows) {
    auto title = ChatCursorTextField::textFieldWithPlaceHolder("標題", "Arial", 25, {300, 40});
    title->setMaximum(10);
    scene->addChild(title);
    ASSERT_TRUE(title->openIME());
    keyboard::insert(repeated("字", 9));
    keyboard::insert("\n");
    EXPECT_TRUE(title->getIMEOpen()) << "the return key is for nothing here";
    // Nine are in and ten allowed, so only the first of these three is taken and the next insert
    // finds no room.
    keyboard::insert("趙子龍");
    keyboard::insert("多");
    EXPECT_EQ(title->text(), repeated("字", 9) + "趙");
    keyboard::deleteCharacter();
    EXPECT_EQ(title->getCharCount(), 9);

    auto chat = ChattingCursorLeftTextField::textFieldWithPlaceHolder("說點什麼", "Arial", 30, {300, 40});
    scene->addChild(chat);
    ASSERT_TRUE(chat->openIME());
    keyboard::insert("a");
    EXPECT_EQ(chat->text(), "") << "no maximum, no text";
    chat->setMaximum(28);
    keyboard::insert(repeated("字", 26));
    // The text ends at the break: "a" is the 27th character and the "c" is dropped. Of "bcd" only
    // the "b" fits as the 28th.
    keyboard::insert("a\nc");
    EXPECT_EQ(chat->text(), repeated("字", 26) + "a");
    keyboard::insert("bcd");
    EXPECT_EQ(chat->text(), repeated("字", 26) + "ab");
}

TEST_F(Fields, ABoxBreaksItsLinesAndStopsWhenFull) {
    struct Case {
        float lines;
        int bytes;
        std::string typed, text;
    };
    // Bytes are those of UTF-8, three for each of these characters: a limit of 10 takes three of
    // them (9), and 18 takes six. A height of 1.9 lines has room for one line only. Tab and
    // carriage return are dropped.
    const Case cases[] = {
        {3, 100, "一二三四五六七", "一二三四五\n六七"},
        {2, 100, "一二三四五六七八九十百千", "一二三四五\n六七八九十"},
        {2, 100, "一\n二\n三", "一\n二三"},  // the second break has no room
        {1.9f, 100, "一二三四五六", "一二三四五"},
        {3, 10, "一二三四五", "一二三"},
        {3, 100, "一\t\r\n二", "一\n二"},
        {3, 18, "一二三四五六七", "一二三四五\n六"},  // its own break doesn't count
    };
    for (const Case& one : cases) {
        auto field = box(one.lines, one.bytes);
        scene->addChild(field);
        ASSERT_TRUE(field->openIME());
        keyboard::insert(one.typed);
        EXPECT_EQ(field->text(), one.text);
        field->removeFromParent();
        // A field that leaves the scene must let go of the keyboard, which would otherwise keep
        // pointing to it.
        EXPECT_EQ(keyboard::field(), nullptr);
    }
    auto field = box(3, 100);
    field->setText("ab\n");
    // setText appends to what is there; clearText is what empties the box.
    field->setText("字");
    EXPECT_EQ(field->getText(), "ab\n字");
    field->deleteCharacter();
    field->deleteCharacter();
    EXPECT_EQ(field->getText(), "ab");
    field->clearText();
    EXPECT_EQ(field->getText(), "");

    field->countCharacters();
    field->setText("一二三四五六\n七");
    EXPECT_EQ(field->text(), "一二三四五\n六\n七");
    EXPECT_EQ(field->getText(), "一二三四五六\n七") << "its own breaks are no part of what was written";
    // The three steps take the last character, the written break and the sixth character. The
    // box's own break goes with the sixth, so both texts are equal again.
    for (int i = 0; i < 3; ++i) field->deleteCharacter();
    EXPECT_EQ(field->text(), "一二三四五");
    EXPECT_EQ(field->getText(), field->text());
    EXPECT_FALSE(box(3, 100, false)->openIME()) << "only code writes there";
}

TEST_F(Fields, TheFormStaysRaisedWhileOneOfItsFieldsIsOpen) {
    auto form = make<Form>();
    scene->addChild(form);
    int clicks = 0;
    auto button = Button::create("kit/close.png");
    button->setPosition(1000, 300);
    button->onClick(form.get(), [&](Widget*) { ++clicks; });
    auto first = box(3, 100), second = box(3, 100);
    first->setPosition(300, 300);
    second->setPosition(600, 300);
    for (Widget* widget : std::initializer_list<Widget*>{first, second, button}) form->ui()->addChild(widget);

    // Where to tap, which field must then be open, and how far the form must be raised.
    struct Tap {
        float x;
        CursorTextField* open;
        float raised;
    };
    const Tap taps[] = {{300, first, 100}, {600, second, 100}, {300, first, 100}, {1000, nullptr, 0}};
    float height = 0;
    for (const Tap& one : taps) {
        // The widgets move with the form, so the tap is raised by the height that the tap before
        // it left.
        tap({one.x, 300 + height});
        run(0.1);
        // The cast gives both sides the same pointer type; a null stays null.
        EXPECT_EQ(keyboard::field(), static_cast<KeyboardField*>(one.open));
        EXPECT_EQ(height = form->position().y, one.raised);
    }
    EXPECT_EQ(clicks, 1) << "the tap that closes the keyboard also does its own work";
}
