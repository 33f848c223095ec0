#include "GameLogic/NewVersionGame/login/NewSplashScene.h"

#include "core/GamePlayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "GameLogic/NewVersionGame/login/FianalLoginScene.h"

using namespace engine;

Ref<Scene> NewSplashScene::scene() {
    auto scene = Scene::create();
    scene->addChild(make<NewSplashScene>(), 1);
    return scene;
}

NewSplashScene::NewSplashScene() : Screen("NewSplashScene", {}) {
    load("ui/NewVersionLogin/NewSplashLayer.json");
    after("leave", 3, [this] { ReplaceToLoginScene(); });
}

void NewSplashScene::ReplaceToLoginScene() {
    director::replaceScene(FianalLoginScene::scene(), 1);
    GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::login;
}
