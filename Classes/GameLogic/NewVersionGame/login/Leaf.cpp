#include "login/Leaf.h"

#include <cmath>
#include <numbers>

#include "core/GameApi.h"
#include "engine/base/Random.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr float leafScale = 0.5f;

Ref<NodeAction> fall(float screenWidth) {
    Vec2 ground{screenWidth - static_cast<float>(randomOn(1, 640)), 30};
    return sequence({moveTo(10, ground), removeSelf()});
}

Ref<NodeAction> swing() {
    return repeatForever(sequence({easeInOut(rotateBy(3, -100), 3), easeInOut(rotateBy(3, 100), 3)}));
}

// Turns about its own upright axis, seen from the side.
Ref<NodeAction> tumble() {
    return repeatForever(custom(8, [](Node& leaf, float progress) {
        leaf.setScale(leafScale * std::cos(2 * std::numbers::pi_v<float> * progress), leafScale);
    }));
}

}  // namespace

Leaf::Leaf() {
    every("leaf", 0.5f, [this] { LeafCreat(); });
}

void Leaf::LeafCreat() {
    auto leaf = Sprite::create("Ani/cg/shuye" + itostr(randomOn(1, 2)) + ".png");
    leaf->setRotation(30);
    leaf->setAnchor({0.5f, 3});  // it swings about a point far above it
    leaf->setPosition(static_cast<float>(randomOn(-500, 640)), static_cast<float>(randomOn(500, 700)));
    leaf->setScale(leafScale);
    addChild(leaf);
    playLeafAnim(*leaf);
}

void Leaf::playLeafAnim(Node& leaf) {
    leaf.run(fall(director::windowSize().width));
    leaf.run(swing());
    leaf.run(tumble());
}
