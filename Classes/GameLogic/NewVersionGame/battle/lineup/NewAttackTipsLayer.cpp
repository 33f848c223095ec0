/*
 * Looks for the lineup only when the player agrees, has it attack and closes; cancelling closes
 * without a word to the lineup.
 */
#include "battle/lineup/NewAttackTipsLayer.h"

#include "battle/NewGeneralsArray.h"
#include "core/GamePlayer.h"

NewAttackTipsLayer::NewAttackTipsLayer() : Screen("NewAttackTipsLayer") {
    load("ui/NewVersionUI/NewTips_Attack.json");
    onClick("Button_Cancel", &NewAttackTipsLayer::close);
    onClick("Button_Sure", [this](engine::Widget*) {
        if (auto lineup = findScreen<NewGeneralsArray>()) lineup->attackOK();
        close();
    });
    popUp();
}
