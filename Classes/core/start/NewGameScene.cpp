#include "core/start/NewGameScene.h"

#include "core/GamePlayer.h"
#include "core/NewKickoffErrorLayer.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/settings/Settings.h"
#include "GameLogic/NewVersionGame/main/FinalMainLayer.h"

NewGameScene::NewGameScene() {
    LOG_DEBUG("NewGameScene::NewGameScene");
    if (engine::settings::getBool("MusicSwitch")) {
        engine::audio::stopMusic();
        engine::audio::playMusic("sounds/GameBgMusic.mp3");
    }
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("FinalMainLayer")) addChild(FinalMainLayer::create(), 1);
    NewKickoffErrorLayer::goAlong(*this);
}
