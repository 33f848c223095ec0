#include "GameLogic/NewVersionGame/boss/koming/NewKongMingHelpLayer.h"

#include "core/GameApi.h"
#include "GameLogic/NewVersionGame/boss/koming/KongMingHelp.h"

using namespace engine;

NewKongMingHelpLayer::NewKongMingHelpLayer() : Screen("NewKongMingHelpLayer", {.mainStaysTouchable = false}) {
    auto help = make<KongMingHelp>(load("ui/NewVersionUI/KongMingHelpLayer.json"));
    help_ = help;
    addChild(help);
    onClick("Button_Close", &NewKongMingHelpLayer::OnClose);
    popUp();
}

void NewKongMingHelpLayer::reconnected() { GameApi::SendMsg("ReqKomingEnterMsg"); }

void NewKongMingHelpLayer::OnClose() {
    help_->stopUpdate();
    dismiss();
}
