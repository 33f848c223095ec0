// Screens in which nothing moves.
#include <cstdio>

#include "benches/Bench.h"
#include "core/start/Application.h"
#include "data/CLoadXml.h"
#include "engine/files/Files.h"
#include "engine/graphics/Offscreen.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "login/FianalLoginScene.h"

using namespace engine;

void benchStill() {
    files::setSearchPaths({PACK_DIR "/"});
    // The tables are loaded before the login scene is made.
    CLoadXml::GetXml()->LoadTablesXml();
    OffscreenSurface surface(1280, 720);
    Application::surfaceChanged(1280, 720);
    director::replaceScene(FianalLoginScene::scene());
    director::step(0);
    // A running timer could change a screen that is meant to stand still.
    FianalLoginScene::getInstance()->stopTimer("checkUpdate");
    FianalLoginScene::getInstance()->AddAcountManagerLayer();
    // Two seconds for whatever moves while the layer opens, so that it isn't counted.
    for (int i = 0; i < 60; ++i) director::step(1 / 30.f);
    // Prints how many of 60 further frames were drawn; 0 means that a still screen costs no
    // drawing at all.
    std::printf("still.drawn %d\n", drawnOf60());
    director::reset();
}
