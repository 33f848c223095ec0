#include "GameLogic/NewVersionGame/main/FinalMainLayer.h"

#include "core/GamePlayer.h"
#include "GameLogic/NewVersionGame/main/StatusBar.h"

FinalMainLayer::FinalMainLayer() : Screen("FinalMainLayer", {}) {
    load("ui/NewVersionUI/FinalMainLayer_Main_V1.json", Margins::open);
    auto bar = StatusBar::create();
    statusBar_ = bar;
    addChild(bar, StatusBar::shownZ);
    GamePlayer::GetPlayer()->setLayerLoaded("FinalMainLayer", true);
}

FinalMainLayer* FinalMainLayer::getInstance() { return findScreen<FinalMainLayer>("FinalMainLayer"); }
