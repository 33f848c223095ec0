/*
 * Lays a single button over the login. A tap on it only shows the message that the account centre
 * is not open yet.
 */
#include "login/FinalLoginCenterInletLayer.h"

#include "core/GameApi.h"

FinalLoginCenterInletLayer::FinalLoginCenterInletLayer()
    : Screen("FinalLoginCenterInletLayer", Covers::nothing) {
    load("ui/NewVersionLogin/FinalLoginCenterInletLayer.json", Margins::open);
    ui()->setPriority(-1);
    onClick("Button_GameCenter", &FinalLoginCenterInletLayer::OnGameCenter);
}

void FinalLoginCenterInletLayer::OnGameCenter() {
    constexpr int notOpenYetText = 1020;
    GameApi::SendError(notOpenYetText);
}
