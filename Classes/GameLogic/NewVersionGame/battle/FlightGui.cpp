#include "battle/FlightGui.h"

#include <algorithm>
#include <cstdio>

#include "battle/FlightEnd.h"
#include "battle/FlightLogic.h"
#include "battle/FlightMSG.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "core/Town.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "generals/RuseSkills.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

bool isPauseAllowed() {
    return FlightMSG::getFlightMSGIndance()->battleMode != BATTLE_OPENING &&
           !GameApi::IsTheNewGuide("Combat_settlement1") && !GameApi::IsTheNewGuide("Combat_settlement2");
}

void setVolumes(float volume) {
    audio::setMusicVolume(volume);
    audio::setEffectsVolume(volume);
}

}  // namespace

FlightGui::FlightGui() : Screen("FlightGui") {
    load("ui/NewVersionUI/FlightScene/FlightScence_1.json", Margins::open);
    onClick("Button_Pause", &FlightGui::onPauseFlight);
    setEnabled("Button_Pause", isPauseAllowed());
    updateRuseSkillUI();
    every("clock", 0.2f, [this] {
        updateClock();
        showCooldown();
        awaitResult();
    });
}

void FlightGui::updateClock() {
    const FlightLogic* logic = runningBattle();
    if (!logic || logic->isOver()) return;
    const int left = std::max(logic->timeLeft(), 0);
    char text[16];
    std::snprintf(text, sizeof text, "%02d %02d", left / 60 % 100, left % 60);
    setText("LabelAtlas_FlightTimeCount", text);
    if (!ringsShow_ || !logic->hasFightBegun()) return;  // they work from then on
    ringsShow_ = false;
    hideRings();
}

// Only the server's answer leads out of a battle that is over. One that was lost has to be asked for again.
void FlightGui::awaitResult() {
    const int mode = FlightMSG::getFlightMSGIndance()->battleMode;
    const FlightLogic* logic = runningBattle();
    if (!logic || !logic->isOver() || mode == BATTLE_OPENING || mode == BATTLE_HURDLE_VARIANT) return;
    GamePlayer* player = GamePlayer::GetPlayer();
    if (player->GetRegisterLayer("FlightEnd") || player->GetRegisterLayer("NewOfflineErrorLayer")) return;
    MessageUtil* connection = MessageUtil::getInstance();
    if (connection->awaitedReplies() > 0) return;
    // Who twice doesn't want to reconnect leaves, and so does who twice is refused; the battle then counts as
    // not won.
    const bool isRefused = connection->isConnected();
    if (++(isRefused ? timesRefused_ : timesDeclined_) < 2) return connection->netTimeOut();
    if (isRefused) player->ReqStateAgain();  // the server may have counted it all the same
    giveUp();
}

void FlightGui::closed() {
    director::setTimeScale(1);
    Screen::closed();
}

Vec2 FlightGui::placeOf(const FlightArmy* unit) const {
    // The battlefield has margins of its own, and may be shaking.
    return ui()->toLocal(unit->mainFigure()->parent()->toWorld(unit->getArmyCp()));
}

// ---- Pause and exit

Widget* FlightGui::openPanel(const char* layout) {
    if (panel_) return nullptr;
    Widget* panel = load(layout, Margins::covered, 2);
    panel_ = panel->parent();
    if (FlightLogic* logic = runningBattle()) logic->puaseFlight();
    GameApi::playEffect(Sound::opening);
    return panel;
}

void FlightGui::closePanel() {
    director::startLoop();  // still stopped when the game comes from the background
    std::exchange(panel_, nullptr)->removeFromParent();
    if (FlightLogic* logic = runningBattle()) logic->resumeFlight();
    GameApi::playEffect(Sound::click);
}

void FlightGui::onPauseFlight() {
    const FlightLogic* logic = runningBattle();
    // A battle whose outcome goes to nobody has no other way out.
    const bool isAnswered = FlightMSG::getFlightMSGIndance()->battleMode != BATTLE_HURDLE_VARIANT;
    if (logic && logic->isOver() && isAnswered) return;
    Widget* panel = openPanel("ui/NewVersionUI/FlightScene/FlightScence_4.json");
    if (!panel) return;
    if (auto button = engine::widget(panel, "Button_close")) {
        button->onClick(this, &FlightGui::onContinueFlight);
    }
    if (auto button = engine::widget(panel, "Button_exit")) button->onClick(this, &FlightGui::onExitFlight);
    setVolumes(0);
}

void FlightGui::onContinueFlight() {
    if (!panel_) return;
    closePanel();
    setVolumes(1);
}

void FlightGui::giveUp() {
    if (FlightLogic* logic = runningBattle()) {
        logic->resumeFlight();
        logic->exitFlight();
    }
    FlightEnd::isWin = false;  // that of an earlier battle
    GameApi::playEffect(Sound::closing);
    onExitFlight();
}

void FlightGui::onExitFlight(Widget* sender) {
    if (sender) return giveUp();
    Town::comeBack();
    setVolumes(1);
}

// ---- The cut-in of a ruse

bool FlightGui::isSkillShowing() const {
    return GamePlayer::GetPlayer()->GetRegisterLayer("FlightSkillLayer");
}

void FlightGui::pauseAction() {
    if (FlightLogic* logic = runningBattle()) logic->stopClock();
    pauseTime();
    for (const auto& [id, skill] : RuseSkills::ruseSkillList()) {
        if (Node* cooling = coolingOf(id)) cooling->pauseTime();
    }
}

void FlightGui::resumeAction() {
    if (FlightLogic* logic = runningBattle()) logic->startClock();
    resumeTime();
    for (const auto& [id, skill] : RuseSkills::ruseSkillList()) {
        if (Node* cooling = coolingOf(id)) cooling->resumeTime();
    }
}
