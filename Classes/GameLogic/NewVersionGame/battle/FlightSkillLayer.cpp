/*
 * Shows the name of a ruse as a short animation and holds the battle while it runs. Entering the
 * screen pauses the armies and the controls, and closing it resumes both. When the animation
 * completes, the layer removes itself and tells the controls to start the ruse.
 */
#include "battle/FlightSkillLayer.h"

#include "battle/FlightArmy.h"
#include "battle/FlightGui.h"
#include "battle/FlightLogic.h"
#include "core/GamePlayer.h"
#include "engine/anim/Figure.h"

using namespace engine;

FlightSkillLayer::FlightSkillLayer(int ruseSkillId) : Screen("FlightSkillLayer"), ruseSkillId_(ruseSkillId) {
    load("ui/NewVersionUI/FlightScene/FlightScence_5.json");
    auto show = Figure::create("ruseSkillBg");
    show->setBonePicture("jineng", "Ani/RuseSkill/RuseSkillName/" + std::to_string(ruseSkillId) + ".png");
    show->onMovement({this, [this](Figure*, MovementEvent event, const std::string&) {
                          if (event == MovementEvent::completed) playSkillShowEnd();
                      }});
    // Played once, because its completed event is what ends this layer.
    show->play("Animation1", Loop::once);
    ui()->addChild(show, 100);
    playBattleSound("sounds/KnifeSound.mp3");
}

void FlightSkillLayer::entered() {
    Screen::entered();
    // Battle and controls are looked up separately, and each is skipped if it is not there.
    if (auto logic = runningBattle()) logic->puaseOtherArmyAni();
    if (auto hud = findScreen<FlightGui>()) hud->pauseAction();
}

void FlightSkillLayer::closed() {
    // Must mirror entered(): whatever is paused there has to be resumed here, or it stays frozen.
    if (auto logic = runningBattle()) logic->resumeOtherArmyAni();
    if (auto hud = findScreen<FlightGui>()) hud->resumeAction();
    Screen::closed();
}

void FlightSkillLayer::playSkillShowEnd() {
    removeFromParent();
    if (auto hud = findScreen<FlightGui>()) hud->onSkillStart(ruseSkillId_);
}
