#include "core/start/Application.h"

#include "core/GamePlayer.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageUtil.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Settings.h"
#include "engine/touch/Touch.h"
#include "login/NewSplashScene.h"

using namespace engine;

namespace {

void readSettings() {
    bool& soundOn = GamePlayer::GetPlayer()->m_bSoundOn;
    if (!settings::getText("FirstRun").empty()) {
        soundOn = settings::getBool("SoundSwitch");
        return;
    }
    settings::setText("FirstRun", "done");
    settings::setBool("MusicSwitch", true);
    settings::setBool("SoundSwitch", true);
    soundOn = true;
    for (const char* prompt : {"jimou", "qianghua", "ronglian", "shiji", "zhanyi"}) {
        settings::setBool("Final" + std::string(prompt) + "guide_Record", false);
    }
}

}  // namespace

void Application::launch() {
    GamePlayer::startClock();
    CMessageHandler::getInstance()->start();
    readSettings();
    director::replaceScene(NewSplashScene::scene());
}

void Application::surfaceChanged(int width, int height) {
    if (width <= 0 || height <= 0) return;  // a minimised window
    // Up to 16:9 the width is fixed and there is room above and below; beyond, there is room on both sides.
    bool wide = width * 9 > height * 16;
    auto policy = wide ? director::Policy::fixedHeight : director::Policy::fixedWidth;
    director::setFrameSize(width, height);
    director::setDesignResolution(1280, 720, policy);
    GamePlayer::GetPlayer()->SetDesignResolutionType(static_cast<int>(policy));
}

void Application::enterBackground() {
    touch::cancelAll();  // who holds a finger down hears of its end, also when the phone doesn't tell
    director::stopLoop();
    audio::pauseMusic();
    LOG_INFO("hello");
}

void Application::enterForeground() {
    if (settings::getBool("MusicSwitch")) audio::resumeMusic();
    MessageUtil::getInstance()->forgiveSilence();
    // A battle that the player had paused stays frozen; who reconnects over it needs the answer.
    const GamePlayer* player = GamePlayer::GetPlayer();
    const bool isReconnecting =
        player->GetRegisterLayer("NewOfflineErrorLayer") || MessageUtil::getInstance()->awaitedReplies() > 0;
    if (!player->m_bBattlePaused || isReconnecting) director::startLoop();
}

void Application::end() {
    MessageUtil::getInstance()->close();
    director::reset();
    audio::stopMusic();
    audio::setEnabled(false);
    settings::flush();
}
