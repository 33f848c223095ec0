// What the battle can offer besides: help for an order or for gold, double speed, a mark on a unit.
#include "battle/FlightArmy.h"
#include "battle/FlightGui.h"
#include "battle/FlightLogic.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/ui/Button.h"
#include "items/GameBagManager.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// ---- Reinforcements

void FlightGui::onHelpAmry() {
    // Standing decides, not mere presence: a helper that has fallen leaves rescueSlot free for a
    // new request, while one that still stands gets error 601. Nothing is sent before the march-in
    // has ended or after the battle is over.
    constexpr int order = 50020, alreadyHere = 601;
    const auto logic = runningBattle();
    if (!logic || logic->isOver() || !logic->hasStarted()) return;
    const FlightArmy* helper = logic->getArmyByPosId(rescueSlot);
    if (helper && helper->isStanding()) {
        GameApi::SendError(alreadyHere);
    } else if (GameBagManager::getIndance()->countItemNumToBag(order, false) == 0) {
        // Returning here skips the click sound at the end; the question about gold takes its
        // place.
        return onHelpArmyTipsShow();
    } else {
        GameApi::SendMsg("ReqReinforcementMsg");
    }
    GameApi::playEffect(Sound::click);
}

void FlightGui::onHelpArmyTipsShow() {
    Widget* panel = openPanel("ui/NewVersionUI/NewTips_RArmy.json");
    // openPanel gives none while another panel is open, so a second tap changes nothing.
    if (!panel) return;
    if (auto button = engine::widget(panel, "Button_Cancel")) {
        button->onClick(this, &FlightGui::onHelpArmyTipsClose);
    }
    if (auto button = engine::widget(panel, "Button_Sure")) {
        button->onClick(this, &FlightGui::onHelpArmyTipsCall);
    }
}

void FlightGui::onHelpArmyTipsClose() { closePanel(); }

void FlightGui::onHelpArmyTipsCall() {
    constexpr int price = 5;
    // Exactly 5 gold is enough. With less, nothing is sent and the panel stays open.
    if (GamePlayer::GetPlayer()->GetRole()->gold() < price) return;
    closePanel();
    GameApi::SendMsg("ReqReinforcementMsg");
}

// ---- Speed

void FlightGui::onSpeedFlight(Widget* sender) {
    auto button = dynamic_cast<Button*>(sender);
    if (!button) return;
    // The button's name holds the state: "FlightAddSpeed" means that the next tap doubles the
    // speed. That tap renames it, so the one after it takes the other branch and sets the scale
    // back to 1.
    const bool faster = button->name() == "FlightAddSpeed";
    const std::string picture =
        std::string("ui/NewVersionUI/FlightScene/Common/") + (faster ? "bt_play_" : "bt_speed_");
    button->setName(faster ? "FlightNormalSpeed" : "FlightAddSpeed");
    button->setPicture(picture + "normal.png");
    button->setPressedPicture(picture + "small.png");
    director::setTimeScale(faster ? 2 : 1);
}

// ---- A mark

void FlightGui::playSkillImg(const FlightArmy* unit) {
    auto mark = Sprite::create("ui/NewVersionUI/FlightScene/spell/spell2.png");
    mark->setPosition(placeOf(unit));
    // The mark hangs on the layer and not on the unit, so it stays where the unit stood and goes
    // after a second.
    mark->run(sequence({delay(1), removeSelf()}));
    ui()->addChild(mark, 2001);
}
