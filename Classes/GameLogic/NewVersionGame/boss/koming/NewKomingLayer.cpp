/*
 * Opens a popup with the cottage panel as its page and asks the server for the state, which the
 * reply then draws. Closing also sets the animation of the cottage's mark in town.
 */
#include "boss/koming/NewKomingLayer.h"

#include "boss/koming/KMHelpRewardPanel.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/TownMarks.h"

using namespace engine;

NewKomingLayer::NewKomingLayer() : WelfarePages("NewKomingLayer", "ui/NewVersionUI/NewKomingLayer.json") {
    addPage(KMHelpRewardPanel::create());
    onClick("Button_Close", &NewKomingLayer::OnClose);
    popUp();
    GameApi::SendMsg("ReqKomingEnterMsg");
    GamePlayer::GetPlayer()->setLayerLoaded("NewKomingLayer", true);
}

Ref<NewKomingLayer> NewKomingLayer::creatKM() {
    auto screen = create();
    screen->select(1);
    return screen;
}

// The state may have changed while the connection was gone.
void NewKomingLayer::reconnected() { GameApi::SendMsg("ReqKomingEnterMsg"); }

void NewKomingLayer::OnClose() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_KOMING, true);
    dismiss();
}
