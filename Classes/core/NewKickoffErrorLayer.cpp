/*
 * Shows a popup whose button ends the game, with the layout chosen by the reason. create leaves a
 * popup alone that already stands in the running scene, and goAlong builds a second one with the
 * same reason for the next scene.
 */
#include "core/NewKickoffErrorLayer.h"

#include "core/ComLoadingLayer.h"
#include "core/GamePlayer.h"
#include "core/ShellServices.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

void NewKickoffErrorLayer::create(Reason reason) {
    ComLoadingLayer::RespNetworking(0);  // it would keep the touches from the only button
    auto popup = findScreen<NewKickoffErrorLayer>();
    // One that stands in another scene doesn't count, as it isn't in the scene being shown.
    if (popup && popup->standsInRunningScene()) return;
    if (engine::Scene* scene = engine::director::runningScene()) {
        scene->addChild(engine::make<NewKickoffErrorLayer>(reason), 100);
    }
}

void NewKickoffErrorLayer::goAlong(engine::Node& nextScene) {
    if (auto popup = findScreen<NewKickoffErrorLayer>()) {
        // The copy takes over the registered name. When the old popup closes it leaves that entry
        // alone, because Screen::closed removes it by name and node.
        nextScene.addChild(engine::make<NewKickoffErrorLayer>(popup->reason_), 100);
    }
}

NewKickoffErrorLayer::NewKickoffErrorLayer(Reason reason) : Screen("NewKickoffErrorLayer"), reason_(reason) {
    load(reason == Reason::elsewhere ? "ui/NewVersionLogin/NewKickoffErrorLayer.json"
                                     : "ui/NewVersionLogin/LoginExpired.json",
         Margins::covered, 2);
    ui()->setPriority(-90);
    onClick("Button_Cancel", &NewKickoffErrorLayer::OnCancel);
    popUp();
}

void NewKickoffErrorLayer::OnCancel() {
    LOG_INFO("NewKickoffErrorLayer::OnCancel");
    endApplication();
}

void NewKickoffErrorLayer::OnClose() {
    LOG_INFO("NewKickoffErrorLayer::OnClose");
    removeFromParent();
}
