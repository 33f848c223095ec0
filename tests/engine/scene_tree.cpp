/*
 * Checks the tree of nodes: the order of hooks, moving, refusals, drawing order, searching and
 * coordinates. Probes write their hooks into the diary, which taken() empties at each comparison.
 * A node enters and leaves with the running scene, closes once for good, and dies when the last
 * reference goes, so closing and dying are checked apart. Each test ends with the check in Stage
 * that no error lines are left.
 */
#include "engine/scene/Action.h"
#include "scene_stage.h"

using namespace engine;

namespace {

using Tree = Stage;
using Diary = Probe::Diary;

// All nodes enter before the first is shown, and all leave before the first closes, parents ahead
// of children each time.
TEST_F(Tree, RemovalClosesInsideTheCallParentsFirstAndOnlyOnce) {
    auto screen = probe("screen");
    screen->addChild(probe("a"));
    screen->addChild(probe("b"));
    scene->addChild(screen);
    EXPECT_EQ(taken(),
              (Diary{"screen enters", "a enters", "b enters", "screen shown", "a shown", "b shown"}));

    // Keeps "a" alive past its parent: it closes with the rest but dies only when this is dropped.
    Ref<Node> held = screen->child("a");
    screen->removeFromParent();
    EXPECT_EQ(taken(),
              (Diary{"screen leaves", "a leaves", "b leaves", "screen closes", "a closes", "b closes"}));
    screen->removeFromParent();
    screen = nullptr;
    EXPECT_EQ(taken(), (Diary{"screen dies", "b dies"}));
    held = nullptr;
    EXPECT_EQ(taken(), (Diary{"a dies"}));
}

TEST_F(Tree, ANodeThatWasNeverAddedClosesBeforeItDies) {
    // The guide is a temporary and loses its last reference at the end of this statement.
    probe("guide")->addChild(probe("arrow"));
    EXPECT_EQ(taken(), (Diary{"guide closes", "arrow closes", "guide dies", "arrow dies"}));

    Ref<Node> saved;
    auto keeper = probe("keeper");
    // The hook takes a new reference while the last one is being dropped. The node has to survive
    // that, and mustn't close a second time when it finally dies.
    keeper->onClosed = [&, raw = keeper.get()] { saved = raw; };
    keeper = nullptr;
    EXPECT_EQ(taken(), (Diary{"keeper closes"}));
    saved = nullptr;
    EXPECT_EQ(taken(), (Diary{"keeper dies"}));
}

TEST_F(Tree, HooksMayChangeTheListsThatAreWalked) {
    auto first = probe("first"), second = probe("second"), third = probe("third");
    Node* raw = second;
    // While the group is being closed, its first child removes the second, moves the third back
    // into the scene and adds another node there. The third has left but not closed, so it can
    // enter again.
    first->onClosed = [&, parent = scene.get()] {
        raw->removeFromParent();
        third->moveTo(parent);
        parent->addChild(probe("next"));
    };
    auto group = probe("group");
    for (auto* child : {&first, &second, &third}) group->addChild(*child);
    scene->addChild(group);
    // Now only the group holds the second one. It dies at the very end, so the walk itself must
    // keep it alive until then.
    second = nullptr;
    taken();
    group->removeFromParent();
    EXPECT_EQ(taken(), (Diary{"group leaves", "first leaves", "second leaves", "third leaves", "group closes",
                              "first closes", "second closes", "third enters", "third shown", "next enters",
                              "next shown", "second dies"}));
    EXPECT_EQ(scene->children().size(), 2u);
    EXPECT_TRUE(third->isRunning());

    // All at once, while the first one puts something new in.
    third->onClosed = [&] { scene->addChild(probe("late")); };
    scene->removeAllChildren();
    ASSERT_EQ(scene->children().size(), 1u);
    EXPECT_EQ(scene->children()[0]->name(), "late");
}

TEST_F(Tree, ChildrenAddedWhileTheParentEntersAreShownWithIt) {
    auto battle = probe("battle");
    // The scene is already running, so "logic" enters inside addChild, but is shown only after its
    // parent.
    battle->onEntered = [&, raw = battle.get()] {
        raw->addChild(probe("logic"));
        EXPECT_EQ(diary.back(), "logic enters");
    };
    scene->addChild(battle);
    EXPECT_EQ(taken(), (Diary{"battle enters", "logic enters", "battle shown", "logic shown"}));
}

TEST_F(Tree, MovingKeepsTimersActionsAndLife) {
    auto mark = probe("mark");
    auto left = Node::create(), right = Node::create(), outside = Node::create();
    scene->addChild(left);
    scene->addChild(right);
    left->addChild(mark);
    int ticks = 0;
    mark->every("tick", 0.1f, [&] { ++ticks; });
    mark->run(moveBy(1, {100, 0}));
    taken();
    // Both parents are in the running scene, so no hook is called at all.
    mark->moveTo(right, 5);
    EXPECT_EQ(taken(), Diary{});
    EXPECT_EQ(mark->parent(), right);
    EXPECT_TRUE(left->children().empty());
    director::step(0.1f);
    EXPECT_EQ(ticks, 1);
    EXPECT_NEAR(mark->position().x, 10, 0.01);

    // Outside the scene the node leaves without closing. Its timer waits and goes on once it is
    // back.
    mark->moveTo(outside);
    EXPECT_EQ(taken(), (Diary{"mark leaves"}));
    director::step(0.1f);
    EXPECT_EQ(ticks, 1);
    mark->moveTo(left);
    director::step(0.1f);
    EXPECT_EQ(ticks, 2);
}

TEST_F(Tree, WhatCannotBeAddedIsRefusedWithALine) {
    auto parent = Node::create(), child = Node::create(), gone = Node::create();
    parent->addChild(child);
    scene->addChild(parent);
    scene->addChild(gone);
    // Closed for good by this, and so refused below, although it has no parent.
    gone->removeFromParent();
    // One line each for a parent put under its own child, a child that already has a parent, a
    // closed node, a null, and a move below oneself.
    child->addChild(parent);
    scene->addChild(child);
    scene->addChild(gone);
    scene->addChild(nullptr);
    parent->moveTo(child);
    EXPECT_EQ(child->parent(), parent);
    EXPECT_EQ(scene->children().size(), 1u);
    // Takes the lines out as well, or the destructor would find them.
    EXPECT_EQ(std::exchange(errors, {}).size(), 5u);
}

TEST_F(Tree, DrawingOrderFollowsZThenTheOrderOfAdding) {
    auto order = [&] {
        std::string names;
        for (Node* child : scene->childrenInDrawingOrder()) names += child->name();
        return names;
    };
    for (auto [name, z] : {std::pair{"a", 0}, {"b", 2}, {"c", 0}, {"d", -1}, {"e", 2}}) {
        auto child = Node::create();
        child->setName(name);
        scene->addChild(child, z);
    }
    EXPECT_EQ(order(), "dacbe");
    // Among equals the order of adding decides, not that of setZ: "a" was added before "b" and so
    // goes in front of it in the list.
    scene->child("a")->setZ(2);
    EXPECT_EQ(order(), "dcabe");
    scene->child("b")->removeFromParent();
    EXPECT_EQ(order(), "dcae");
}

TEST_F(Tree, FindingLooksDepthFirstAtTheNodeItselfToo) {
    auto named = [](std::string name, int tag) {
        auto node = Node::create();
        node->setName(std::move(name));
        node->setTag(tag);
        return node;
    };
    auto panel = named("panel", 1), deep = named("head", 2), direct = named("head", 3);
    auto frame = named("frame", 4);
    frame->addChild(deep);
    panel->addChild(frame);
    panel->addChild(direct);
    EXPECT_EQ(panel->find("panel"), panel);
    // The frame was added first, so the search goes down into it before it reaches the nearer
    // "head", which child() finds.
    EXPECT_EQ(panel->find("head"), deep);
    EXPECT_EQ(panel->child("head"), direct);
    EXPECT_EQ(panel->findTag(2), deep);
    EXPECT_EQ(panel->childWithTag(2), nullptr);
    EXPECT_EQ(panel->find("nobody"), nullptr);
}

// Names a size of its own and passes its position on, as tips do.
class Redirecting : public Node {
  public:
    Redirecting() { addChild(inner); }
    using Node::setPosition;
    // The node itself stays at the origin.
    void setPosition(Vec2 position) override { inner->setPosition(position); }
    Size size() const override { return {500, 500}; }
    Ref<Node> inner = Node::create();
};

TEST_F(Tree, CoordinatesFollowAnchorScaleRotationAndScrolling) {
    struct Scrolled : Node {
        using Node::setChildrenOffset;
    };
    auto parent = make<Scrolled>();
    parent->setSize({100, 50});
    parent->setPosition(300, 200);
    parent->setScale(-2, 1);
    parent->setChildrenOffset({0, 10});
    auto child = Node::create();
    child->setSize({20, 10});
    child->setAnchor({0, 0});
    child->setPosition(10, 0);
    parent->addChild(child);
    scene->addChild(parent);
    // The child's corner is at (10, 0), scrolled to (10, 10). Less the parent's centre (50, 25)
    // that is (-40, -15), scaled (80, -15), and with the position (380, 185).
    EXPECT_EQ(child->toWorld({0, 0}), (Vec2{380, 185}));
    // The mirrored width runs to the left, from 380 to 340, and the bounds still have a positive
    // size.
    EXPECT_EQ(child->worldBounds(), (Rect{340, 185, 40, 10}));
    EXPECT_EQ(child->toLocal({380, 185}), (Vec2{0, 0}));

    child->setRotation(90);  // clockwise: what pointed right points down
    Vec2 tip = child->toWorld({20, 0});
    EXPECT_NEAR(tip.x, 380, 1e-4);
    EXPECT_NEAR(tip.y, 165, 1e-4);

    // Nothing can be mapped back through a scale of 0, so even the point where all has collapsed
    // is not inside.
    parent->setScale(0);
    EXPECT_FALSE(child->contains({300, 200}));

    auto tips = make<Redirecting>();
    scene->addChild(tips);
    tips->setPosition(40, 40);
    // The anchor goes by the size that was set, not by the overridden size(): half of 500 would
    // put this corner at -250. contains() below doesn't use the 500 either.
    EXPECT_EQ(tips->toWorld({0, 0}), (Vec2{0, 0}));
    EXPECT_EQ(tips->inner->toWorld({0, 0}), (Vec2{40, 40}));
    EXPECT_FALSE(tips->contains({10, 10}));
}

}  // namespace
