/*
 * Plans the arrivals on a shared clock, due_, and leaves them to the actions of the nodes. Calls
 * return at once, and their order is the order on the screen: press and set move the clock on,
 * while count and fill start at its present time and leave it as it is. Each reads the final look
 * from the thing itself, so the board has to be filled in before.
 */
#include "battle/result/Arrivals.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/Cells.h"
#include "engine/audio/Audio.h"
#include "engine/graphics/ProgressTarget.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/ui/Content.h"
#include "engine/ui/Widget.h"

using namespace engine;

namespace {

// Comes down from above: large and faint at first.
void comeDown(Node* thing, float due, float from, float seconds, std::function<void(Node*)> landed) {
    // The present scale is where the fall ends, so it must be final before the call.
    const float size = thing->scaleY();
    thing->setOpacity(0);
    thing->run(
        sequence({delay(due), scaleTo(0, size * from),
                  together({fadeIn(seconds), easeSineIn(scaleTo(seconds, size))}), call(std::move(landed))}));
}

// A ring spreads round what has landed.
void spreadRing(Node* thing) {
    constexpr float seconds = 0.35f;
    auto ring = Sprite::create("kit/circle.png");
    // The scale at which the ring is as wide as the thing: 200 at scale 0.5 with a ring of 100
    // gives 1. It spreads from 0.8 to 1.6 times that.
    const float width = thing->size().width * thing->scaleY() / ring->size().width;
    ring->setPosition(thing->position());
    ring->setScale(width * 0.8f);
    ring->run(
        sequence({together({easeSineOut(scaleTo(seconds, width * 1.6f)), fadeOut(seconds)}), removeSelf()}));
    thing->parent()->addChild(ring, thing->z());
}

void sound(const std::string& name) {
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect(name);
}

}  // namespace

void Arrivals::press(Node* seal) {
    constexpr float falls = 0.14f, rests = 0.22f;
    if (!seal) return;
    comeDown(seal, due_, 2.4f, falls, [](Node* node) {
        sound("sounds/SealSound.mp3");
        spreadRing(node);
        node->parent()->run(shake(0.18f, 5));
    });
    due_ += falls + rests;
}

void Arrivals::set(Node* thing, std::string name) {
    constexpr float falls = 0.12f;
    // Silent things follow each other after 0.12 - 0.06 = 0.06 seconds, before the last one has
    // landed; those with a sound after 0.22. This has to be worked out before the name is moved
    // away below.
    const float rests = name.empty() ? -0.06f : 0.1f;  // what is silent overlaps
    // What is hidden stays hidden and takes no time, so the next thing moves up.
    if (!thing || !thing->isVisible()) return;
    comeDown(thing, due_, 1.7f, falls, [name = std::move(name)](Node* node) {
        if (name.empty()) return;
        sound(name);
        spreadRing(node);
    });
    due_ += falls + rests;
}

void Arrivals::count(Node* label) {
    auto text = dynamic_cast<HasText*>(label);
    if (!text) return;
    // The text must be a plain number, as it is read back before the label goes to 0. The sum is
    // done in double because a float can't hold every whole number above 16,777,216, and the last
    // step has to show the exact amount.
    const int amount = strtoi(text->text());
    text->setText("0");
    label->run(sequence({delay(due_), custom(0.4f, [text, amount](Node&, float progress) {
                             text->setText(itostr(static_cast<int>(static_cast<double>(amount) * progress)));
                         })}));
}

void Arrivals::fill(Node* bar) {
    auto progress = dynamic_cast<ProgressTarget*>(bar);
    if (!progress) return;
    // Read before the bar is emptied, or there would be nothing to fill up to.
    const float percent = progress->percent();
    progress->setPercent(0);
    bar->run(sequence({delay(due_), progressTo(0.4f, percent)}));
}
