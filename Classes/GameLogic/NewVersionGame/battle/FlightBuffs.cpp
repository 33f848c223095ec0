// What lasting effects change in a unit, what they do to it meanwhile, and how the change is taken back.
#include "battle/FlightLogic.h"
#include "battle/FlightSkillManager.h"
#include "battle/WholeNumbers.h"

namespace {

// Grows with the losses of its caster instead of by a fixed value.
constexpr int risingUnit = 25;

// Returns what really changed after rounding, not the value asked for. takeBack subtracts exactly
// that, so a stat comes back to where it was without small remainders piling up.
int add(int& stat, float value) {
    const int before = stat;
    stat = whole(static_cast<double>(stat) + static_cast<double>(value));
    return stat - before;
}

// Subtracts the change instead of restoring an old value, so effects that overlap can end in any
// order. A loss is stored as a negative number: taking back -30 gives 30 back.
void takeBack(FlightArmy* army, const ArmyChange& change) {
    ArmyStats& stats = army->stats;
    stats.attack -= change.attack;
    stats.defence -= change.defence;
    stats.crit -= change.crit;
    stats.dodge -= change.dodge;
    stats.hit -= change.hit;
    // If 30 were granted and 10 are left, the result is 0 and not -20.
    stats.rage = std::max(stats.rage - change.rage, 0);  // it may have been used up since
    stats.moveSpeed -= change.moveSpeed;
    stats.attackSpeed -= change.attackSpeed;
}

// Sets the raise to zero in the same step, so a second call takes nothing more away.
void resetRaise(FlightArmy* army) { army->stats.attack -= std::exchange(army->attackRaise, 0); }

}  // namespace

// Changes the target by values from the caster's skill and level. The returned record has to be
// kept and handed to endBuffAttrib, which can't work out the change again: the caster may have
// gone by then. If a unit or the values are lacking, the record is all zeros and taking it back
// does nothing.
ArmyChange FlightLogic::addBuffAttrib(int casterSlot, int targetSlot, const _FlightSkill_* row) {
    ArmyChange change;
    FlightArmy* caster = getArmyByPosId(casterSlot);
    FlightArmy* army = getArmyByPosId(targetSlot);
    if (!caster || !army) return change;
    const auto values = caster->skill.getBuffAddition(caster->stats.level, false);
    if (values.empty()) return change;
    // Not each skill has a second value. Zero leaves the second stat as it is.
    const float first = values[0], second = values.size() > 1 ? values[1] : 0;
    ArmyStats& stats = army->stats;
    switch (row->data8) {
        case BUFF_DEFENCE:
        case BUFF_FIRMNESS:
        case BUFF_WALL: change.defence = add(stats.defence, first); break;
        case BUFF_ATTACK:
            // This unit gets no fixed value here. Its old raise is removed, buffHandler builds up
            // the new one, and change stays empty so that the raise isn't taken back twice.
            if (caster->unitId() == risingUnit) {
                resetRaise(caster);
            } else {
                change.attack = add(stats.attack, first);
            }
            break;
        case BUFF_RAGE: change.rage = add(stats.rage, first); break;
        case BUFF_PACE:
            change.attackSpeed = add(stats.attackSpeed, first);
            // The new attack speed has to be passed on to the unit after the stat changes, here
            // and wherever else it is altered.
            army->updatePace();
            break;
        case BUFF_VALOUR:
            change.attack = add(stats.attack, first);
            change.attackSpeed = add(stats.attackSpeed, second);
            army->updatePace();
            break;
        case BUFF_FORMATION:
            // The first value goes to the defence and the second to the attack, while for
            // BUFF_VALOUR the first is the attack.
            change.defence = add(stats.defence, first);
            change.attack = add(stats.attack, second);
            break;
        case BUFF_SHIELD:
        // Replaces the points left from an earlier shield instead of adding to them. It isn't part
        // of the change, so endBuffAttrib clears it separately.
        case BUFF_GUARD: army->shield = whole(first); break;
        case BUFF_DODGE: change.dodge = add(stats.dodge, first); break;
        case BUFF_CRIT: change.crit = add(stats.crit, first); break;
        default: break;
    }
    return change;
}

void FlightLogic::endBuffAttrib(int casterSlot, int targetSlot, const _FlightSkill_* row,
                                const ArmyChange& change) {
    FlightArmy* caster = getArmyByPosId(casterSlot);
    // Comes before the target is looked up, because the raise belongs to the caster and has to go
    // even if the target no longer exists.
    if (row->data8 == BUFF_ATTACK && caster && caster->unitId() == risingUnit) resetRaise(caster);
    FlightArmy* army = getArmyByPosId(targetSlot);
    if (!army) return;
    takeBack(army, change);
    if (change.attackSpeed != 0) army->updatePace();
    if (row->data8 == BUFF_SHIELD || row->data8 == BUFF_GUARD) army->shield = 0;
}

ArmyChange FlightLogic::addDeBuffAttrib(int casterSlot, int targetSlot, const _FlightSkill_* row) {
    ArmyChange change;
    const FlightArmy* caster = getArmyByPosId(casterSlot);
    FlightArmy* army = getArmyByPosId(targetSlot);
    if (!caster || !army) return change;
    const auto values = caster->skill.getBuffAddition(caster->stats.level, true);
    if (values.empty()) return change;
    ArmyStats& stats = army->stats;
    switch (row->data13) {
        // The values are positive in the skill and negated here, so the change is negative and
        // takeBack adds it on again.
        case DEBUFF_SLOW: change.moveSpeed = add(stats.moveSpeed, -values[0]); break;
        case DEBUFF_BLINDED: change.hit = add(stats.hit, -values[0]); break;
        case DEBUFF_SLUGGISH:
            change.attackSpeed = add(stats.attackSpeed, -values[0]);
            army->updatePace();
            break;
        // Being knocked down weakens as well, so it runs on into the next case.
        case DEBUFF_KNOCKED_DOWN: army->HitDown(); [[fallthrough]];
        case DEBUFF_WEAK:
            change.attack = add(stats.attack, -values[0]);
            change.defence = add(stats.defence, -values[0]);
            break;
        // Other debuffs change no stat. They work through hasDeBuff or through the losses in
        // buffHandler.
        default: break;
    }
    return change;
}

void FlightLogic::endDeBuffAttrib(int targetSlot, const ArmyChange& change) {
    FlightArmy* army = getArmyByPosId(targetSlot);
    if (!army) return;
    takeBack(army, change);
    if (change.attackSpeed != 0) army->updatePace();
}

// Does the recurring work of an effect, in one of two ways: for the rising unit it raises the
// caster's attack, for the others it costs the target soldiers.
void FlightLogic::buffHandler(int unitId, int targetSlot, int casterSlot) {
    FlightArmy* army = getArmyByPosId(targetSlot);
    FlightArmy* caster = getArmyByPosId(casterSlot);
    const _FlightSkill_* row = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(unitId);
    if (!army || !caster || !row) return;
    const bool isRising = caster->unitId() == risingUnit;
    const auto values = caster->skill.getBuffAddition(caster->stats.level, !isRising);
    if (values.empty()) return;

    if (isRising) {
        const auto most = static_cast<float>(caster->stats.maxSoldiers);
        if (most <= 0) return;
        const float lost = (most - static_cast<float>(caster->stats.soldiers)) / most;
        // Each twentieth of the soldiers lost counts one point. With 600 left of 1000 the loss is
        // 0.4, which gives 8, and a first value of 10 makes 18.
        const int bonus = whole(lost / 0.05 + static_cast<double>(values[0]));
        // Without a new figure nothing is added, so repeated calls at the same strength don't
        // raise the attack again.
        if (bonus <= 0 || bonus == lastAttackBonus_) return;
        lastAttackBonus_ = bonus;
        // Keeps the sum of what was added to the attack, so that resetRaise can take it all off at
        // once.
        caster->attackRaise += bonus;
        caster->stats.attack += bonus;
        return;
    }

    float share = 0;
    // Relies on the order of the enumeration: whatever stands between these two takes its share
    // from the skill. The two below have fixed shares.
    if (row->data13 >= DEBUFF_FIRE && row->data13 <= DEBUFF_THUNDER) share = values[0];
    if (row->data13 == DEBUFF_SCORCHED) share = 0.03f;
    if (row->data13 == DEBUFF_CORRODED) share = 0.01f;
    // A share of the full strength, not of what is left, so the loss doesn't shrink as the unit
    // does. At 1000 and 0.05 it is 50. Effects without a share give 0 and end at the next line.
    int loss = whole(static_cast<float>(army->stats.maxSoldiers) * share);
    if (loss <= 0 || !army->isStanding()) return;
    if (army->isShielded()) {
        // With 30 points left, a loss of 50 uses them up and 20 get through. The clamp also keeps
        // a negative shield from adding to the loss.
        const int absorbed = std::clamp(army->shield, 0, loss);
        army->shield -= absorbed;
        loss -= absorbed;
    }
    army->hurt(loss);
    showNumber(army, loss, 0, 0, false, false);
    army->progressBloorAction();
}

void FlightLogic::deleteArmyBuff(int type) {
    for (const auto& army : armies_) {
        // Leaves out the phantom, which addSkillBuff gives no effects either.
        if (army && army->slot() < phantomSlot) army->deleteBuff(type);
    }
}
