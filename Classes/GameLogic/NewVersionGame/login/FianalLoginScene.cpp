#include "login/FianalLoginScene.h"

#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Settings.h"
#include "login/FinalAcountManagerLayer.h"
#include "login/FinalClickEnterGame.h"
#include "login/FinalLoginCenterInletLayer.h"
#include "login/FinalLoginEnterLayer.h"
#include "login/FinalLoginInitGenLayer.h"
#include "login/FinalLoginNameLayer.h"
#include "login/FinalRegistAcountLayer.h"
#include "login/GameCutScene.h"
#include "login/NewCheckUpdateLayer.h"
#include "login/NewGameCenterBind.h"
#include "login/NewGameCenterData.h"
#include "login/NewGameCenterLayer.h"
#include "login/NewGameCenterPwd.h"
#include "login/NewVersionChoseZone.h"
#include "login/WebPlatform.h"

using namespace engine;

Ref<Scene> FianalLoginScene::scene() {
    auto scene = Scene::create();
    scene->addChild(make<FianalLoginScene>(), 1);
    return scene;
}

FianalLoginScene* FianalLoginScene::getInstance() { return findScreen<FianalLoginScene>(); }

FianalLoginScene::FianalLoginScene() : Screen("FianalLoginScene", Covers::nothing) {
    load("ui/NewVersionLogin/FinalLoginBgLayer.json");
    setText("Label_Version", clientVersion);
    setText("Label_Version_1", clientVersion);
    ShowLoading(false);
    after("checkUpdate", 1, [this] { checkUpdate(); });
    startUpdate();
    if (settings::getBool("MusicSwitch")) {
        audio::stopMusic();
        audio::playMusic("sounds/LoginBgMusic.mp3");
    }
}

void FianalLoginScene::entered() {
    Screen::entered();
    LOG_DEBUG("FianalLoginScene::entered");
}

bool FianalLoginScene::hasOwnAccounts() {
    const int channel = GamePlayer::GetPlayer()->m_iChannelId;
    return channel == 1 || channel == 2;
}

void FianalLoginScene::comeBack() {
    auto login = make<FianalLoginScene>();
    login->stopTimer("checkUpdate");
    // A channel's proof is used up.
    login->after("enter", 1, [login = login.get()] {
        hasOwnAccounts() ? login->AddEnterLayer() : login->AddClickLayer();
    });
    auto scene = Scene::create();
    scene->addChild(login, 1);
    director::replaceScene(scene, 1);
    GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::login;
}

void FianalLoginScene::checkUpdate() { addChild(make<NewCheckUpdateLayer>(), 3); }

void FianalLoginScene::ShowLoading(bool shown) { setVisible("ImageView_Loading", shown); }

// ---- The steps

template <class Step>
void FianalLoginScene::add(const char* operation) {
    LOG_DEBUG("FianalLoginScene::%s", operation);
    addChild(make<Step>(), 1);
}

void FianalLoginScene::AddClickLayer() { add<FinalClickEnterGame>("AddClickLayer"); }
void FianalLoginScene::AddEnterLayer() { add<FinalLoginEnterLayer>("AddEnterLayer"); }
void FianalLoginScene::AddServerListLayer() { add<NewVersionChoseZone>("AddServerListLayer"); }
void FianalLoginScene::AddAcountManagerLayer() { add<FinalAcountManagerLayer>("AddAcountManagerLayer"); }
void FianalLoginScene::AddRegistAcountLayer() { add<FinalRegistAcountLayer>("AddRegistAcountLayer"); }
void FianalLoginScene::AddGameCenterLayer() { add<NewGameCenterLayer>("AddGameCenterLayer"); }
void FianalLoginScene::AddGameCenterBind() { add<NewGameCenterBind>("AddGameCenterBind"); }
void FianalLoginScene::AddGameCenterData() { add<NewGameCenterData>("AddGameCenterData"); }
void FianalLoginScene::AddGameCenterPwd() { add<NewGameCenterPwd>("AddGameCenterPwd"); }
void FianalLoginScene::AddNameLayer() {
    entering_ = false;
    add<FinalLoginNameLayer>("AddNameLayer");
}
void FianalLoginScene::AddInitGeneralLayer() { add<FinalLoginInitGenLayer>("AddInitGeneralLayer"); }

void FianalLoginScene::AddCenterInletLayer() {
    LOG_DEBUG("FianalLoginScene::AddCenterInletLayer");
    if (!parent() || GamePlayer::GetPlayer()->GetRegisterLayer("FinalLoginCenterInletLayer")) return;
    parent()->addChild(make<FinalLoginCenterInletLayer>(), 1000);
}

void FianalLoginScene::ShowCutScene() {
    ShowLoading(true);
    director::replaceScene(GameCutScene::scene(), 1);
}

// ---- On the line to the game server

void FianalLoginScene::EnterGame() {
    entering_ = true;
    GamePlayer::GetPlayer()->ReqEnterGame();
}

void FianalLoginScene::update(float) {
    if (!standsInRunningScene()) return;
    if (!entering_ || MessageUtil::getInstance()->awaitedReplies() > 0) return;
    entering_ = false;
    ShowLoading(false);
    AddEnterLayer();
}
