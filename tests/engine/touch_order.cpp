/*
 * Sends made-up touches into a small scene and checks who hears them and in what order. The
 * fixture's helpers build receivers that append to one string, and tap() hands that string back
 * and empties it, so an expectation reads as the order of delivery. Receivers are asked by
 * priority, the smaller number first, and within one priority from the top of the drawing order
 * down.
 */
#include "engine/scene/Action.h"
#include "engine/ui/Widget.h"
#include "scene_stage.h"

using namespace engine;

namespace {

// Widgets and listeners are 100 × 100 at their place and write down what they hear: "a+" pressed, "a~" moved,
// "a!" released, "a-" cancelled, "a*" clicked.
class Touches : public Stage {
  protected:
    Ref<Widget> widget(const std::string& name, Vec2 position = {}, Node* parent = nullptr, int z = 0) {
        auto created = make<Widget>();
        created->setName(name);
        created->setAnchor({0, 0});
        created->setSize({100, 100});
        created->setPosition(position);
        created->setTouchEnabled(true);
        // The event's number picks its sign from "+~!-", so the enum has to keep the order
        // pressed, moved, released, cancelled.
        created->onTouch(scene.get(), [this, name](Widget*, TouchEvent event) {
            heard += name + "+~!-"[static_cast<int>(event)] + " ";
        });
        created->onClick(scene.get(), [this, name](Widget*) { heard += name + "* "; });
        (parent ? parent : scene.get())->addChild(created, z);
        return created;
    }
    // A listener is given no size and hears a touch anywhere. It answers each press with true and
    // so is sent the rest of that touch; with `swallow` nobody after it hears the touch.
    Ref<Node> listener(const std::string& name, int priority, bool swallow,
                       std::function<void()> onBegan = {}, int z = 0) {
        auto node = Node::create();
        scene->addChild(node, z);
        auto say = [this, name](const char* what) {
            return [this, name, what](const Touch&) { heard += name + what + " "; };
        };
        touch::listen(node, priority,
                      {[=, this](const Touch&) {
                           heard += name + "+ ";
                           if (onBegan) onBegan();
                           return true;
                       },
                       say("~"), say("!"), say("-"), swallow});
        return node;
    }
    std::string tap(Vec2 position = {50, 50}) {
        touch::began(0, position);
        touch::ended(0, position);
        return std::exchange(heard, {});
    }
    std::string heard;
};

TEST_F(Touches, OnlyTheTopmostWidgetHearsATouch) {
    auto parent = widget("parent"), child = widget("child", {20, 20}, parent);
    widget("below", {}, nullptr, -1);
    EXPECT_EQ(tap(), "child+ child! child* ");
    EXPECT_EQ(tap({10, 10}), "parent+ parent! parent* ");
    child->setTouchEnabled(false);
    EXPECT_EQ(tap(), "parent+ parent! parent* ");
    parent->setZ(-2);
    EXPECT_EQ(tap(), "below+ below! below* ");
    EXPECT_EQ(tap({300, 300}), "");
}

TEST_F(Touches, TheSwitchesOfAllAncestorsCount) {
    auto panel = Node::create();
    // The button sticks out of the panel, 100 x 100 in 60 x 60. So {80, 80} hits it outside the
    // panel, which matters only while the panel clips.
    panel->setAnchor({0, 0});
    panel->setSize({60, 60});
    scene->addChild(panel);
    auto button = widget("b", {}, panel);
    struct Case {
        std::function<void(bool)> change;
        Vec2 at;
        bool heardWhileOn;
    };
    for (auto& [change, at, heardWhileOn] : {
             Case{[&](bool on) { panel->setVisible(!on); }, {50, 50}, false},
             Case{[&](bool on) { panel->setEnabled(!on); }, {50, 50}, false},
             Case{[&](bool on) { button->setVisible(!on); }, {50, 50}, false},
             Case{[&](bool on) { panel->setClipping(on); }, {80, 80}, false},
             Case{[&](bool on) { panel->setClipping(on); }, {50, 50}, true},
             Case{[&](bool on) { panel->setOpacity(on ? 0 : 255); }, {50, 50}, true},
             Case{[&](bool on) { button->setBright(!on); }, {50, 50}, true},
             Case{[&](bool on) { button->setScale(on ? 0 : 1); }, {50, 50}, false},
         }) {
        change(true);
        EXPECT_EQ(tap(at) != "", heardWhileOn);
        EXPECT_EQ(touch::receiverAt(at) != nullptr, heardWhileOn);
        change(false);
        // Heard again once the switch is back, which also shows that a silent case was silent
        // because of its switch.
        EXPECT_NE(tap(at), "");
    }
}

TEST_F(Touches, PrioritiesThenOneDrawingOrderOverLayersAndListeners) {
    widget("scene");
    auto popup = UiLayer::create(), inner = UiLayer::create();
    scene->addChild(popup, 1);
    popup->addChild(inner);
    widget("inner", {}, inner);
    EXPECT_EQ(tap(), "inner+ inner! inner* ");

    // A listener between the two in the drawing order, and one that is drawn at the top but asked last.
    auto middle = listener("middle", 0, true);
    auto town = listener("town", 200, true, {}, 9);
    EXPECT_EQ(tap(), "inner+ inner! inner* ");
    middle->setZ(2);
    EXPECT_EQ(tap(), "middle+ middle! ");
    // The layer hands its priority on to the layer inside it, and -1 is asked before the 0 of
    // "middle" whatever their z.
    popup->setPriority(-1);
    EXPECT_EQ(inner->priority(), -1);
    EXPECT_EQ(tap(), "inner+ inner! inner* ");
    inner->setPriority(300);
    EXPECT_EQ(tap(), "middle+ middle! ");
    middle->removeFromParent();
    EXPECT_EQ(tap(), "scene+ scene! scene* ");
    scene->child("scene")->removeFromParent();
    EXPECT_EQ(tap(), "town+ town! ");
    town->setVisible(false);
    EXPECT_EQ(tap(), "inner+ inner! inner* ");
    popup->setTouchOn(false);
    EXPECT_EQ(tap(), "");
}

TEST_F(Touches, EachReceiverIsLookedForAfterTheOneBeforeHasAnswered) {
    auto button = widget("b");
    // Both listeners let the touch through, and the later one, drawn on top, is asked first.
    // "first" hides the button during the press, so the search for the next receiver no longer
    // finds it; a list drawn up beforehand would still hold it.
    listener("first", -128, false, [&] { button->setVisible(false); });
    listener("second", -128, false);
    EXPECT_EQ(tap(), "second+ first+ second! first! ");
    button->setVisible(true);
    scene->removeAllChildren();
    widget("b");
    // The other way round: a widget made during the press is found by that same touch, ahead of
    // "b".
    listener("opener", -128, false, [&] { widget("overlay", {}, nullptr, 5); });
    EXPECT_EQ(tap(), "opener+ overlay+ opener! overlay! overlay* ");
}

TEST_F(Touches, ATouchStaysWithItsReceiverToTheEnd) {
    auto button = widget("b");
    listener("town", -128, false);
    touch::began(0, {50, 50});
    widget("overlay", {}, nullptr, 9);
    touch::moved(0, {500, 500});
    EXPECT_EQ(button->touchStart(), (Vec2{50, 50}));
    EXPECT_EQ(button->touchPosition(), (Vec2{500, 500}));
    touch::began(1, {50, 50});  // a second finger presses nothing
    touch::ended(1, {50, 50});
    // Lifted outside the widget, the touch ends for "b" as cancelled and without a click, while
    // the listener hears a release.
    touch::ended(0, {500, 500});
    EXPECT_EQ(heard, "town+ b+ town~ b~ town! b- ");
    // A thumb that rests where no widget is doesn't keep the other fingers off.
    heard.clear();
    touch::began(0, {800, 500});
    // "town" already holds finger 0 and isn't told of finger 1; the widget can be pressed because
    // finger 0 holds none.
    touch::began(1, {50, 50});
    touch::ended(1, {50, 50});
    touch::ended(0, {800, 500});
    EXPECT_EQ(heard, "town+ overlay+ overlay! overlay* town! ");
}

TEST_F(Touches, AWidgetThatShrinksUnderTheFingerIsStillTapped) {
    auto row = widget("row", {100, 100});
    // This replaces the handler from widget(), so only clicks are written down. At scale 0.8 the
    // row ends at 180 and no longer reaches {195, 105}, yet the tap counts; 205 is outside even
    // the full row.
    row->onTouch(scene.get(),
                 [](Widget* touched, TouchEvent) { touched->setScale(touched->isPressed() ? 0.8f : 1); });
    EXPECT_EQ(tap({195, 105}), "row* ");
    touch::began(0, {195, 105});
    touch::ended(0, {205, 105});
    EXPECT_EQ(heard, "");
}

TEST_F(Touches, HandlersMayCloseTheirScreen) {
    auto screen = Node::create();
    scene->addChild(screen);
    auto button = widget("b", {}, screen);
    int clicks = 0;
    // A raw pointer, since a Ref kept in the button's handler would let the screen own itself
    // through its child.
    button->onTouch(screen.get(), [raw = screen.get()](Widget*, TouchEvent event) {
        if (event == TouchEvent::released) raw->removeFromParent();
    });
    button->onClick(screen.get(), [&](Widget*) { ++clicks; });
    Weak<Node> weak(screen);
    // With the test's own references gone, removeFromParent destroys the screen and the button in
    // the middle of the button's handler, and no click may follow.
    screen = nullptr;
    button = nullptr;
    EXPECT_EQ(tap(), "");
    EXPECT_FALSE(weak);
    EXPECT_EQ(clicks, 0);
}

TEST_F(Touches, AWidgetThatGoesWhileHeldIsCancelledForThoseWhoLive) {
    auto list = Node::create();
    scene->addChild(list);
    widget("cell", {}, list);
    touch::began(0, {50, 50});
    // Removing the cell sends the cancel. The handler can still write it down because it is tied
    // to the scene, not to the list.
    list->removeAllChildren();
    EXPECT_EQ(heard, "cell+ cell- ");
    touch::ended(0, {50, 50});
    EXPECT_EQ(heard, "cell+ cell- ");

    heard.clear();
    auto from = widget("from"), to = widget("to", {200, 0});
    touch::began(0, {50, 50});
    // The held touch changes hands: "from" is cancelled, and "to" hears the rest without a press
    // of its own. It is clicked because {250, 50} lies within its 200 to 300.
    touch::take(from, to);
    touch::moved(0, {60, 50});
    touch::ended(0, {250, 50});
    EXPECT_EQ(heard, "from+ from- to~ to! to* ");

    heard.clear();
    touch::began(0, {50, 50});
    from->setVisible(false);  // hidden under the finger: no click
    touch::ended(0, {50, 50});
    EXPECT_EQ(heard, "from+ from- ");
}

TEST_F(Touches, SceneSwitches) {
    widget("old");
    listener("town", -128, false);
    auto next = Scene::create();
    touch::began(0, {50, 50});
    director::replaceScene(next, 0.5f);
    touch::ended(0, {50, 50});
    EXPECT_EQ(std::exchange(heard, {}), "town+ old+ town- old- ");
    EXPECT_EQ(tap(), "");
    // Touches reach nobody until this first step; then the new scene hears them, with only 0.1 of
    // the 0.5 seconds gone.
    director::step(0.1f);
    widget("new", {}, next);
    EXPECT_EQ(tap(), "new+ new! new* ");
}

TEST_F(Touches, PausedGamesStillReact) {
    director::pause();
    director::stopLoop();
    widget("b");
    director::step(0.1f);
    EXPECT_EQ(tap(), "b+ b! b* ");
}

TEST_F(Touches, ACloneLooksTheSameAndHearsNothing) {
    auto cell = widget("cell");
    auto label = widget("label", {5, 6}, cell, 3);
    label->setTag(42);
    label->setBright(false);
    label->setTint({1, 2, 3});
    widget("second", {}, cell, -1)->setEnabled(false);
    auto copy = cell->clone();
    scene->removeAllChildren();
    scene->addChild(copy);
    ASSERT_EQ(copy->children().size(), 2u);
    auto* first = dynamic_cast<Widget*>(copy->findTag(42));
    ASSERT_TRUE(first);
    // The children come in the order of adding, not by z: 3 stands before -1.
    EXPECT_EQ(copy->children()[0], first);
    EXPECT_EQ(first->name(), "label");
    EXPECT_EQ(first->position(), (Vec2{5, 6}));
    EXPECT_EQ(first->z(), 3);
    EXPECT_EQ(first->tint(), (Color{1, 2, 3}));
    EXPECT_FALSE(first->isBright());
    EXPECT_TRUE(first->isTouchEnabled());
    EXPECT_FALSE(copy->child("second")->isEnabled());
    // The copied label lies under the finger with touch switched on, so silence means that the
    // handlers weren't copied.
    EXPECT_EQ(tap(), "");
}

}  // namespace
