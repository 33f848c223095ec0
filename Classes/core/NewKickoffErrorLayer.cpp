#include "core/NewKickoffErrorLayer.h"

#include "core/GamePlayer.h"
#include "core/ShellServices.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

void NewKickoffErrorLayer::create() {
    if (engine::Scene* scene = engine::director::runningScene()) {
        scene->addChild(engine::make<NewKickoffErrorLayer>(), 100);
    }
}

void NewKickoffErrorLayer::goAlong(engine::Node& nextScene) {
    if (findScreen<NewKickoffErrorLayer>("NewKickoffErrorLayer")) {
        nextScene.addChild(engine::make<NewKickoffErrorLayer>(), 100);
    }
}

NewKickoffErrorLayer::NewKickoffErrorLayer() : Screen("NewKickoffErrorLayer", {.mainStaysTouchable = false}) {
    load("ui/NewVersionLogin/NewKickoffErrorLayer.json", Margins::covered, 2);
    ui()->setPriority(-90);
    onClick("Button_Cancel", &NewKickoffErrorLayer::OnCancel);
    popUp();
}

void NewKickoffErrorLayer::OnCancel() {
    LOG_INFO("NewKickoffErrorLayer::OnCancel");
    endApplication();
}
