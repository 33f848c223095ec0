/*
 * Builds the battlefield screen: the background comes first, then the battle and its controls are
 * laid over it once the screen is entered. While it is shown, it checks regularly whether a guide
 * step is due, and it offers the battle a jolt of the screen, the opening dialogue and the result
 * of a duel. The battle mode in FlightMSG must be set before, as it selects the music.
 */
#include "battle/FlightScene.h"

#include "battle/Flight_GuildBoss.h"
#include "battle/FlightEnd.h"
#include "battle/FlightGui.h"
#include "battle/FlightLogic.h"
#include "battle/FlightManager.h"
#include "battle/FlightMSG.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Settings.h"

using namespace engine;

Ref<Scene> FlightScene::scene(bool athletic) {
    // Set before the screen is made, so that everything created with it already sees the right
    // value. It stays until the next battle scene.
    bAthletic = athletic;
    auto scene = Scene::create();
    scene->addChild(make<FlightScene>());
    return scene;
}

FlightScene::FlightScene() : Screen("FlightScene") {
    load("ui/NewVersionUI/FlightScene/FlightScence_8.json", Margins::open, 0);
    const int id = GamePlayer::GetPlayer()->m_iScenceId;
    const auto row = FlightManager::getFlightManagerIndance()->getFlightSceneResData(id);
    // A scene id without a row falls back to the first picture.
    setPicture("ImageView_ScenceBg",
               "ui/NewVersionUI/FlightScene/FlightScenceBg/" + (row ? row->data3 : "1.jpg"));
    every("guide", 1, [this] { updateNewGuide(); });
}

void FlightScene::entered() {
    Screen::entered();
    ui()->addChild(FlightLogic::create(), 1);  // with the background, whatever its margins
    addChild(FlightGui::create(), 1);
    // Only the music depends on the switch, so this check comes after both layers are added.
    if (!settings::getBool("MusicSwitch")) return;
    const bool isCampaign = FlightMSG::getFlightMSGIndance()->battleMode == BATTLE_HURDLE;
    audio::playMusic(isCampaign ? "sounds/WarBgMusic.mp3" : "sounds/BossBgMusic.mp3");
}

void FlightScene::updateNewGuide() {
    const GamePlayer* player = GamePlayer::GetPlayer();
    // The guide for the result waits until the level-up window is gone and the result screen has
    // finished loading.
    if (player->GetRegisterLayer("NewLevelUpInfo") || !player->isFinishLoading("FlightEnd")) return;
    GameApi::TryDoGuide("Combat_settlement1", true);
    GameApi::TryDoGuide("Combat_settlement2", true);
}

void FlightScene::rockScence() {
    // One jolt for a skill, however many it strikes. In a melee there is one nearly every second: most pass
    // quietly, so that the field can be watched.
    if (std::exchange(isStill_, true)) return;
    ui()->run(fallOffShake(0.5f, 10));
    // Nothing else clears the flag: without this timer the first jolt would be the last.
    after("still", 3, [this] { isStill_ = false; });
}

void FlightScene::addGuildBossDialogue() { addChild(Flight_GuildBoss::create(), 1); }

void FlightScene::addSoloBillBoardLayer() {
    // Keeps a second result from being laid over one that is already open.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("FlightEnd")) return;
    // Reads the stored outcome, so CheckFlightResult must have kept it first. The reward is passed
    // empty.
    addChild(FlightEnd::create(FlightMSG::getFlightMSGIndance()->lastResult().win(), VReward()), 2);
}
