/*
 * Puts an animation on a parent node or on the running battle and ends it in one of two ways. With
 * loopSeconds at zero it plays once and its completed event removes it. Otherwise it repeats until
 * a timer removes it and tells the battle which buff is over, by the last digit of its animation
 * name.
 */
#include "battle/FlightEffect.h"

#include "battle/FlightLogic.h"
#include "core/GamePlayer.h"

using namespace engine;

namespace {

constexpr int above = 2000;

// "RuseSkill_6" gives 6, "RuseSkill_16" gives 6 too; an empty name or one that doesn't end in a
// digit gives 0.
int lastDigit(const std::string& name) {
    return !name.empty() && name.back() >= '0' && name.back() <= '9' ? name.back() - '0' : 0;
}

}  // namespace

FlightEffect* FlightEffect::create(const std::string& name, Vec2 position, const std::string& movement,
                                   float scaleX, Node* parent, float scale, float loopSeconds) {
    Node* place = parent ? parent : runningBattle();
    if (!place) return nullptr;
    auto effect = make<FlightEffect>(name);
    effect->setPosition(position);
    effect->setScale(scaleX, scale);
    if (parent) effect->setTag(1000 + lastDigit(name));
    place->addChild(effect, above);
    if (loopSeconds != 0) {
        effect->play(movement, Loop::forever);
        effect->after("end", loopSeconds, [end = effect.get()] { end->loopMovementEventRemoveFunc(); });
    } else {
        effect->onMovement({effect.get(), &FlightEffect::movementEventRemoveFunc});
        effect->play(movement, Loop::once);
    }
    return effect;
}

void FlightEffect::movementEventRemoveFunc(Figure*, MovementEvent event, const std::string&) {
    if (event != MovementEvent::completed) return;
    // Read before the removal, which may free this object; afterwards only the local is used.
    FlightLogic* logic = animation() == "RuseSkill_6" ? runningBattle() : nullptr;
    removeFromParent();
    if (logic) logic->showRescueArmy();
}

void FlightEffect::loopMovementEventRemoveFunc() {
    const int type = lastDigit(animation());
    removeFromParent();
    FlightLogic* logic = runningBattle();
    if (!logic) return;
    if (type == 5) logic->deleteArmyForHuanYing();
    logic->deleteArmyBuff(type);
}
