#include "login/NewSplashScene.h"

#include "core/GamePlayer.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "login/FianalLoginScene.h"

using namespace engine;

Ref<Scene> NewSplashScene::scene() {
    auto scene = Scene::create();
    scene->addChild(make<NewSplashScene>(), 1);
    return scene;
}

NewSplashScene::NewSplashScene() : Screen("NewSplashScene", Covers::nothing) {
    load("ui/NewVersionLogin/NewSplashLayer.json");
    after("sound", 0, [this] { PlaySound(); });
    after("leave", 3, [this] { ReplaceToLoginScene(); });
}

void NewSplashScene::PlaySound() {
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect("sounds/CorvaneLogo.mp3");
}

void NewSplashScene::movementEventFunc(Figure*, MovementEvent event, const std::string&) {
    if (event == MovementEvent::completed) after("leave", 0.1f, [this] { ReplaceToLoginScene(); });
}

void NewSplashScene::ReplaceToLoginScene() {
    director::replaceScene(FianalLoginScene::scene());  // a fade between equal pictures would flicker
    GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::login;
}
