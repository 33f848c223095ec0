/*
 * Takes the player from the town into a battle and back by way of a loading screen. SwicthToFlight
 * and SwicthToGameScene put up the same scene; goOn works out the direction later, from
 * m_iSceneKind and FlightEnd::isOnceAgainFlight. When the screen is shown it settles the
 * battlefield, then waits on a timer before it goes on. On the way back the kind and outcome of
 * the battle choose, through a table, what opens again in the town. FlightMSG and FlightEnd must
 * therefore keep their values until runToGameScene is through.
 */
#include "core/start/GameLoading.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "battle/campaign/CampaignProgress.h"
#include "battle/FinalCampaignLayer.h"
#include "battle/FlightEnd.h"
#include "battle/FlightMSG.h"
#include "battle/FlightScene.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewKickoffErrorLayer.h"
#include "core/start/NewGameScene.h"
#include "core/Town.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ImageView.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "login/FianalLoginScene.h"
#include "msg/kqMGuildMemberShowList.pb.h"
#include "tower/beasts/NewFourMatrixEach.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

// The first two are upper bounds for randomOn, with 1 as the lower one. The number drawn for a tip
// becomes part of a picture's file name, so a higher bound needs more pictures.
constexpr int tips = 42, battlefields = 36, openingBattlefield = 17;
constexpr float waitSeconds = 0.25f, fadeSeconds = 0.5f;

// ---- What opens again in the town, by the kind of the battle

void enterArena() {
    LOG_INFO("hey,guys,I'm back from Area battle");
    GameApi::SendMsg("ReqAthleticEnterMsg");
}
void showWorldBoss() { GameApi::SendMsg("ReqShowSoulChallengeMsg"); }
void showCottage() {
    if (auto town = Town::getInstance(); town && !GameApi::IsTheNewGuide()) town->OnKoming();
}

void showGuildBattle() {
    GameApi::SendMsg("ReqGuildDetailMsg");
    ReqGuildMemberShowListMsg everybody;
    // A start of 0 and so high a count ask for the members in one go, without paging.
    everybody.set_start(0);
    everybody.set_count(10000);
    GameApi::SendMsg(everybody);
    GameApi::SendMsg("ReqBattleGuildShowMsg");
}

void climbTower() {
    // Set before the request goes out, so that it already holds when the reply is handled.
    GamePlayer::GetPlayer()->m_bTowerReturn = true;
    GameApi::SendMsg("ReqEnterExquisiteTowerMsg");
}

void showRankings() {
    SpiritManager::getSpiritManager()->m_iBillboardReturnState = SpiritManager::BILLBOARD_AFTER_DUEL;
    if (auto town = Town::getInstance()) town->OnBillBoard();
}

// What the loser wants to improve.
void improve() {
    // loseJumpId counts from 1 and this table from 0: 2 calls ways[1], which is Town::OnStrong.
    // With 0, another number outside 1 to 3, or no town, nothing happens.
    constexpr void (Town::*ways[])() = {&Town::OnGeneral, &Town::OnStrong, &Town::OnTrainingHall};
    auto town = Town::getInstance();
    const int chosen = FlightEnd::loseJumpId;
    if (!town || chosen < 1 || chosen > 3) return;
    FinalCampaignLayerData::getInstance()->returnsToStage = false;  // ways there lead elsewhere
    std::invoke(ways[chosen - 1], town);
}

// Without a choice a lost battle ends like a won one, in the cottage.
void leaveLostWave() {
    if (FlightEnd::loseJumpId == 0) return showCottage();
    improve();
    GameApi::SendMsg("ReqKomingEnterMsg");  // for the cottage's dot: the army rests
}
void leaveLostBeast() { FlightEnd::loseJumpId == 0 ? NewFourMatrixEach::outBattle() : improve(); }

// Where the battle was fought; the guide and who wants to improve first go elsewhere.
void showCampaign() {
    // The chapter is looked up from the stage just fought; -1 means there is none to open.
    const int stage = FlightMSG::getFlightMSGIndance()->hurdleId;
    const int chapter = CLoadXml::GetXml()->GetNewMapBuildId(stage);
    if (chapter == -1 || FlightEnd::loseJumpId != 0 || GameApi::IsTheNewGuide()) return;
    FinalCampaignLayer::OnStage(chapter, campaign::difficultyOf(stage));
}

// At most one of the two acts: improve does nothing when loseJumpId is 0, and showCampaign returns
// when it is anything else. This is why the choice may be cleared only after both have run.
void leaveLostStage() {
    improve();
    showCampaign();
}

// Both handlers must be set in each row, as openAgain calls them without a check for null.
struct Return {
    BattleMode mode;
    void (*won)();
    void (*lost)();
};
// BATTLE_OPENING has no row because runToGameScene deals with it before it gets to openAgain.
constexpr Return returns[] = {
    {BATTLE_HURDLE, showCampaign, leaveLostStage},
    {BATTLE_ARENA, enterArena, enterArena},
    {BATTLE_WORLD_BOSS, showWorldBoss, showWorldBoss},
    {BATTLE_KONGMING, showCottage, leaveLostWave},
    {BATTLE_GUILD, showGuildBattle, improve},
    {BATTLE_DUEL, showRankings, showRankings},
    {BATTLE_TOWER, climbTower, improve},
    {BATTLE_FOUR_BEASTS, NewFourMatrixEach::outBattle, leaveLostBeast},
};

// A mode without a row opens nothing more than the town itself.
void openAgain(int mode) {
    auto place = std::ranges::find(returns, mode, &Return::mode);
    if (place != std::end(returns)) FlightEnd::isWin ? place->won() : place->lost();
}

// The order of the tests matters: the opening battle comes first, then the cases that keep the
// earlier number, which include the way back and a battle fought once more. From the town a
// campaign stage brings its own number; other kinds, and a stage without a row, get a random one.
int battlefield(SceneKind fromScene) {
    const FlightMSG* battle = FlightMSG::getFlightMSGIndance();
    if (fromScene == SceneKind::cutScene) return openingBattlefield;
    if (fromScene != SceneKind::town || battle->battleMode == BATTLE_FOUR_BEASTS) {
        return GamePlayer::GetPlayer()->m_iScenceId;  // as chosen before
    }
    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(battle->hurdleId);
    return battle->battleMode == BATTLE_HURDLE && stage ? stage->data15 : randomOn(1, battlefields);
}

}  // namespace

bool GameApi::isBattleUnderWay() {
    const GamePlayer* player = GamePlayer::GetPlayer();
    // A finished flight that is to be fought again doesn't count, or its successor could not
    // start. The loading screen counts in either case, so a second request during the change is
    // dropped.
    const bool isFighting = player->GetRegisterLayer("FlightScene") && !FlightEnd::isOnceAgainFlight;
    return isFighting || player->GetRegisterLayer("GameLoading");
}

void GameApi::ReplaceNewBattleScene(bool athletic) {
    if (isBattleUnderWay()) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    // Must come before the next line, which overwrites the state that tells of the rewards.
    if (player->m_iMainState == MainState::loginRewardsAsked) player->m_bLoginRewardsLeft = true;
    player->m_iMainState = MainState::inBattle;
    player->RemoveRegisterLayer("FinalMainLayer");  // replies must no longer find the town
    GameLoading::SwicthToFlight(athletic);
}

void Town::comeBack() { GameLoading::SwicthToGameScene(); }

void GameLoading::SwicthToFlight(bool athletic) {
    LOG_INFO("GameLoading::SwicthToFlight");
    // Static, because the screen that hands it on is only made in scene(). It waits there until
    // runToFlightScene takes it.
    bIsAthlet = athletic;
    DoLoading();
}

void GameLoading::SwicthToGameScene() {
    LOG_INFO("GameLoading::SwicthToGameScene");
    DoLoading();
}

void GameLoading::DoLoading() {
    LOG_INFO("GameLoading::DoLoading");
    director::replaceScene(scene());
}

Ref<Scene> GameLoading::scene() {
    LOG_DEBUG("GameLoading::scene");
    auto scene = Scene::create();
    scene->addChild(make<GameLoading>());
    NewKickoffErrorLayer::goAlong(*scene);
    return scene;
}

GameLoading::GameLoading() : Screen("GameLoading", Covers::nothing) {
    load("ui/NewVersionUI/GameLoadIng_1.json", Margins::open);
    setPicture("ImageView_Bg",
               "ui/NewVersionUI/loadingtips/newloading_tips" + itostr(randomOn(1, tips)) + ".png");
    if (Widget* tip = widget("ImageView_Bg")) tip->run(fadeIn(0.25f));
    showArmy();
}

// The player's own generals are on the road.
void GameLoading::showArmy() {
    std::map<int, VSimpleGen> army;
    GeneralManager::getInstance()->getRecruitGenOnPos(army);
    // The row is centred on 640 and filled from right to left. Three generals stand at 790, 640
    // and 490: first is 640 + 150 * 2 / 2.
    const float apart = 150, first = 640 + apart * static_cast<float>(army.size() - 1) / 2;
    int place = 0;
    for (const auto& [id, general] : army) {
        const float x = first - apart * static_cast<float>(place);
        // The widgets are numbered from 1, so place is counted up here, after x was taken from the
        // old value. If the layout has fewer pieces than the army has generals, the rest are left
        // out.
        auto piece = widget<ImageView>("ImageView_March" + itostr(++place));
        if (!piece) return;
        piece->setPosition(x, piece->position().y);
        piece->setPicture(fullPicture(id));
        piece->setVisible(true);
        // Each piece has its own pace, 0.22 seconds a hop for the first and 0.26 for the third, so
        // they don't march in step. A round of two hops ends at the old height, 12 further to the
        // right.
        const float step = 0.2f + 0.02f * static_cast<float>(place);
        piece->run(repeatForever(sequence({moveBy(step, {6, 8}), moveBy(step, {6, -8})})));
    }
}

void GameLoading::shown() {
    Screen::shown();
    GamePlayer* player = GamePlayer::GetPlayer();
    // Has to happen before goOn: runToFlightScene sets m_iSceneKind to battle, and where the
    // player came from would be lost.
    player->m_iScenceId = battlefield(player->m_iSceneKind);
    // The tip is to be seen before the long work begins.
    every("go on", waitSeconds, [this] { goOn(); });
}

void GameLoading::goOn() {
    GamePlayer* player = GamePlayer::GetPlayer();
    // The popup would go with this scene, and what the next one asks for would not arrive.
    if (player->GetRegisterLayer("NewOfflineErrorLayer") || player->GetRegisterLayer("NewKickoffErrorLayer"))
        return;
    // Stopped only here, past the check for popups: while one is open the timer keeps running and
    // asks again every quarter of a second. From here on the change must happen just once.
    stopTimer("go on");
    director::forgetCaches();
    // A battle fought once more also starts from a battle scene, so the kind of scene alone
    // doesn't tell the direction.
    const bool isWayBack = player->m_iSceneKind == SceneKind::battle && !FlightEnd::isOnceAgainFlight;
    isWayBack ? runToGameScene() : runToFlightScene();
}

void GameLoading::runToFlightScene() {
    LOG_INFO("GameLoading::runToFlightScene");
    GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::battle;
    // The exchange reads the mark and clears it in one step, so it holds for one battle only.
    director::replaceScene(FlightScene::scene(std::exchange(bIsAthlet, false)), fadeSeconds);
}

void GameLoading::runToGameScene() {
    LOG_INFO("GameLoading::runToGameScene");
    GamePlayer* player = GamePlayer::GetPlayer();
    player->m_iMainState = MainState::backFromBattle;
    const int mode = FlightMSG::getFlightMSGIndance()->battleMode;
    // A new role has seen its first battle; the reply opens the town.
    if (mode == BATTLE_OPENING) {
        // Asked at once, then by the timer every 2 seconds. The return below also skips the change
        // of scene, so this screen stays until the reply or the login screen replaces it.
        enterGame();
        return every("enter", 2, [this] { enterGame(); });
    }

    // Set before the town's scene is made, so that whatever is built in it can already tell.
    player->SetFromBattleScene(true);
    director::replaceScene(NewGameScene::scene(), fadeSeconds);
    player->m_iSceneKind = SceneKind::town;
    // Comes after the new scene was made, because several handlers look for the town and do
    // nothing without it.
    openAgain(mode);
    // Cleared last, since the handlers read it. A choice left standing would keep showCampaign
    // from opening the map after the next battle, even a won one.
    FlightEnd::loseJumpId = 0;
}

// The player can only wait here: what went astray is asked again, but not for ever.
void GameLoading::enterGame() {
    const bool isOffline = GamePlayer::GetPlayer()->GetRegisterLayer("NewOfflineErrorLayer");
    // These returns come before the count, so a round spent offline or waiting for a reply uses up
    // no try.
    if (!standsInRunningScene() || isOffline || GameApi::awaitsReply("ReqEnterGameMsg")) return;
    constexpr int mostTries = 5;
    // Tries 1 to 5 send the request; the sixth goes back to the login instead.
    if (++tries_ > mostTries) return FianalLoginScene::comeBack();
    GamePlayer::GetPlayer()->ReqEnterGame();
}
