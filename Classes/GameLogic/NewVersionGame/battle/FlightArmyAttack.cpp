// How units strike. The animations say when: their frame events deal the blows.
#include <cmath>

#include "battle/ArmyRageManager.h"
#include "battle/FlightArmy.h"
#include "battle/FlightEffect.h"
#include "battle/FlightLogic.h"
#include "battle/FlightScene.h"
#include "battle/FlightSkillManager.h"
#include "battle/WholeNumbers.h"
#include "core/GamePlayer.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"

using namespace engine;

namespace {

// Asked for twice: by isSkillWanted when a round of animation ends, and again by startSkill at the
// frame where the skill begins. A skill costs the whole rage, not just these points, because
// startSkill sets it to zero.
constexpr int fullRage = 100;
// Compared with data1 of the skill's row. strikeWithSkill then passes over every target without a
// blow, a number or a sound, and goes straight to addSkillBuff.
constexpr int onlyStrengthens = 40;  // a skill that strikes nobody
constexpr int skillNameLayer = 250;

// What a soldier type strikes with.
struct Weapon {
    const char* sound;
    // Null marks a type that shoots. strike tests this pointer to choose between an effect on the
    // enemy and a call of shoot, so a type must have either this or its arrows.
    const char* hit;  // where it lands, for those that don't shoot
    ArrowType generalArrow, soldierArrow;
};

// Soldier types count from 1, hence the subtraction. Nothing is checked here: the constructor
// clamps the type of an ordinary unit to 1 to 5, and a sixth type would need a row here as well as
// a frame count there.
const Weapon& weaponOf(int soldierType) {
    static constexpr Weapon weapons[] = {
        {"sounds/AttackSound.mp3", "HitEffect_1", {}, {}},
        {"sounds/bowsound.mp3", nullptr, ARROW_LARGE, ARROW_SMALL},
        {"sounds/AttackSound.mp3", "HitEffect_3", {}, {}},
        {"sounds/FireSound.mp3", nullptr, ARROW_FIRE, ARROW_FIRE},
        {"sounds/ExplosionSound.mp3", nullptr, ARROW_STONE, ARROW_STONE},
    };
    return weapons[soldierType - 1];
}

}  // namespace

void FlightArmy::playAttackSound() const { playBattleSound(weaponOf(soldierType_).sound); }

// ---- Events of the animations

void FlightArmy::onFrameEvent(Figure*, const std::string&, const std::string& event) {
    LOG_DEBUG("onFrameEvent = %s", event.c_str());
    // The event names are compared letter by letter with those stored in the animations, so the
    // spelling has to stay as it is. The act is compared too, so a frame of one animation can't
    // deal the blow of the other.
    if (act_ == ACT_ATTACK && event == "AttrackHurt") strike();
    if (act_ != ACT_SKILL) return;
    if (event == "SkillStart") startSkill();
    if (event == "SkillAttrackHurt") strikeWithSkill();
}

// Decides at the end of each round what the next one will be. A full rage turns an attack into a
// skill, and a skill lasts one round: startSkill has emptied the rage, so isSkillWanted normally
// says no and the unit goes back to attacking.
void FlightArmy::movementEventFunc(Figure*, MovementEvent event, const std::string&) {
    if (event != MovementEvent::loopCompleted) return;
    armyDealAct();
    if (isSkillWanted()) {
        setArmyAct(ACT_SKILL);
    } else if (act_ == ACT_SKILL) {
        setArmyAct(ACT_ATTACK);
    }
    // Looks at the act after the decision above, so a gun that has just changed to its skill gives
    // no muzzle effect.
    if (act_ != ACT_ATTACK || soldierType_ != 5) return;
    const Vec2 place = getArmyCp();
    if (isFriend()) {
        FlightEffect::create(ownArt_ ? "attack_pao_big" : "attack_pao_small", place, "1", 1, nullptr, 1, 0);
    } else if (ownArt_) {
        FlightEffect::create("attack_pao_big", place, "1", -1, nullptr, 1, 0);
    } else {
        FlightEffect::create("attack_pao_small", place - Vec2{15, 9}, "1", -1, nullptr, 1.3f, 0);
    }
}

// Soldiers have no frame callback, only this one. Their animation is for show: the blows of the
// whole unit come from the events of its main figure.
void FlightArmy::soldierMovementEventFunc(Figure* figure, MovementEvent, const std::string&) {
    if (act_ != ACT_ATTACK || soldierType_ != 5) return;
    FlightEffect::create("attack_pao_small", figure->position(), "1", isFriend() ? 1.f : -1.f, nullptr, 1, 0);
}

// ---- Blows

void FlightArmy::strike() {
    // The target may have fallen since the animation began, so it is looked up afresh at the frame
    // of the blow.
    FlightArmy* enemy = target();
    if (!enemy || !enemy->isAlive()) return;
    // Found before the blow is dealt, while the states are still those from before it. If several
    // units are chained, the last one in armies() counts.
    const FlightArmy* chained = nullptr;
    for (const auto& army : battle_->armies()) {
        if (army && army->isStanding() && army->hasDeBuff(DEBUFF_CHAINED)) chained = army;
    }
    int crit = 0, miss = 0;
    const int damage = _attack(enemy, crit, miss);
    // A chained unit suffers along when somebody on its own side is struck: a blow of 100 costs it
    // another 130. It is fetched again by its slot because the pointer kept above is const.
    if (chained && chained->isFriend() == enemy->isFriend()) {
        FlightArmy* sufferer = battle_->getArmyByPosId(chained->slot());
        const int share = whole(damage * 1.3);
        sufferer->hurt(share);
        FlightLogic::showNumber(sufferer, share, 0, 0, false, false);
        sufferer->progressBloorAction();
    }
    FlightLogic::showNumber(enemy, damage, crit, miss, false, false);
    if (damage != 0) enemy->progressBloorAction();

    const Weapon& weapon = weaponOf(soldierType_);
    const float distance = enemy->getArmyCp().x - getArmyCp().x;
    // The enemy reels only after the arrow's time of flight, so that the figure moves when it is
    // hit. Close weapons land at once and need no delay.
    const float flight = weapon.hit ? 0 : Arrow::flightSeconds(distance, weapon.generalArrow);
    if (damage != 0 || miss) enemy->reel(miss ? -7 : crit ? 15 : 9, flight);  // who dodges ducks under it
    if (weapon.hit) {
        const Vec2 middle{0, enemy->ownArt_ ? 50.f : 28.f};
        FlightEffect::create(weapon.hit, enemy->getArmyCp() + middle, "Animation1", 1, nullptr, 1, 0);
    } else {
        shoot(enemy);
    }
    playAttackSound();
}

// Only for show. _attack has already taken the losses, and no arrow changes them, whichever
// soldier it flies to.
void FlightArmy::shoot(const FlightArmy* enemy) {
    const Weapon& weapon = weaponOf(soldierType_);
    SendArrow& arrows = battle_->arrows();
    const Vec2 hand{0, 25};
    arrows.sendOneArrow(getArmyCp() + hand, enemy->getArmyCp(), weapon.generalArrow);
    // A phantom is built without soldiers, so there would be no figure to aim at below. It gets
    // the general's arrow alone.
    if (enemy->kind_ == ARMY_PHANTOM) return;
    // The fallen are counted from the start of the array. With fallen_ at 3, the soldiers from
    // index 3 on are still there to shoot.
    for (size_t i = static_cast<size_t>(fallen_); i < squad; ++i) {
        const Vec2 place = soldiers_[i]->position();
        // With no enemy soldier left the arrows go to the general. Type 4 aims at him in any case.
        if (enemy->fallen_ >= squad || soldierType_ == 4) {
            arrows.sendOneArrow(place + hand, enemy->getArmyCp(), weapon.soldierArrow);
        } else {
            const auto victim = static_cast<size_t>(random(enemy->fallen_, squad));
            arrows.sendOneArrow(place, enemy->soldiers_[victim]->position(), weapon.soldierArrow);
        }
    }
}

// Works out one blow and applies it at once: the losses, the drained soldiers and the rage of both
// sides. Callers only show the result. It reports through crit and miss, which are reset here, and
// returns the damage, which is 0 for a miss and for a shielded enemy.
int FlightArmy::_attack(FlightArmy* enemy, int& crit, int& miss) {
    ArmyStats& own = stats;
    ArmyStats& other = enemy->stats;
    crit = 0;
    // With hit 100 and dodge 600 the limit is 8500, and a roll above it misses. A miss ends here,
    // so neither side gains rage and nothing is drained.
    miss = own.hit + 9000 - other.dodge < randomOn(1, 10000);
    if (miss) return 0;

    // Crit 950 at level 50 gives 1000. Against level 50 the resistance is 1000 + 2250 = 3250, and
    // the chance 3076 out of 10000. It is reckoned in long long because the product with 10000
    // could overflow an int, and the test for zero keeps two units of level 0 without crit from
    // dividing by zero.
    const long long sharpness = static_cast<long long>(own.crit) + own.level;
    const long long resistance = sharpness + 45LL * other.level;
    const long long chance = resistance > 0 ? sharpness * 10000 / resistance : 0;
    crit = chance >= randomOn(1, 10000);
    // A plain blow varies from 0.95 to 1.05. A critical one with luck 100 and weight 50 gives 100
    // * 150 / 10000 = 1.5.
    const int luck = randomOn(95, 105), weight = randomOn(45, 65);
    const double factor = static_cast<float>(luck * (100 + crit * weight)) / 10000.f;

    // Weakening effects can push a stat below zero, so both are raised to 0 first. Attack 300
    // against defence 100 gives 90000 / 400 = 225 before the factor. The result is at least 1,
    // also for a unit without any attack, and the sum below the line can't be zero.
    const double attack = std::max(own.attack, 0), defence = std::max(other.defence, 0);
    const int base = attack > 0 ? std::max(whole(factor * (attack * attack) / (attack + defence)), 1) : 1;
    float coefficient = skill.getSkillCoefficient(SKILL_DAMAGE);
    // No coefficient means an ordinary blow, which must not be multiplied away. With a coefficient
    // of 2 and an addition of 20, a base of 225 becomes 470.
    if (coefficient == 0) coefficient = 1;
    const float addition = skill.getSkillAdditional(SKILL_DAMAGE, own.level);
    int damage = whole(static_cast<float>(base) * coefficient + addition);
    if (enemy->hasDeBuff(DEBUFF_BROKEN)) damage = whole(damage * 1.1);
    // A shield stops the whole blow, however few points it has left, and the blow doesn't wear it
    // down. The points are used up by the losses in buffHandler.
    if (enemy->isShielded()) {
        damage = 0;
        enemy->shield = std::max(enemy->shield, 0);
    }
    enemy->hurt(damage);

    const float drained = skill.getSkillAdditional(SKILL_DRAIN, other.level);
    own.soldiers += whole(drained + static_cast<float>(damage) * skill.getSkillCoefficient(SKILL_DRAIN));
    if (own.soldiers > own.maxSoldiers) own.soldiers = own.maxSoldiers - 1;

    ArmyRageManager* rages = ArmyRageManager::getArmyRageManager();
    // The striker gains by data2 of his own type, the struck unit by data3 of its type, each up to
    // its maximum. A blow that a shield stopped still counts for both.
    own.rage = std::min(own.rage + rages->getArmyRage(soldierType_).data2, own.maxRage);
    other.rage = std::min(other.rage + rages->getArmyRage(enemy->soldierType_).data3, other.maxRage);
    return damage;
}

// ---- The skill

bool FlightArmy::isSkillWanted() const {
    if (!target() || stats.rage < fullRage || skillId() <= 0 || isSilenced() || battle_->isOver())
        return false;
    // Some would find nobody to use it on.
    switch (unitId_) {
        case 21: return battle_->hasDaoArmy(!isFriend());
        case 29: return battle_->hasMaxFiftyBloodArmy(!isFriend());
        case 36:
        case 39: return battle_->hasManArmy(!isFriend());
        case 40:
        case 42: return battle_->hasManArmy(isFriend());
        default: return true;
    }
}

void FlightArmy::startSkill() {
    // Cleared before the checks. If one of them fails, the list stays empty and the later blow
    // event finds nothing to do in strikeWithSkill.
    skillTargets_.clear();
    const FlightArmy* enemy = target();
    if (!enemy || !enemy->isAlive() || stats.rage < fullRage || skillId() <= 0 || isSilenced()) return;
    for (const FlightArmy* army : battle_->getSkillDirectToTarget(slot_, unitId_)) {
        // Slots are kept instead of pointers, because a unit may be gone by the time the blow
        // falls. strikeWithSkill looks each one up again.
        skillTargets_.push_back(army->slot());
    }
    const _FlightSkill_* row = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(skillId());
    // Leaves before the rage is spent, so the unit keeps it and can try again after a later round.
    if (skillTargets_.empty() || !row) return setArmyAct(ACT_ATTACK);  // nobody to use it on

    if (row->data18 != "0") FlightEffect::create(row->data18, {}, "1", 1, main_, 1, 0);
    for (int slot : skillTargets_) {
        // The lambda below takes its own copy of this Ref, so the unit can still be asked for its
        // place for as long as the effect follows it.
        const Ref<FlightArmy> struck = battle_->getArmyByPosId(slot);
        if (!struck->isAlive() || row->data19 == "0") continue;
        const auto effect = FlightEffect::create(row->data19, struck->getArmyCp(), "1",
                                                 isFriend() ? 1.f : -1.f, nullptr, 1, 0);
        // Nobody walks away from it before the blow.
        effect->run(custom(0.8f, [struck](Node& over, float) { over.setPosition(struck->getArmyCp()); }));
    }
    // Gives the width the same size as the height and keeps the direction: -1.2 by 1.3 becomes
    // -1.3 by 1.3.
    const float size = main_->scaleY();
    main_->setScale(main_->scaleX() < 0 ? -size : size, size);

    char file[64];
    std::snprintf(file, sizeof file, "Ani/Skill/SkillShow/sp%03da.png", skillId());
    auto name = Sprite::create(file);
    // Behind its general, where neither the enemy nor a neighbour stands, and beside his numbers.
    name->setScale(0.85f);
    constexpr float behind = 360, edge = 125;
    const Vec2 place = main_->position();
    // A friend at x 600 gets the name at 240. At x 250 it would be -110, so it is held at 125.
    // That is only 125 from the figure, which counts as cramped, and the name moves up by 136
    // instead of 56 to clear it.
    const float x = std::clamp(place.x + (isFriend() ? -behind : behind), edge, 1280 - edge);
    const bool isCramped = std::abs(x - place.x) < 170;  // with its back to the edge
    name->setPosition(x, std::min(place.y + (isCramped ? 136 : 56), 645.f));
    name->run(sequence({fadeIn(0.1f), easeSineOut(moveBy(0.7f, {-20, 0})), fadeOut(0.1f), removeSelf()}));
    battle_->addChild(name, skillNameLayer);

    skill.changeSkillState(SKILL_ACTIVE);
    stats.rage = 0;
}

// Second half of the skill, after startSkill has chosen the targets. Each target is struck or
// helped in turn, and only then are the lasting effects laid, so they don't alter the blows of the
// same skill.
void FlightArmy::strikeWithSkill() {
    const FlightSkillManager* skills = FlightSkillManager::getFlightSkillManager();
    const _FlightSkill_* row = skills->getFlightSkillData(unitId_);
    if (!row || skillTargets_.empty()) return;
    for (int slot : skillTargets_) {
        FlightArmy* struck = battle_->getArmyByPosId(slot);
        if (!struck || struck->act_ == ACT_DYING || row->data1 == onlyStrengthens) continue;
        int crit = 0, miss = 0, healed = 0;
        // A helped unit doesn't go through _attack, so it can't dodge, takes no loss and gains no
        // rage.
        const bool helps = row->data6 == OWN_SIDE && struck->isFriend() == isFriend();
        int damage = helps ? 0 : _attack(struck, crit, miss);
        // Adds a tenth once a general has died: 200 becomes 220, and the extra 20 are taken in a
        // second call of hurt because _attack has already applied the first 200.
        if (row->data13 == DEBUFF_VENGEANCE && battle_->hasGenDead()) {
            const int more = whole(damage * 1.1) - damage;
            struck->hurt(more);
            damage += more;
        }
        if (row->data4 == SKILL_DAMAGE && !helps) {
            FlightLogic::showNumber(struck, damage, crit, miss, false, true);
            if (damage != 0) struck->reel(15);
        } else if (row->data4 == SKILL_DRAIN) {
            auto values = skills->getSkillLevelUpCountArr(unitId_, row->data1, stats.level, 0, false);
            healed = values.empty() ? 0 : whole(values.front());
            FlightLogic::showNumber(struck, healed, 0, 0, true, false);
            // Healing stops at the maximum, though the number shown is the full amount.
            struck->stats.soldiers = std::min(struck->stats.soldiers + healed, struck->stats.maxSoldiers);
        }
        if (healed > 0 || damage > 0) struck->progressBloorAction();
        // addSkillBuff reads this mark right afterwards and lays no debuff on a unit that carries
        // it.
        if (row->data8 == BUFF_GUARD) struck->skillMark = true;
        if (auto scene = findScreen<FlightScene>()) scene->rockScence();
        playAttackSound();
    }
    addSkillBuff(slot_, unitId_);
}
