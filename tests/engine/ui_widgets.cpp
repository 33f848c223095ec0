/*
 * Checks single widgets: the sizes they take, the state they show, what a clone carries over, and
 * typing. Pictures are written as PNG files into the fixture's folder just before a widget loads
 * them by name. For typing, the keyboard functions stand in for the player's keys and go to the
 * one field that is open, so a test first opens a box by a tap or by openIME().
 */
#include <cmath>

#include "engine/graphics/Pixels.h"
#include "engine/ui/CheckBox.h"
#include "engine/ui/DigitLabel.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LoadingBar.h"
#include "engine/ui/Panel.h"
#include "graphics_surface.h"
#include "LogLines.h"
#include "scene_stage.h"
#include "TestFolder.h"

using namespace engine;

namespace {

class Widgets : public Stage {
  protected:
    void picture(const std::string& name, int width, int height) {
        Pixels pixels{width, height, std::vector<uint8_t>(static_cast<size_t>(width * height * 4), 255)};
        // ASSERT_TRUE leaves only this helper when it fails; the test that called it goes on.
        ASSERT_TRUE(files::writeFile(folder.path + name, encodePng(pixels)));
    }
    void tap(Vec2 position) {
        touch::began(1, position);
        touch::ended(1, position);
    }

    TestFolder folder;
};

}  // namespace

TEST_F(Widgets, AnImagesSizeFollowsThePictureUnlessFixed) {
    picture("small.png", 30, 20);
    picture("large.png", 90, 40);
    auto image = ImageView::create("small.png");
    EXPECT_EQ(image->size(), (Size{30, 20}));
    image->setGrey(true);
    image->setPicture("large.png");
    EXPECT_EQ(image->size(), (Size{90, 40}));
    EXPECT_FALSE(image->isGrey()) << "a picture that is loaded again has its colors back";
    // The part is cut to the picture of 90 x 40: from x = 80 only 10 are left, and of the 30 in
    // height the 10 below zero fall away.
    image->setPart({80, -10, 50, 30});
    EXPECT_EQ(image->size(), (Size{10, 20})) << "cut to what there is";
    image->setFixedSize({50, 50});
    image->setPicture("small.png");
    EXPECT_EQ(image->size(), (Size{50, 50}));
    image->setPicture("");
    auto missing = ImageView::create("missing.png");
    EXPECT_GT(missing->size().width, 0);
    errors.clear();
}

TEST_F(Widgets, TextsHaveTheirSizeAtOnceAndDigitsKeepGaps) {
    auto label = Label::create("金", 20);
    float one = label->size().width;
    label->setText("金幣金幣");
    EXPECT_NEAR(label->size().width, 4 * one, 1);
    // Room for two characters to a line; the 1 extra keeps rounding from pushing the second one
    // down.
    label->setArea(2 * one + 1);
    EXPECT_NEAR(label->size().width, 2 * one + 1, 0.1);
    float height = label->size().height;
    label->setText("金幣金");
    EXPECT_EQ(label->size().height, height) << "still two lines";

    picture("digits.png", 120, 16);
    // Twelve characters share a picture 120 wide, so each gets 10. The space isn't among them but
    // still takes its 10, which makes four places, 40, for "x1 5".
    auto digits = DigitLabel::create("digits.png", "0123456789x/");
    digits->setText("x1 5");
    EXPECT_EQ(digits->size(), (Size{40, 16}));
    EXPECT_EQ(digits->text(), "x1 5");
    digits->setText("");
    EXPECT_EQ(digits->size().width, 0);
}

TEST_F(Widgets, ABarTakesAnyNumber) {
    auto bar = make<LoadingBar>();
    // NaN needs a case of its own: it compares false with both ends, so a plain clamp would let it
    // through.
    for (auto [given, shown] :
         {std::pair{150.f, 100.f}, {-3.f, 0.f}, {NAN, 0.f}, {INFINITY, 100.f}, {42.5f, 42.5f}}) {
        bar->setPercent(given);
        EXPECT_EQ(bar->percent(), shown);
    }
}

TEST_F(Widgets, ButtonsAndChecksShowTheirState) {
    auto button = make<Button>();
    button->setFixedSize({40, 40});
    button->setPosition(100, 100);
    button->setReach(10);
    scene->addChild(button);
    int clicks = 0;
    button->onClick(scene.get(), [&](Widget*) { ++clicks; });

    // 25 from the button's place is more than half its width, 20, but less than that plus the
    // reach of 10.
    touch::began(1, {125, 100});  // within reach
    EXPECT_EQ(button->look(), Button::Look::pressed);
    touch::moved(1, {200, 100});
    EXPECT_EQ(button->look(), Button::Look::normal) << "the finger has left it";
    touch::moved(1, {100, 100});
    EXPECT_EQ(button->look(), Button::Look::pressed);
    touch::ended(1, {100, 100});
    EXPECT_EQ(button->look(), Button::Look::normal);
    button->setBright(false);
    EXPECT_EQ(button->look(), Button::Look::disabled);
    tap({100, 100});
    // One click from the touch that left and came back before its release, one from the tap on the
    // dimmed button.
    EXPECT_EQ(clicks, 2) << "dimmed is not untouchable";
    button->setLook(Button::Look::pressed);
    EXPECT_EQ(button->look(), Button::Look::pressed);

    auto check = make<CheckBox>();
    check->setFixedSize({40, 40});
    check->setPosition(300, 300);
    scene->addChild(check);
    std::vector<bool> changes;
    check->onChange(scene.get(), [&](CheckBox* sender, bool checked) {
        // The box has to be in its new state already when the handler runs.
        EXPECT_EQ(sender->isChecked(), checked);
        changes.push_back(checked);
    });
    tap({300, 300});
    tap({300, 300});
    EXPECT_EQ(changes, (std::vector{true, false}));
}

TEST_F(Widgets, ACloneIsDeepAndWithoutHandlers) {
    picture("a.png", 10, 10);
    auto row = Panel::create({300, 100});
    row->setFill({1, 2, 3, 4});
    auto button = Button::create("a.png");
    button->setText("使用");
    button->setTag(7);
    button->setVisible(false);
    button->setTint({9, 9, 9, 255});
    int clicks = 0;
    button->onClick(scene.get(), [&](Widget*) { ++clicks; });
    row->addChild(button, 5);
    auto label = Label::create("曹操", 30);
    label->setName("Label_Name");
    label->setEnabled(false);
    row->addChild(label);
    auto bar = make<LoadingBar>();
    bar->setPercent(30);
    row->addChild(bar);

    auto copy = row->clone();
    // Changed after the copy was made: a label shared between the two would show the new name in
    // the copy as well.
    setText(row, "Label_Name", "劉備");
    EXPECT_EQ(dynamic_cast<Panel&>(*copy).fill(), (Color{1, 2, 3, 4}));
    ASSERT_EQ(copy->children().size(), 3u);
    auto* second = dynamic_cast<Button*>(copy->childWithTag(7));
    ASSERT_TRUE(second);
    EXPECT_EQ(second->text(), "使用");
    EXPECT_EQ(second->size(), (Size{10, 10}));
    EXPECT_EQ(second->z(), 5);
    EXPECT_FALSE(second->isVisible());
    EXPECT_EQ(second->tint(), (Color{9, 9, 9, 255}));
    EXPECT_EQ(text(copy, "Label_Name"), "曹操");
    EXPECT_FALSE(copy->find("Label_Name")->isEnabled());
    // Third by the order of adding, although the button has the higher z. The cast to a reference
    // throws if the copy has another type.
    EXPECT_EQ(dynamic_cast<LoadingBar&>(*copy->children()[2]).percent(), 30);
    // Called directly, since a hidden button can't be reached by a tap.
    second->touchChanged(TouchEvent::released, {});
    EXPECT_EQ(clicks, 0);
}

TEST_F(Widgets, AMissingNameIsLoggedOnceAndHarmless) {
    auto root = Panel::create();
    LogLines warned;
    // Two names asked for twice give two lines, not four. A null root is put up with in the same
    // way as a name that isn't there.
    for (int i = 0; i < 2; ++i) {
        setText(root, "Label_Nowhere", "x");
        setPercent(nullptr, "LoadingBar_Nowhere", 1);
    }
    EXPECT_EQ(warned.lines.size(), 2u);
}

// ---- Typing

TEST_F(Widgets, AnEditBoxTakesWhatItsKindAndLimitAllow) {
    // A limit of 0 means none, and a limit counts characters, not bytes: three of these Chinese
    // ones are nine bytes in UTF-8. Control characters are dropped, and a number keeps its sign
    // and point but no letters.
    struct {
        KeyboardKind kind;
        int limit;
        const char* typed;
        const char* text;
    } cases[] = {
        {KeyboardKind::text, 0, "曹操 a\x01", "曹操 a"},
        {KeyboardKind::text, 3, "一二三四", "一二三"},
        {KeyboardKind::number, 0, "-1a2.5", "-12.5"},
        {KeyboardKind::password, 2, "密碼碼", "密碼"},
    };
    for (auto& c : cases) {
        auto box = EditBox::create({200, 50});
        box->setKind(c.kind);
        box->setLimit(c.limit);
        EXPECT_TRUE(box->openIME());
        keyboard::insert(c.typed);
        EXPECT_EQ(box->text(), c.text);
    }
    EXPECT_FALSE(keyboard::field()) << "a box that dies gives the keyboard back";
}

TEST_F(Widgets, APasswordCantBeReadInItsBox) {
    const auto drawn = [](KeyboardKind kind, const char* text) {
        auto box = EditBox::create({200, 50});
        box->setKind(kind);
        box->setText(text);
        Surface surface(200, 50);
        surface.draw([&](Canvas& canvas) { box->visit(canvas, {}, 1); });
        return surface.pixels().rgba;
    };
    // Two passwords of the same length have to give the same pixels. The second check shows that
    // the comparison can tell texts apart at all.
    EXPECT_EQ(drawn(KeyboardKind::password, "hero77"), drawn(KeyboardKind::password, "secret"));
    EXPECT_NE(drawn(KeyboardKind::text, "hero77"), drawn(KeyboardKind::text, "secret"));
}

TEST_F(Widgets, EditBoxesTakeTheKeyboardAndTellEachChange) {
    auto box = EditBox::create({200, 50});
    box->setPosition(300, 300);
    auto other = EditBox::create({200, 50});
    other->setPosition(300, 500);
    scene->addChild(box);
    scene->addChild(other);
    auto ground = Panel::create({1280, 720});
    ground->setTouchEnabled(true);
    int below = 0;
    ground->onClick(scene.get(), [&](Widget*) { ++below; });
    scene->addChild(ground, -1);
    std::vector<std::pair<EditEvent, std::string>> events;
    box->onEdit(scene.get(),
                [&](EditBox* sender, EditEvent event) { events.emplace_back(event, sender->text()); });

    tap({300, 300});
    EXPECT_TRUE(box->getIMEOpen());
    keyboard::insert("12");
    keyboard::deleteCharacter();
    // Nothing inserted, nothing told: the events below hold no entry for it.
    keyboard::insert("");
    // One tap closes the first box and opens the other, and the ground behind them hears nothing
    // of it.
    tap({300, 500});
    EXPECT_TRUE(other->getIMEOpen());
    EXPECT_EQ(below, 0);
    using E = EditEvent;
    EXPECT_EQ(events, (std::vector<std::pair<E, std::string>>{
                          {E::opened, ""}, {E::inserted, "12"}, {E::deleted, "1"}, {E::closed, "1"}}));

    tap({900, 100});  // elsewhere: closes and goes on
    EXPECT_FALSE(keyboard::field());
    EXPECT_EQ(below, 1);
    box->setVisible(false);
    tap({300, 300});
    EXPECT_FALSE(box->getIMEOpen());
    EXPECT_EQ(below, 2);

    EXPECT_TRUE(other->openIME());
    keyboard::insert("\n");
    EXPECT_FALSE(other->getIMEOpen());

    // The ground now covers the field, so the tap goes to the ground and the field stays closed.
    ground->setZ(1);  // as a popup that has opened over the field
    tap({300, 500});
    EXPECT_FALSE(other->getIMEOpen());
    EXPECT_EQ(below, 3);
}

TEST_F(Widgets, AFieldMayRefuseTheKeyboardOrToGiveItBack) {
    struct Field final : KeyboardField {
        bool may = true;
        std::string typed;
        bool mayAttach() override { return may; }
        bool mayDetach() override { return may; }
        void insertText(std::string_view text) override { typed += text; }
        void deleteCharacter() override { typed.pop_back(); }
    } first, second;
    std::vector<KeyboardField*> shown;
    keyboard::setShell([&](KeyboardField* field) { shown.push_back(field); });
    second.may = false;
    EXPECT_FALSE(keyboard::open(&second));
    EXPECT_TRUE(keyboard::open(&first));
    EXPECT_FALSE(keyboard::open(&second));
    first.may = false;
    second.may = true;
    EXPECT_FALSE(keyboard::open(&second));
    EXPECT_FALSE(keyboard::close());
    // Here a line break arrives as text like any other; closing on it is up to the field, as the
    // edit box does.
    keyboard::insert("\n");
    EXPECT_EQ(first.typed, "\n");
    EXPECT_EQ(keyboard::field(), &first);
    first.may = true;
    EXPECT_TRUE(keyboard::open(&second));
    EXPECT_TRUE(keyboard::close());
    // The shell is told only of changes that took place: refusals leave no entry, and going from
    // one field to the next gives no null in between.
    EXPECT_EQ(shown, (std::vector<KeyboardField*>{&first, &second, nullptr}));
    // The shell's function refers to `shown`, which ends with this test, so it has to be taken out
    // again.
    keyboard::setShell({});
}
