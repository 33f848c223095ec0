#include "login/NewVersionErrorLayer.h"

#include "core/ShellServices.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

void NewVersionErrorLayer::create() {
    if (engine::Scene* scene = engine::director::runningScene()) {
        scene->addChild(engine::make<NewVersionErrorLayer>(), 100);
    }
}

NewVersionErrorLayer::NewVersionErrorLayer() : Screen("NewVersionErrorLayer") {
    load("ui/NewVersionLogin/NewVersionErrorLayer.json", Margins::covered, 2);
    onClick("Button_Ok", &NewVersionErrorLayer::OnOk);
    popUp();
}

void NewVersionErrorLayer::OnOk() {
    LOG_INFO("NewVersionErrorLayer::OnOk");
    endApplication();
}
