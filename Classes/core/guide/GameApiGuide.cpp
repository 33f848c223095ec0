/*
 * The guide as the rest of the game calls it. A key leads to a step through `NewGuideManager`, and
 * an overlay opens only if that step is due; prompts go their own way through `GuidePromtLayer`.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/GuidePromtLayer.h"
#include "core/guide/NewGuideManager.h"
#include "core/guide/SecondGuideLayer_2.h"
#include "engine/base/Log.h"

namespace {

// From this step on the guide no longer holds back what screens do by themselves.
constexpr int leadsBelow = 38;

// Null for an unknown key as well as for a step that isn't due.
const GuideData* dueStep(const char* key) {
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    const GuideData* step = guide->getGuideData(key);
    return step && guide->isDue(*step) ? step : nullptr;
}

}  // namespace

bool GameApi::IsTheNewGuide() {
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    // With the index at 38 this is false even if a step is due.
    return guide->getNewbieGuideIndex() < leadsBelow && guide->isAnyDue();
}

bool GameApi::IsTheNewGuide(const char* key) { return dueStep(key) != nullptr; }

void GameApi::TryDoGuide(const char* key, bool inBattle) {
    if (const GuideData* step = dueStep(key)) SecondGuideLayer_2::TryDoNewGuide(*step, inBattle);
}

void GameApi::removeGuide() {
    // `OnClose` also moves the guide on and tells the server; with no overlay open, the index
    // stays.
    if (auto overlay = findScreen<SecondGuideLayer_2>()) overlay->OnClose();
}

bool GameApi::tryShowGuidePromt(GuidePromtType type) {
    LOG_INFO("GameApi::tryShowGuidePromt");
    return GuidePromtLayer::tryCreate(type);
}

void GameApi::showGuidePromt(GuidePromtType type) {
    LOG_INFO("GameApi::showGuidePromt");
    GuidePromtLayer::create(type);
}
