/*
 * Plays animated figures through the director and checks what they tell, draw and log. The Figures
 * fixture puts a scene in place, adds the animation man and joins the events of a figure into one
 * string, which take() hands over and empties. A test starts a movement, lets time pass with
 * director::step() and compares that string, so the order of events is checked along with the
 * events. The drawing test reads pixels back from an offscreen surface instead. Scene, figures and
 * animations have to be given up in the order the destructor shows.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "LogLines.h"
#include "TestFolder.h"

using namespace engine;

namespace {

// The code blocks of the guide, so that its example stays true.
std::vector<std::string> guideExamples() {
    std::ifstream file(SOURCE_DIR "/docs/animations.md");
    std::stringstream text;
    text << file.rdbuf();
    std::vector<std::string> blocks;
    std::string guide = text.str(), start = "```json\n";
    for (size_t at = guide.find(start); at != std::string::npos; at = guide.find(start, at)) {
        // Moves past the opening mark, so the block starts with its text and the next search
        // cannot find the same mark again.
        at += start.size();
        blocks.push_back(guide.substr(at, guide.find("```", at) - at));
    }
    return blocks;
}

class Figures : public testing::Test {
  protected:
    Figures() {
        director::replaceScene(scene);
        director::step(0);
        // 10 frames a second; "Act" has events at its beginning, twice within and at its end.
        write("man.ExportJson", R"({"name": "man", "rate": 10,
            "bones": [{"name": "hand", "parent": "arm", "at": [10, 0]}, {"name": "arm", "at": [0, 5]}],
            "movements": [
                {"name": "Act", "frames": 10, "keys": {"arm": [[0], [10, 0, 0, 90]]},
                 "events": [[7, "hand", "late"], [0, "arm", "first"], [3, "hand", "early"], [10, "arm", "last"]]},
                {"name": "Idle", "frames": 4, "loop": true}]})");
        animations::add("man.ExportJson");
    }
    ~Figures() override {
        director::reset();
        scene = nullptr;  // what its figures use can only be forgotten without them
        // Balances the add in the constructor. Files are counted, and one that was added twice
        // stays until it is removed twice.
        animations::remove("man.ExportJson");
        animations::forget();
    }

    void write(const std::string& name, std::string_view content) {
        ASSERT_TRUE(files::writeFile(folder.path + name, content));
    }
    Ref<Figure> figure(std::string_view name = "man") {
        auto figure = Figure::create(name);
        figure->onMovement(
            {scene.get(), [this](Figure* sender, MovementEvent event, const std::string& movement) {
                 // The position in this list is the value of the enum, so the names must keep the
                 // order of MovementEvent.
                 const char* names[] = {"started", "completed", "round"};
                 tell(sender, movement + " " + names[static_cast<int>(event)]);
             }});
        figure->onFrame(
            {scene.get(), [this](Figure* sender, const std::string& bone, const std::string& event) {
                 tell(sender, bone + ":" + event);
             }});
        scene->addChild(figure);
        return figure;
    }
    void tell(Figure* sender, const std::string& event) {
        // The event is noted before the reaction runs. When the reaction starts another movement,
        // its started therefore stands behind the event that caused it.
        told += (told.empty() ? "" : ", ") + event;
        if (event == reactTo) reaction(sender);
    }
    // Each expectation sees only what was told since the last call.
    std::string take() { return std::exchange(told, ""); }

    TestFolder folder;
    Ref<Scene> scene = Scene::create();
    LogLines log;
    std::vector<std::string>& lines = log.lines;
    std::string told, reactTo;
    std::function<void(Figure*)> reaction;
};

TEST_F(Figures, TellTheStartInsideThePlayCallAndTheRestInTheOrderOfTime) {
    const std::string act = "arm:first, hand:early, hand:late, arm:last, ";
    auto man = figure();
    // Steps of any size, at any speed, tell the same.
    for (float speed : {0.3f, 1.f, 7.f}) {
        for (float seconds : {1 / 60.f, 0.25f, 5.f}) {
            man->setSpeed(speed);
            man->play("Act");
            // Only the start is told within play(). The event at frame 0 waits for the next step.
            EXPECT_EQ(take(), "Act started");
            // At speed 0.3 the one second of Act takes 3.3 seconds, so 4 are enough for each
            // speed. At speed 7 a step of 5 seconds passes the whole movement at once and still
            // may not lose or swap an event.
            for (float time = 0; time < 4; time += seconds) director::step(seconds);
            EXPECT_EQ(take(), act + "Act completed") << speed << " " << seconds;
        }
    }
    man->setSpeed(1);
    man->play("Act", Loop::forever);
    // 2.1 seconds are 21 frames: two full rounds and one frame of the third. At the seam the event
    // of frame 10 comes first, then the round, then the event of frame 0.
    director::step(2.1f);
    EXPECT_EQ(take(), "Act started, " + act + "Act round, " + act + "Act round, arm:first");
    // Movements can be chosen by their position, and 1 is Idle. Without a Loop the file decides,
    // so it goes round at frames 4 and 8 of the 10 that pass here; Loop::once below overrules the
    // file.
    man->play(1);
    for (int i = 0; i < 60; ++i) director::step(1 / 60.f);
    EXPECT_EQ(take(), "Idle started, Idle round, Idle round");
    man->play("Idle", Loop::once);
    director::step(3);
    EXPECT_EQ(take(), "Idle started, Idle completed");
}

TEST_F(Figures, LeaveOutWhatLiesBeforeAJump) {
    auto man = figure();
    // The step below is 6.5 frames long. From frame 4 it ends at 0.5 of the next round, from 7 at
    // 3.5, and the event on frame 7 itself is still told. Frames outside the movement are moved to
    // its ends: -5 acts like 0, and after 99 only the last event is left of the round.
    const std::pair<int, std::string> cases[] = {{4, "hand:late, arm:last, Act round, arm:first"},
                                                 {7, "hand:late, arm:last, Act round, arm:first, hand:early"},
                                                 {99, "arm:last, Act round, arm:first, hand:early"},
                                                 {-5, "arm:first, hand:early"}};
    for (const auto& [frame, expected] : cases) {
        man->play("Act", Loop::forever);
        man->jumpTo(frame);
        take();
        director::step(0.65f);
        EXPECT_EQ(take(), expected) << frame;
    }
}

TEST_F(Figures, StandStillWhilePausedOrWithoutSpeed) {
    auto man = figure();
    man->play("Act");
    take();
    // A negative speed does not play backwards, and one that is no number must not spoil the time
    // reached so far.
    for (float speed : {0.f, -2.f, std::nanf("")}) {
        man->setSpeed(speed);
        director::step(3);
    }
    man->setSpeed(1);
    man->pause();
    director::step(3);
    EXPECT_EQ(take(), "");
    man->resume();
    // Half a second is 5 frames from the start, which reaches the events at 0 and 3 but not the
    // one at 7. The time spent standing still is not made up for.
    director::step(0.5f);
    EXPECT_EQ(take(), "arm:first, hand:early");
}

TEST_F(Figures, TellNothingMoreOnceAHandlerChangedTheMovement) {
    struct Case {
        const char* reactTo;
        std::function<void(Figure*)> reaction;
        const char* expected;
    };
    // A handler may change or remove the figure that is calling it. What was still due in that
    // step is then dropped, even after a jump to frame 0. Taking away the frame handler is
    // different: the bones fall silent, but the movement goes on to its end.
    const Case cases[] = {
        {"hand:early", [](Figure* man) { man->play("Idle"); }, "arm:first, hand:early, Idle started"},
        {"Act completed", [](Figure* man) { man->play("Idle", Loop::once); },
         "arm:first, hand:early, hand:late, arm:last, Act completed, Idle started"},
        {"hand:early", [](Figure* man) { man->removeFromParent(); }, "arm:first, hand:early"},
        {"hand:late", [](Figure* man) { man->pause(); }, "arm:first, hand:early, hand:late"},
        {"hand:late", [](Figure* man) { man->jumpTo(0); }, "arm:first, hand:early, hand:late"},
        {"arm:first", [](Figure* man) { man->onFrame({}); }, "arm:first, Act completed"},
    };
    for (const Case& each : cases) {
        figure()->play("Act");  // held by the scene alone
        take();
        reactTo = each.reactTo;
        reaction = each.reaction;
        // Nine seconds in one step, so all that would follow the reaction falls into the same
        // call.
        director::step(9);
        EXPECT_EQ(take(), each.expected);
        reactTo.clear();
        scene->removeAllChildren();
    }
}

TEST_F(Figures, KeepGoingWithoutTheAnimationOrTheMovement) {
    for (const char* name : {"nobody", "man"}) {
        lines.clear();
        // The second pass meets the same missing names again and must add no lines to the log.
        for (int i = 0; i < 2; ++i) {
            scene->removeAllChildren();
            auto man = figure(name);
            man->play("Fly");
            // A movement that can't be found still runs for one second: nothing at 0.9, completed
            // at 1.1. Game code that waits for the end therefore goes on.
            director::step(0.9f);
            EXPECT_EQ(take(), "Fly started");
            director::step(0.2f);
            EXPECT_EQ(take(), "Fly completed");
            man->play(8, Loop::forever);
            director::step(2);
            EXPECT_EQ(take(), "8 started, 8 round, 8 round");
        }
        EXPECT_EQ(lines.size(), name == std::string("man") ? 2u : 1u);  // "Fly" and 8; the name
    }
}

TEST_F(Figures, LiveLongerThanTheirFile) {
    auto man = figure();
    animations::add("man.ExportJson");
    // The file was added twice by now, so this removal leaves it in use and a new figure still
    // finds its movements.
    animations::remove("man.ExportJson");
    EXPECT_EQ(Figure::create("man")->movements(), (std::vector<std::string>{"Act", "Idle"}));
    animations::remove("man.ExportJson");
    animations::forget();
    // The file is forgotten, but this figure holds on to what it was made from and plays to the
    // end. New figures of that name are empty until the file is added again.
    man->play("Act");
    director::step(2);
    EXPECT_EQ(take(), "Act started, arm:first, hand:early, hand:late, arm:last, Act completed");
    EXPECT_TRUE(Figure::create("man")->movements().empty());
    // The next battle finds it ready.
    animations::add("man.ExportJson");
    EXPECT_FALSE(Figure::create("man")->movements().empty());
}

TEST_F(Figures, RefuseWrongFilesWithOneLineThatNamesThem) {
    const std::string bone = R"("bones": [{"name": "a"}])";
    // Besides broken JSON these are values that would do harm later: 10,000 nested brackets, 5 MiB
    // of blanks, bones that are each other's parent, a parent that does not exist, an event at
    // frame 9 of 5 and keys that run backwards.
    const std::string cases[] = {
        "",
        R"({"name": "bad", "bones": [{"name")",
        std::string(10'000, '['),
        std::string(5 << 20, ' '),
        R"(["bad"])",
        R"({"bones": []})",
        R"({"name": "bad", "colour": 1})",
        R"({"name": "bad", "rate": 0})",
        R"({"name": "bad", "bones": [{"name": "a", "parent": "b"}, {"name": "b", "parent": "a"}]})",
        R"({"name": "bad", "bones": [{"name": "a", "parent": "x"}]})",
        R"({"name": "bad", "bones": [{"name": "a", "at": [1e300, 0]}]})",
        R"({"name": "bad", "movements": [{"name": "m", "frames": 0}]})",
        R"({"name": "bad", "movements": [{"name": "m", "frames": 1e9}]})",
        R"({"name": "bad", "movements": [{"name": "m", "frames": 5, "events": [[9, "a", "e"]]}]})",
        R"({"name": "bad", )" + bone +
            R"(, "movements": [{"name": "m", "frames": 5, "keys": {"a": [[3], [1]]}}]})",
        R"({"name": "bad", )" + bone +
            R"(, "movements": [{"name": "m", "frames": 5, "keys": {"a": [[0, 0, 0, 0, 1, 1, 255, 4]]}}]})",
    };
    for (const std::string& content : cases) {
        write("bad.ExportJson", content);
        lines.clear();
        EXPECT_FALSE(animations::add("bad.ExportJson"));
        ASSERT_EQ(lines.size(), 1u) << content.substr(0, 200);
        EXPECT_NE(lines[0].find("bad.ExportJson"), std::string::npos) << lines[0];
        // The next case uses the same name with other content, so nothing of this one may stay
        // behind.
        animations::remove("bad.ExportJson");
        animations::forget();
    }
}

TEST_F(Figures, AreDrawnBoneByBoneAndNeverReadBackwards) {
    OffscreenSurface surface(200, 100);
    ASSERT_TRUE(surface.isReady());
    // Frame and design have the same size, so one unit of the scene is one pixel in the checks
    // below.
    director::setFrameSize(200, 100);
    director::setDesignResolution(200, 100, director::Policy::fixedWidth);
    // Two sprites of 20 x 10, each of two colours side by side: the character and its twin for mirrored men.
    Pixels sheet{40, 10, {}};
    const uint8_t colours[4][4] = {{255, 0, 0, 255}, {0, 0, 255, 255}, {0, 255, 0, 255}, {255, 255, 0, 255}};
    for (int i = 0; i < 400; ++i) {
        // i % 40 is the column and each colour is ten wide: pixel 65 is column 25, third colour,
        // green. The two pointers add the four bytes of one colour.
        sheet.rgba.insert(sheet.rgba.end(), colours[i % 40 / 10], colours[i % 40 / 10] + 4);
    }
    write("sign.png", encodePng(sheet));
    write("sign.plist",
          R"({"picture": "sign.png", "sprites": {"sign": [0, 0, 20, 10], "twin": [20, 0, 20, 10]}})");
    write("sign.ExportJson", R"({"name": "sign", "lists": ["sign.plist"], "bones": [
        {"name": "pole", "at": [40, 0]},
        {"name": "sign", "parent": "pole", "picture": "sign", "mirrored": "twin", "anchor": [0, 0.5]}],
        "movements": [{"name": "Lift", "frames": 24, "keys": {"pole": [[0], [24, 0, 20, 0, 1, 1, 0]]}}]})");
    animations::add("sign.ExportJson");
    auto sign = figure("sign");
    sign->setPosition(100, 50);
    auto at = [](int x, int y) {
        static const std::map<std::array<int, 3>, std::string> names{{{0, 0, 0}, "-"},
                                                                     {{255, 0, 0}, "red"},
                                                                     {{0, 0, 255}, "blue"},
                                                                     {{0, 255, 0}, "green"},
                                                                     {{255, 255, 0}, "yellow"}};
        Pixels frame = readFrame();
        // Rows are stored from the top while y counts from the bottom, so y 50 is row 49.
        const uint8_t* pixel = &frame.rgba[static_cast<size_t>((99 - y) * 200 + x) * 4];
        auto name = names.find({pixel[0], pixel[1], pixel[2]});
        return name == names.end() ? "other" : name->second;
    };
    director::draw();
    // The figure stands at 100 and the pole 40 further, so the sign covers 140 to 160. The points
    // lie left of it, in its two halves and right of it.
    EXPECT_EQ(at(135, 50) + at(145, 50) + at(155, 50) + at(165, 50), "-redblue-");
    // Mirrored, the sign covers 40 to 60 and shows the twin. Green stays left of yellow as in the
    // sheet, so the twin itself is not turned round.
    sign->setScale(-1, 1);
    director::draw();
    EXPECT_EQ(at(35, 50) + at(45, 50) + at(55, 50) + at(65, 50), "-greenyellow-");
    sign->setScale(1);
    sign->play("Lift");
    // Frame 12 of 24 is halfway: 10 of the 20 units up, and half the opacity gone. The sign now
    // covers y 55 to 65 and has left y 50, and its faded red matches none of the named colours.
    sign->jumpTo(12);
    director::draw();
    EXPECT_EQ(at(145, 50) + at(145, 60), "-other");  // ten higher and half faded
    sign->jumpTo(0);
    // The tint multiplies, so blue turns the red half black, which reads as - just like the
    // background, and leaves the blue half as it is.
    sign->setTint({0, 0, 255, 255});
    director::draw();
    EXPECT_EQ(at(145, 50) + at(155, 50), "-blue");
    sign->setBonePicture("sign", "");
    director::draw();
    // Looks at the blue half, since the other one was black before and would prove nothing.
    EXPECT_EQ(at(155, 50), "-");
    animations::remove("sign.ExportJson");
}

TEST_F(Figures, MoveAsTheGuideSays) {
    auto examples = guideExamples();
    // The guide must keep exactly two JSON blocks, the sprite list first and the animation second,
    // as they are used by position.
    ASSERT_EQ(examples.size(), 2u);
    write("wave0.plist", examples[0]);
    write("wave.ExportJson", examples[1]);
    ASSERT_TRUE(animations::add("wave.ExportJson"));
    auto wave = figure("wave");
    wave->play("Hello");
    EXPECT_FLOAT_EQ(wave->duration(), 1);
    // A quarter second past the end of a one-second movement: one round is complete, and the wave
    // is told once because its frame is not reached again yet.
    director::step(1.25f);
    EXPECT_EQ(take(), "Hello started, hand:Wave, Hello round");
    animations::remove("wave.ExportJson");
}

}  // namespace
