/*
 * Asks for consent in a popup over the account screen, which is looked up at each use and may be
 * absent. The constructor turns that screen's touches off, and closed() is the counterpart that
 * turns them on again.
 */
#include "login/FinalLoginDeleteAccountLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "login/FinalAcountManagerLayer.h"

namespace {

FinalAcountManagerLayer* accountScreen() { return findScreen<FinalAcountManagerLayer>(); }

}  // namespace

FinalLoginDeleteAccountLayer::FinalLoginDeleteAccountLayer(std::string_view account)
    : Screen("FinalLoginDeleteAccountLayer") {
    load("ui/NewVersionLogin/FinalLoginDeleteAccountLayer.json", Margins::covered, 2);
    constexpr float room = 540;
    setShadowLine(widget("Label_Name"), account, room);
    onClick("Button_Ok", &FinalLoginDeleteAccountLayer::OnOk);
    onClick("Button_Cancel", &FinalLoginDeleteAccountLayer::OnClose);
    onClick("Button_Close", &FinalLoginDeleteAccountLayer::OnClose);
    // Its fields would take touches from under this popup.
    if (auto screen = accountScreen()) screen->ui()->setTouchOn(false);
    popUp();
}

void FinalLoginDeleteAccountLayer::OnOk() {
    GameApi::playEffect(Sound::click);
    // No account is passed along: the account screen itself keeps which record the player was
    // asked about.
    if (auto screen = accountScreen()) screen->RemoveRecord();
    close();
}

void FinalLoginDeleteAccountLayer::OnClose() { dismiss(); }

void FinalLoginDeleteAccountLayer::closed() {
    // Without this the account screen would stay deaf to touches after the popup.
    if (auto screen = accountScreen()) screen->ui()->setTouchOn(true);
    Screen::closed();
}
