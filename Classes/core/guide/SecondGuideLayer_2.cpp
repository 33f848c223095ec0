/*
 * Lays one guide step over the battle or the town. `TryDoNewGuide` first checks that the control
 * under the ring can be touched, then builds the overlay, whose four dark panels leave only the
 * ring open. A timer repeats the check while the overlay stands. Using the control or skipping
 * moves the guide on; removal by the timer doesn't, so the step stays due.
 */
#include "core/guide/SecondGuideLayer_2.h"

#include "core/ComLoadingLayer.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/ImageView.h"

using namespace engine;

namespace {

std::string layoutOf(const GuideData& step) { return "ui/NewVersionGuideV1/" + step.data2; }

// All but the ring is covered: where nothing can be touched in it, the player could not go on. What is much
// larger than the ring lies behind the control, or over it.
bool showsControl(Node& layout) {
    // The test asks what would receive a touch in the middle of the ring, or at the circle. For a
    // ring of 100 by 80 at (200, 300) that is (250, 340) plus the margins, and a receiver of up to
    // 150 by 120 counts as the control.
    const auto ring = layout.find<Widget>("Panel_Ring"), circle = layout.find<Widget>("ImageView_Circle");
    // Without a ring there is no place to test, so the step may show.
    if (!ring) return true;
    const GamePlayer* player = GamePlayer::GetPlayer();
    const Vec2 margin{player->horizontalMargin(), player->verticalMargin()};
    const auto [width, height] = ring->size();
    const auto isControl = [&, width = width, height = height](Vec2 place) {
        const Widget* touched = touch::receiverAt(place + margin);
        constexpr float larger = 1.5f;
        return touched && touched->worldBounds().width <= larger * width &&
               touched->worldBounds().height <= larger * height;
    };
    return isControl(ring->position() + Vec2{width / 2, height / 2}) ||
           (circle && isControl(circle->position()));
}

}  // namespace

void SecondGuideLayer_2::TryDoNewGuide(const GuideData& step, bool inBattle) {
    GamePlayer* player = GamePlayer::GetPlayer();
    if (player->GetRegisterLayer("SecondGuideLayer_2")) return;
    Node* parent = player->GetRegisterLayer(inBattle ? "FlightScene" : "FinalMainLayer");
    // In battle the overlay becomes a sibling of the registered layer, not its child.
    if (inBattle && parent) parent = parent->parent();
    if (!parent) return;
    // Loaded only for the test; the constructor loads the layout again for the overlay itself.
    const Ref<Widget> layout = layouts::load(layoutOf(step));
    if (!layout || !showsControl(*layout)) return;
    // Not by way of the town, whose buildings rest whenever a screen opens over them: the ring may lie on
    // one.
    parent->Node::addChild(make<SecondGuideLayer_2>(step), 3);
}

SecondGuideLayer_2::SecondGuideLayer_2(const GuideData& step)
    : Screen("SecondGuideLayer_2", Covers::statusBar) {
    load(layoutOf(step), Margins::open, 2);
    ui()->setPriority(-60);
    root()->run(fadeIn(1));
    BindData();
    // Only the first step offers to skip the guide.
    if (step.data1 == 1) {
        onClick("Button_SkipGuide", &SecondGuideLayer_2::onBtnSkip);
    } else if (auto skip = root()->find<Widget>("Button_SkipGuide")) {
        skip->setVisible(false);
    }
    // Something may open over the control. The step comes again when that has gone.
    every("control", 0.5f, [this, missing = 0]() mutable {
        // Two misses in a row, half a second apart, take the overlay away; a single one is
        // forgiven. While something is being loaded the count starts over.
        missing = ComLoadingLayer::awaited() || showsControl(*root()) ? 0 : missing + 1;
        if (missing == 2) removeFromParent();
    });
}

void SecondGuideLayer_2::entered() {
    LOG_DEBUG("SecondGuideLayer_2::entered");
    Screen::entered();
}

void SecondGuideLayer_2::closed() {
    LOG_DEBUG("SecondGuideLayer_2::closed");
    Screen::closed();
}

void SecondGuideLayer_2::BindData() {
    if (Widget* ring = widget("Panel_Ring")) {
        // Hidden, as only its position and size are needed.
        ring->setVisible(false);
        ConstructionEventPanel(*ring);
    }
    if (auto arrow = widget<ImageView>("ImageView_arrow")) {
        // The arrow moves by this and back again within a second, so it never drifts. A vertical
        // flip is looked at before a horizontal one.
        Vec2 leg{20, -20};
        if (arrow->isFlippedY()) {
            leg = {20, 20};
        } else if (arrow->isFlippedX()) {
            leg = {-20, -20};
        }
        arrow->run(repeatForever(sequence({moveBy(0.5f, leg), moveBy(0.5f, {-leg.x, -leg.y})})));
    }
    if (Widget* circle = widget("ImageView_Circle")) {
        circle->run(repeatForever(sequence({scaleTo(0.5f, 1.5f), scaleTo(0.5f, 1)})));
    }
    for (const char* speaker : {"ImageView_girl", "ImageView_Dialogue"}) {
        if (Node* found = root()->find(speaker)) found->run(fadeIn(0.5f));
    }
}

// Up and down span the full width, left and right only the ring's height, so no two overlap. For a
// ring of 100 by 80 at (600, 300), the upper panel starts at y = 380 and is 1340 high, the lower
// ends at 300, the left ends at x = 600, and the right starts at 700 and is 1580 wide.
void SecondGuideLayer_2::ConstructionEventPanel(const Widget& ring) {
    // Past the design area, so that no shape of screen has a bright edge.
    constexpr float beyond = 1000;
    auto [x, y] = ring.position();
    auto [width, height] = ring.size();
    struct Mask {
        const char* panel;
        Rect area;
    };
    const Mask masks[] = {
        {"Panel_Up", {-beyond, y + height, 1280 + 2 * beyond, 720 + beyond - y - height}},
        {"Panel_Down", {-beyond, -beyond, 1280 + 2 * beyond, y + beyond}},
        {"Panel_Left", {-beyond, y, x + beyond, height}},
        {"Panel_Right", {x + width, y, 1280 + beyond - x - width, height}},
    };
    for (const Mask& mask : masks) {
        Widget* panel = widget(mask.panel);
        // A missing panel leaves its side uncovered; the others are still placed.
        if (!panel) continue;
        panel->setPosition(mask.area.x, mask.area.y);
        panel->setSize({mask.area.width, mask.area.height});
    }
}

void SecondGuideLayer_2::OnClose() {
    LOG_INFO("SecondGuideLayer::OnClose");
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    // Goes on by one from the manager's index, not from the step this overlay was built with.
    guide->moveTo(guide->getNewbieGuideIndex() + 1);
    removeFromParent();
}

void SecondGuideLayer_2::onBtnSkip() {
    NewGuideManager::getNewGuideManager()->finish();
    removeFromParent();
}
