/*
 * Connects cells with the tips of their rewards, by tap or by holding. The tip becomes a child of
 * the screen, and its tag tells the touch handler which one it may close again. The handlers keep
 * their own copy of the reward, but the screen and cell only as pointers.
 */
#include "items/HeldTip.h"

#include <algorithm>

#include "core/tips/TipLayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr int heldTip = 666, quickTip = 667, tipZ = 5;
constexpr float quickTap = 0.3f;
constexpr float gap = 24, statusBar = 60;

}  // namespace

// Works in world coordinates and prefers the left side. With x 200, width 100 and a tip 300 wide,
// left would be -124, so the tip goes right, to 324, if the window has room. The clamp needs a tip
// at least 108 lower than the window.
void placeBeside(TipLayer* tip, const Widget* touched) {
    const Rect area = touched->worldBounds();
    const Size size = tip->size(), window = director::windowSize();
    float left = area.x - gap - size.width;
    if (left < gap) left = std::min(area.x + area.width + gap, window.width - gap - size.width);
    const float middle = area.y + area.height / 2;
    const float bottom =
        std::clamp(middle - size.height / 2, statusBar + gap, window.height - gap - size.height);
    // In the layer: what is in between still grows.
    const Vec2 corner = tip->ui()->toLocal({left, bottom});
    tip->setPositionAndAnchorPoint(corner.x, corner.y, {0, 0});
}

void showTipWhenTapped(Screen* screen, Widget* cell, const Reward& reward) {
    cell->setTouchEnabled(true);
    cell->onClick(screen, [screen, reward](Widget*) {
        if (Ref<Node> tip = reward.tip()) screen->addChild(tip, tipZ);
    });
}

void showTipWhileHeld(Screen* screen, Widget* cell, std::function<Ref<Node>()> tip) {
    cell->setTouchEnabled(true);
    cell->onTouch(screen, [screen, tip](Widget*, TouchEvent event) {
        // A finger that slides a little must not close the tip.
        if (event == TouchEvent::moved) return;
        if (Node* open = screen->childWithTag(heldTip)) {
            // The delay is still running, so this was a quick tap. The new tag hides the tip from
            // the lookup above, and it stays open.
            if (event == TouchEvent::released && open->hasActions()) return open->setTag(quickTip);
            open->removeFromParent();
        }
        if (event != TouchEvent::pressed) return;
        Ref<Node> opened = tip();
        if (!opened) return;
        opened->setTag(heldTip);
        // Does nothing when it ends; it only marks the first 0.3 seconds.
        opened->run(delay(quickTap));
        screen->addChild(opened, tipZ);
    });
}

void showTipWhileHeld(Screen* screen, Widget* cell, const Reward& reward) {
    showTipWhileHeld(screen, cell, [cell, reward] {
        Ref<Node> tip = reward.tip();
        if (auto layer = dynamic_cast<TipLayer*>(tip.get())) placeBeside(layer, cell);
        return tip;
    });
}
