/*
 * Flips the stored music and sound flags and leads to the notices and the feedback form. A switch
 * stores its new state through toggled, acts on it and then sets the buttons from the store.
 * Before another screen takes over, stepAside hides the widgets here, and that screen calls it
 * with false when it closes.
 */
#include "main/settings/NewSettingLayer.h"

#include "core/GamePlayer.h"
#include "engine/audio/Audio.h"
#include "engine/settings/Settings.h"
#include "main/FinalMainLayer.h"
#include "main/settings/NewFeedBackLayer.h"
#include "main/settings/NewGamePlacard.h"

using namespace engine;

namespace {

constexpr const char* music = "MusicSwitch";
constexpr const char* sound = "SoundSwitch";

// Gives back the new value: a stored true becomes false and false is returned.
bool toggled(const char* key) {
    settings::setBool(key, !settings::getBool(key));
    return settings::getBool(key);
}

}  // namespace

NewSettingLayer::NewSettingLayer() : Screen("NewSettingLayer", Covers::all) {
    load("ui/NewVersionUI/NewSetupLayer_1.json");
    onClick("Button_Close", &NewSettingLayer::OnClose);
    // Both buttons of a pair share a handler, which flips the stored value and needn't know which
    // one was tapped.
    onClick("Button_Music_On", &NewSettingLayer::switchMusic);
    onClick("Button_Music_Off", &NewSettingLayer::switchMusic);
    onClick("Button_SoundEffect_On", &NewSettingLayer::switchSound);
    onClick("Button_SoundEffect_Off", &NewSettingLayer::switchSound);
    onClick("Button_Notice", &NewSettingLayer::onClickGameBulletin);
    onClick("Button_Response", &NewSettingLayer::turnToFeedBackBoard);
    showSwitches();
    popUp();
}

// ---- Switches. Each is two buttons, of which one shows.

void NewSettingLayer::showSwitches() {
    setEnabled("Button_Music_On", settings::getBool(music));
    setEnabled("Button_Music_Off", !settings::getBool(music));
    setEnabled("Button_SoundEffect_On", settings::getBool(sound));
    setEnabled("Button_SoundEffect_Off", !settings::getBool(sound));
}

void NewSettingLayer::switchMusic() {
    if (toggled(music)) {
        audio::playMusic("sounds/GameBgMusic.mp3");
    } else {
        audio::stopMusic();
    }
    showSwitches();
}

void NewSettingLayer::switchSound() {
    // The player's flag mirrors the stored one, so the two change together.
    GamePlayer::GetPlayer()->m_bSoundOn = toggled(sound);
    showSwitches();
}

// ---- What opens from here

void NewSettingLayer::stepAside(bool aside) {
    // Acts on ui() rather than on the screen itself, because the feedback form is a child of the
    // screen.
    ui()->setVisible(!aside);
    ui()->setTouchOn(!aside);
}

void NewSettingLayer::onClickGameBulletin() {
    auto town = FinalMainLayer::getInstance();
    // Leaves before stepAside, as hidden settings would have no newly opened screen to bring them
    // back.
    if (!town || GamePlayer::GetPlayer()->GetRegisterLayer("NewGamePlacard")) return;
    town->OnBulletin();
    stepAside(true);
}

void NewSettingLayer::turnToFeedBackBoard() {
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewFeedBackLayer")) return;
    addChild(NewFeedBackLayer::create(), 2);
    stepAside(true);
}

void NewSettingLayer::OnClose() { dismiss(); }
