/*
 * Builds the shared animations for opening, closing and hinting out of short engine actions.
 * Opening and closing first ask nothingMoves(), because actions would not advance then and a popup
 * would stay half shown or its callback would never run. The node's final position and scale are
 * the same either way.
 */
#include "core/CommonAction.h"

#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

// Grows out of its middle and ends where it stood.
void centreAnchor(Node* node) {
    // An anchor x other than 0 is taken as already centred. Otherwise the shift makes up for the
    // new anchor: a 200 x 100 node at (10, 20) goes to (110, 70) and looks unmoved.
    if (node->anchor().x != 0) return;
    node->setAnchor({0.5f, 0.5f});
    Size size = node->size();
    node->setPosition(node->position() + Vec2{size.width / 2, size.height / 2});
}

}  // namespace

bool CommonAction::nothingMoves() { return director::isPaused() || director::isLoopStopped(); }

void CommonAction::showWinAction(Node* node, int style) {
    if (!node || nothingMoves()) return;
    if (style == SHOW_WIN_DROP) {
        Vec2 place = node->position();
        // Mirrors the height about 720: a node meant for y = 500 starts at 940 and drops to 500.
        node->setPosition(place.x, 1440 - place.y);
        node->run(easeSineIn(moveTo(0.2f, place)));
    } else if (style == SHOW_WIN_POP) {
        centreAnchor(node);
        node->setScale(0);
        node->run(sequence({easeSineIn(scaleTo(0.15f, 1.05f)), easeSineIn(scaleTo(0.05f, 1))}));
    } else {
        node->setScale(0.5f);
        node->run(easeElasticOut(easeSineIn(scaleTo(0.1f, 1))));
    }
}

void CommonAction::closeWinAction(Node* node, int, std::function<void(Node*)> done) {
    if (!node) return;
    // The callback runs before this call returns here, but after 0.2 seconds in the animated case.
    if (nothingMoves()) {
        node->setScale(0);
        if (done) done(node);
        return;
    }
    std::vector<Ref<NodeAction>> steps = {easeSineIn(scaleTo(0.05f, 1.05f)), easeSineIn(scaleTo(0.15f, 0))};
    if (done) steps.push_back(call(std::move(done)));
    node->run(sequence(std::move(steps)));
}

void CommonAction::littleTipAction(Node* node, int style) {
    if (!node) return;
    // Each beat ends where it began, so endless repetition doesn't make the node drift.
    auto beat = [style] {
        if (style == LITTLE_TIP_SHAKE)
            return sequence({moveBy(0.05f, {10, 0}), moveBy(0.05f, {-10, 0}), delay(0.05f)});
        if (style == LITTLE_TIP_BOB)
            return sequence({moveBy(0.05f, {0, 10}), moveBy(0.05f, {0, -10}), delay(0.05f)});
        return sequence({scaleTo(0.05f, 1.1f), scaleTo(0.05f, 1), delay(0.05f)});
    };
    // Two beats of 0.15 seconds and the pause give a cycle of 1.8 seconds.
    node->run(repeatForever(sequence({repeat(2, beat()), delay(1.5f)})));
}
