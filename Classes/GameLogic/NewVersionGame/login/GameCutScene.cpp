/*
 * Plays the opening story part by part and then leads a new role into its first battle. Each
 * completed movement starts the next part. The end of the last one, or a touch at any time, calls
 * ReplaceToLoginScene, which in spite of its name starts the opening battle, or asks to enter the
 * game if that battle has no monsters.
 */
#include "login/GameCutScene.h"

#include "battle/FlightMSG.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Settings.h"
#include "login/Leaf.h"

using namespace engine;

namespace {
constexpr const char* animation = "Ani/cg/GameCutScence.ExportJson";
constexpr int parts = 3;
}  // namespace

Ref<Scene> GameCutScene::scene() {
    auto scene = Scene::create();
    scene->addChild(make<GameCutScene>());
    scene->addChild(make<Leaf>());
    if (settings::getBool("MusicSwitch")) {
        audio::stopMusic();
        audio::playMusic("sounds/BossBgMusic.mp3");
    }
    return scene;
}

GameCutScene::GameCutScene() {
    setName("GameCutScene");
    setTouchEnabled(true);
    Widget::onTouch(this, &GameCutScene::onTouch);
    GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::cutScene;

    animations::add(animation);
    auto story = Figure::create("GameCutScence");
    story->onMovement({this, &GameCutScene::playOneMovementCallFunc});
    story_ = story;
    addChild(story);
    // Called once by hand so that size and position are right before the first regular update. It
    // uses story_, which therefore has to be set by now.
    update(0);
    startUpdate();
    play();
}

// In the middle, whatever becomes of the surface.
void GameCutScene::update(float) {
    setSize(director::windowSize());
    story_->setPosition(director::visibleCentre());
}

void GameCutScene::play() { story_->play("Animation_" + itostr(part_)); }

void GameCutScene::playOneMovementCallFunc(Figure*, MovementEvent event, const std::string& part) {
    // Other events of a movement must not move the story on.
    if (event != MovementEvent::completed) return;
    LOG_DEBUG("GameCutScene::playOneMovementCallFunc %s", part.c_str());
    // With three parts, the end of part 2 starts part 3, and the end of part 3 leaves the scene.
    if (part_ == parts) return ReplaceToLoginScene();
    ++part_;
    play();
}

void GameCutScene::onTouch(Widget*, TouchEvent event) {
    if (event != TouchEvent::pressed) return;
    GameApi::playEffect(Sound::click);
    ReplaceToLoginScene();
}

void GameCutScene::ReplaceToLoginScene() {
    // Once: neither while the answer is under way nor when the next scene comes. Without an answer, another
    // touch tries again.
    if (parent() != director::runningScene() || MessageUtil::getInstance()->awaitedReplies() > 0) return;
    runToGuildBossFlight();
}

// A new role fights before it sees the town.
void GameCutScene::runToGuildBossFlight() {
    LOG_DEBUG("GameCutScene::runToGuildBoss");
    FlightMSG* battle = FlightMSG::getFlightMSGIndance();
    battle->battleMode = BATTLE_OPENING;
    battle->setGuildBossFlightUnit();
    // Without monsters there is nothing to fight, so the game is entered directly. While the reply
    // is awaited, ReplaceToLoginScene turns further touches away.
    if (battle->monsters().empty()) return GamePlayer::GetPlayer()->ReqEnterGame();
    GameApi::ReplaceNewBattleScene(false);
}

void GameCutScene::closed() {
    Panel::closed();
    // The counterpart of animations::add in the constructor.
    animations::remove(animation);
}
