#include "GameLogic/NewVersionGame/boss/koming/NewKomingLayer.h"

#include "core/GameApi.h"
#include "core/TownMarks.h"
#include "engine/ui/PageView.h"
#include "GameLogic/NewVersionGame/boss/koming/KMHelpRewardPanel.h"

using namespace engine;

NewKomingLayer::NewKomingLayer() : Screen("NewKomingLayer", {.mainStaysTouchable = false}) {
    load("ui/NewVersionUI/NewKomingLayer.json");
    if (Widget* room = widget("Panel_Welfare")) {
        Ref<PageView> pages = PageView::create(room->size());
        pages->addChild(KMHelpRewardPanel::create());
        room->addChild(pages);
    }
    onClick("Button_Close", &NewKomingLayer::OnClose);
    popUp();
    GameApi::SendMsg("ReqKomingEnterMsg");
}

void NewKomingLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_KOMING, true);
    close();
}
