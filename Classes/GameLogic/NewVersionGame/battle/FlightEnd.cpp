#include "battle/FlightEnd.h"

#include "battle/FlightArmy.h"
#include "battle/FlightGui.h"
#include "battle/FlightLogic.h"
#include "battle/FlightMSG.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "core/TownMarks.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Action.h"
#include "engine/settings/Settings.h"
#include "generals/GeneralManager.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "vo/KqVGenInfo.pb.h"

using namespace engine;

bool FlightEnd::isWin = false;
int FlightEnd::loseJumpId = 0;
bool FlightEnd::isOnceAgainFlight = false;

namespace {
constexpr float panelDelay = 2;  // the winners cheer
}  // namespace

Ref<FlightEnd> FlightEnd::create(bool win, const VReward& reward,
                                 const google::protobuf::RepeatedPtrField<VSimpleGen>& generals) {
    if (settings::getBool("MusicSwitch")) audio::stopMusic();
    return make<FlightEnd>(Outcome{win, reward, {generals.begin(), generals.end()}});
}

Ref<FlightEnd> FlightEnd::create(bool win, const VReward& reward) {
    Outcome outcome{win, reward};
    for (const auto& [slot, general] : FlightMSG::getFlightMSGIndance()->generals()) {
        if (slot < firstEnemySlot) outcome.generals.push_back(GeneralManager::genInforToSimpleGen(general));
    }
    return make<FlightEnd>(std::move(outcome));
}

Ref<FlightEnd> FlightEnd::create(bool win, const VReward& reward, int bossSoldiers, int bossSoldiersLeft,
                                 const char* text, BossFlightEndState state) {
    return make<FlightEnd>(Outcome{win, reward, {}, bossSoldiers, bossSoldiersLeft, text ? text : "", state});
}

FlightEnd::FlightEnd(Outcome outcome) : Screen("FlightEnd"), outcome_(std::move(outcome)) {
    isOnceAgainFlight = false;
}

void FlightEnd::entered() {
    Screen::entered();
    takeOver();
    // The state that was asked for after a lost line may have counted it already.
    if (auto battle = runningBattle(); battle && battle->isResultResent())
        GamePlayer::GetPlayer()->ReqStateAgain();
    if (auto hud = findScreen<FlightGui>()) {
        hud->onContinueFlight();  // in a battle that others have ended while it was paused nothing would come
        hud->run(sequence({delay(0.5f), fadeOut(0.3f), hide()}));  // the last blow's number is seen
    }
    after("panel", panelDelay, [this] { showPanel(); });
}

void FlightEnd::showPanel() {
    if (settings::getBool("MusicSwitch")) {
        audio::playMusic(outcome_.win ? "sounds/victorysound.mp3" : "sounds/losesound.mp3", false);
    }
    switch (FlightMSG::getFlightMSGIndance()->battleMode) {
        case BATTLE_WORLD_BOSS: spiritShow(); break;
        case BATTLE_ARENA: arenaShow(); break;
        case BATTLE_DUEL: soloPlayerShow(); break;
        default: commShow();
    }
    after("news", letArrive(), [this] { showNews(); });
}

// What covers the board waits until all on it has been seen.
void FlightEnd::showNews() {
    newsShown_ = true;
    showRecruited();
    if (hasOpenedLegend()) showHardLevelOpenTip();
    GamePlayer::GetPlayer()->setLayerLoaded("FlightEnd", true);
    TownMarks::getInstance()->setLevelUpInfo(true);
}

void FlightEnd::OnExitFlight() {
    // At once, but not under the second tap of an impatient finger.
    if (!newsShown_ && hasNews()) return after("news", 0.3f, [this] { showNews(); });
    GameApi::removeGuide();
    // Who leaves before the guide has shown him the way out has found it himself.
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    for (const char* step : {"Combat_settlement1", "Combat_settlement2"}) {
        if (GameApi::IsTheNewGuide(step)) guide->moveTo(guide->getNewbieGuideIndex() + 1);
    }
    isOnceAgainFlight = false;
    if (auto hud = findScreen<FlightGui>()) hud->onExitFlight();
    GameApi::playEffect(Sound::click);
}

void FlightEnd::OnAgainFlight() {
    GameApi::removeGuide();
    GameApi::playEffect(Sound::click);
    isOnceAgainFlight = true;
    ReqFinalCheckHurdleBattleMsg request;
    request.set_hurdleid(FlightMSG::getFlightMSGIndance()->hurdleId);
    GameApi::SendMsg(request);
}
