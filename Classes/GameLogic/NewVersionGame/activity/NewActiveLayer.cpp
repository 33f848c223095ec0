#include "GameLogic/NewVersionGame/activity/NewActiveLayer.h"

#include "core/GameApi.h"
#include "core/TownMarks.h"

using namespace engine;

NewActiveLayer::NewActiveLayer() : WelfarePages("NewActiveLayer", "ui/NewVersionUI/NewActiveLayer.json") {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVITY, false);
    onClick("Button_Close", &NewActiveLayer::OnClose);
    popUp();
}

Ref<NewActiveLayer> NewActiveLayer::creatKM() {
    auto screen = create();
    screen->select(1);
    return screen;
}

void NewActiveLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVE, true);
    close();
}
