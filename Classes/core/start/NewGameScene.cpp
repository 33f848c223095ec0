/*
 * Builds the scene of the town in its constructor: music from the start if the setting allows it,
 * then the main layer.
 */
#include "core/start/NewGameScene.h"

#include "core/GamePlayer.h"
#include "core/NewKickoffErrorLayer.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/settings/Settings.h"
#include "main/FinalMainLayer.h"

NewGameScene::NewGameScene() {
    LOG_DEBUG("NewGameScene::NewGameScene");
    if (engine::settings::getBool("MusicSwitch")) {
        engine::audio::stopMusic();
        engine::audio::playMusic("sounds/GameBgMusic.mp3");
    }
    AddMainLayer();
    NewKickoffErrorLayer::goAlong(*this);
}

NewGameScene::~NewGameScene() { LOG_DEBUG("NewGameScene::~NewGameScene"); }

void NewGameScene::AddMainLayer() {
    LOG_DEBUG("NewGameScene::AddMainLayer");
    // A main layer still registered isn't made twice. GameApi::ReplaceNewBattleScene removes the
    // name before a battle, so the way back gets a new one.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("FinalMainLayer")) return;
    LOG_DEBUG("FinalMainLayer::create");
    addChild(FinalMainLayer::create(), 1);
}
