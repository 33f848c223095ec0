/*
 * Puts a KongMingHelp on a layout of its own and keeps a pointer to it, so that closing stops its
 * countdown before the screen is dismissed.
 */
#include "boss/koming/NewKongMingHelpLayer.h"

#include "boss/koming/KongMingHelp.h"
#include "core/GameApi.h"

using namespace engine;

NewKongMingHelpLayer::NewKongMingHelpLayer() : DailyScreen("NewKongMingHelpLayer", "ReqKomingEnterMsg") {
    auto help = make<KongMingHelp>(load("ui/NewVersionUI/KongMingHelpLayer.json"));
    help_ = help;
    addChild(help);
    onClick("Button_Close", &NewKongMingHelpLayer::OnClose);
    popUp();
}

void NewKongMingHelpLayer::OnClose() {
    help_->stopUpdate();
    dismiss();
}
