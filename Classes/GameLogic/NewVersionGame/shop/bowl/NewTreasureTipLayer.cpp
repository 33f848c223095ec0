/*
 * Asks whether to use the treasure bowl when coin is short, and copes with a bowl that is already
 * open beneath the tip.
 */
#include "shop/bowl/NewTreasureTipLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "generals/Recruiting.h"

using namespace engine;

namespace {

Screen* bowlBelow() { return findScreen<Screen>("NewTreasureBasketLayer"); }

}  // namespace

NewTreasureTipLayer::NewTreasureTipLayer() : Screen("NewTreasureTipLayer") {
    load("ui/NewVersionUI/NewTips_Treasure.json");
    onClick("Button_Sure", &NewTreasureTipLayer::onSure);
    onClick("Button_Cancel", &NewTreasureTipLayer::onClose);
    popUp();
}

void NewTreasureTipLayer::onSure() {
    giveRecruitingBack();
    close();
    // An open bowl just pops up again; only without one is the town asked to bring it.
    if (Screen* bowl = bowlBelow()) return GameApi::showWinAction(bowl->root(), SHOW_WIN_POP);
    if (auto town = Town::getInstance()) town->OnTreasure();
}

void NewTreasureTipLayer::onClose() {
    giveRecruitingBack();
    close();
    // Declining also closes the bowl beneath.
    if (Screen* bowl = bowlBelow()) bowl->close();
}
