/*
 * Shows what has just been won as a row of cells over the running scene. The static entry turns
 * away rewards that can't be shown, then adds to the screen of the same moment or puts a fresh one
 * in its place. Timers started in the constructor lead that screen through its life: first it
 * takes more rewards, then it can be touched away, and at last it goes by itself. Each added cell
 * widens the band and moves the whole row, so that it stays centred.
 */
#include "items/RewardArrival.h"

#include <algorithm>

#include "core/CommonTipLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr const char* arrivalName = "RewardArrival";
constexpr size_t arrivalPlaces = 6;
// Counted from the construction: until 0.1 s further rewards join the row, from 0.6 s a touch ends
// the show, at 1.8 s it ends untouched.
constexpr float sameMoment = 0.1f, arrivalSeen = 0.6f, arrivalStays = 1.8f;

}  // namespace

void RewardArrival::show(const Reward& reward) {
    constexpr int belowTips = 99;
    Scene* scene = director::runningScene();
    if (!scene || reward.count <= 0 || reward.picture().empty()) return;
    auto open = findScreen<RewardArrival>(arrivalName);
    // A screen left in another scene would take the reward where nobody sees it, so only one in
    // the running scene may go on collecting.
    if (open && open->standsInRunningScene() && !open->complete_) return open->add(reward);
    if (open) open->removeFromParent();
    auto fresh = make<RewardArrival>();
    scene->addChild(fresh, belowTips);
    fresh->add(reward);
    GameApi::playEffect(Sound::prize);
    if (auto lines = findScreen<CommonTipLayer>()) lines->standOverRewards();
}

RewardArrival::RewardArrival() : Screen(arrivalName, Covers::nothing) {
    load("ui/NewVersionUI/RewardArrival.json", Margins::open);
    ui()->setTouchOn(false);
    row_ = widget("Panel_Row");
    if (Widget* band = widget("ImageView_Band")) band->run(fadeIn(0.15f));
    after("complete", sameMoment, [this] { complete_ = true; });
    after("goes", arrivalStays, [this] { go(); });
    // Whoever plays on has seen it.
    after("seen", arrivalSeen, [this] {
        constexpr int beforeAll = -1000;
        // The early place in the order lets this hear a touch before other listeners, and the
        // false leaves the touch to them, so a button below still works.
        touch::listen(this, beforeAll, {.began = [this](const Touch&) {
                          go();
                          return false;
                      }});
    });
}

void RewardArrival::go() {
    // The touch and the last timer may both come here; without the flag the fade and the removal
    // would run twice.
    if (goes_) return;
    goes_ = true;
    root()->run(sequence({fadeOut(0.2f), call({this, [this] { removeFromParent(); }})}));
}

// Set down like a piece on the board, one after the other.
void RewardArrival::add(const Reward& reward) {
    // A seventh reward of the same moment gets no cell.
    if (!row_ || row_->children().size() >= arrivalPlaces) return;
    Ref<Widget> cell = layouts::load("ui/NewVersionUI/RewardArrivalCell.json");
    if (!cell) return;
    reward.showIn(cell);
    engine::setText(cell, "Label_Name", reward.kind <= Reward::general ? reward.name() : "");
    // Taken before the new cell joins the row. It sets the delay, 0.1 s for the first cell and
    // 0.28 s for the third, and the width and layout below.
    const auto before = static_cast<float>(row_->children().size());
    cell->setScale(2.2f);
    cell->setOpacity(0);
    cell->run(
        sequence({delay(0.1f + 0.09f * before),
                  engine::together({fadeIn(0.08f), easeSineIn(scaleTo(0.14f, 0.95f))}), scaleTo(0.06f, 1)}));
    if (Widget* rays = engine::widget(cell, "ImageView_Light")) rays->run(repeatForever(rotateBy(1, 20)));
    row_->addChild(cell);
    const float step = cell->size().width, middle = row_->size().width / 2;
    // No wider than what lies on it, so that the rest of the screen stays in view.
    constexpr float fading = 200;
    if (Widget* band = widget("ImageView_Band")) {
        band->setSize(
            {std::min(step * (before + 1) + 2 * fading, root()->size().width), band->size().height});
    }
    // The first cell's middle. Three cells 120 wide in a row of 900 stand at 330, 450 and 570; the
    // earlier ones move left to make room.
    float x = middle - before * step / 2;
    for (const auto& child : row_->children()) {
        child->setPosition(x, row_->size().height / 2);
        x += step;
    }
}
