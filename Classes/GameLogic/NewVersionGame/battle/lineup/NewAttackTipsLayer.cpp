#include "GameLogic/NewVersionGame/battle/lineup/NewAttackTipsLayer.h"

#include "core/GamePlayer.h"
#include "GameLogic/NewVersionGame/battle/NewGeneralsArray.h"

NewAttackTipsLayer::NewAttackTipsLayer() : Screen("NewAttackTipsLayer", {.mainStaysTouchable = false}) {
    load("ui/NewVersionUI/NewTips_Attack.json");
    onClick("Button_Cancel", &NewAttackTipsLayer::close);
    onClick("Button_Sure", [this](engine::Widget*) {
        if (auto lineup = findScreen<NewGeneralsArray>("NewGeneralsArray")) lineup->attackOK();
        close();
    });
    popUp();
}
